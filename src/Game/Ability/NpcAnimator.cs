using Varrowmede.Battle.Map;

namespace Varrowmede.Ability;

/// <summary>Keeps a character who waits for the hero from looking frozen: now and then he does some small thing.</summary>
public sealed class NpcAnimator : AbilityBase
{
    private const float MinInterval = 5;
    private const float MaxInterval = 10;

    private float left;

    protected override void BattleUpdate()
    {
        left -= BattleDeltaTime;
        if (left > 0)
            return;

        left = BattleField.RandomRange(MinInterval, MaxInterval);
        Owner.Animator?.PlayRandomAction();
    }
}
