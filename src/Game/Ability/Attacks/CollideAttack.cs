using System.Numerics;
using Varrowmede.Battle;
using Varrowmede.Battle.Entity;
using Varrowmede.Data;

namespace Varrowmede.Ability.Attacks;

/// <summary>
/// To touch a monster hurts. The victim remembers when it last did, so several monsters together do not hurt more often
/// than one.
/// </summary>
public sealed class CollideAttack : AreaAttack
{
    /// <summary>A dash puts its own in this place for a while.</summary>
    public Damage Damage { get; set; } = null!;

    protected override float Interval => KTableUtil.GameConfig.TouchDamageTime;

    protected override float InitTime(Creature victim) =>
        MathF.Min(Battle.Time - victim.GetInfoFloat(TempInfoKey.COLLIDE_LAST_ATTACK), Interval);

    protected override void DoHurt(Life victim)
    {
        var last = victim.Owner.GetInfoFloat(TempInfoKey.COLLIDE_LAST_ATTACK);
        if (last > 0 && Battle.Time - last < Interval)
            return;

        victim.Owner.SetInfoFloat(TempInfoKey.COLLIDE_LAST_ATTACK, Battle.Time);
        Hurt(victim, Damage, Owner.Position, Vector3.Zero);
    }
}
