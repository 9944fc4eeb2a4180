/*
 * Lowers its owner by Speed in each physics step, leaving X and Z alone, and arrives in the step
 * that covers the height still left.
 */
namespace Varrowmede.Ability.Movement;

/// <summary>Falls on its target from above.</summary>
public sealed class Drop : Move
{
    public override BattleMoveType MoveType => BattleMoveType.Drop;

    protected override void BattleFixedUpdate()
    {
        var left = Target.Y - Owner.Position.Y;
        var step = Speed * BattleDeltaTime;
        Owner.MoveTo(Owner.Position with { Y = Owner.Position.Y - MathF.Min(step, MathF.Abs(left)) }, keepOnGround: false);
        if (MathF.Abs(left) <= step)
            OnArrive();
    }
}
