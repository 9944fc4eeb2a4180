/*
 * Adds a damaging trail to the charge: it is laid when the rush starts, follows the owner while he
 * moves, and is widened and let go at the end.
 */
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Util;

namespace Varrowmede.Ability.Attacks;

/// <summary>A rush that leaves a trail, which spreads when it is over.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgChargeTrail : CfgChargeAttack
{
    public TrailConfig Trail { get; init; } = new();

    /// <summary>
    /// An owner who already has this attack keeps it, and the new config is not used.
    /// </summary>
    public override AbilityBase? Build(BattleObject owner) =>
        owner.GetAbility<ChargeTrail>() ?? Add(owner, new ChargeTrail(this));
}

public sealed class ChargeTrail(CfgChargeTrail config) : ChargeAttack(config)
{
    private const float SpreadRadius = 1.2f;
    private const float SpreadSeconds = 0.5f;

    private readonly Trail trail = new(config.Trail);

    protected override void ChargeStart()
    {
        // Checked before the base call, which sets IsCharging itself; a repeated trigger would lay
        // a second trail.
        if (IsCharging)
            return;

        base.ChargeStart();
        trail.CreateTrail(Owner, config.CreateDamage(Owner.Property!), Sub.Normalized(), Owner.Position);
        trail.CreateTailFx(Owner);
    }

    protected override void BattleUpdate()
    {
        base.BattleUpdate();
        // The base update may just have ended the rush, and a stopped trail must not be moved on.
        if (IsCharging)
            trail.OnOwnerMove(Owner);
    }

    protected override void ChargeEnd()
    {
        // The base call clears IsCharging, so asking later would skip the spreading.
        if (!IsCharging)
            return;

        base.ChargeEnd();
        trail.GetTrailAOE(Owner)?.Widen(SpreadRadius, SpreadSeconds);
        trail.OnOwnerStop(Owner);
    }
}

/// <summary>A rush with nothing of its own; others build on it.</summary>
public sealed class ChargeSeeder(CfgChargeAttack config) : ChargeAttack(config);
