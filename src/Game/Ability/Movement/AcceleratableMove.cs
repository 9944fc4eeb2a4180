using System.Text.Json.Serialization;

namespace Varrowmede.Ability.Movement;

/// <summary>How a flight gains speed.</summary>
/// <param name="Rate">Units a second gained in a second.</param>
public sealed record Acceleration(
    float InitSpeed = 0, float MaxSpeed = 0, [property: JsonPropertyName("acceleration")] float Rate = 0);

/// <summary>A movement that starts slowly and gains speed.</summary>
public abstract class AcceleratableMove : Move
{
    private float currentSpeed;

    public Acceleration AccelerationParam { get; set; } = new();

    public override float Speed => currentSpeed;

    /// <summary>Scales all speeds.</summary>
    protected virtual float PercentageMulti => 1;

    protected abstract void MoveByDistance(float distance);

    protected override void OnActive()
    {
        base.OnActive();
        currentSpeed = AccelerationParam.InitSpeed * PercentageMulti;
    }

    protected override void BattleFixedUpdate()
    {
        MoveByDistance(currentSpeed * BattleDeltaTime);
        if (currentSpeed >= AccelerationParam.MaxSpeed)
            return;

        var gain = BattleDeltaTime * AccelerationParam.Rate;
        currentSpeed = Math.Min(AccelerationParam.MaxSpeed * PercentageMulti, currentSpeed + (gain * PercentageMulti));
    }
}
