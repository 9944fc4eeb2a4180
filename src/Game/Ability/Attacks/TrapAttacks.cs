using System.Numerics;
using Varrowmede.Ability.Movement;
using Varrowmede.Battle;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;

namespace Varrowmede.Ability.Attacks;

/// <summary>Spikes: whoever stands on them is hurt again and again, but never by two of them at once.</summary>
[ClassName(ClassTag.OTHERS)]
public sealed record CfgGearNail : SkillConfig
{
    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility<NailAttack>();
}

public sealed class NailAttack() : SharedTouchAttack(TempInfoKey.NAIL_LAST_ATTACK)
{
    protected override float Interval => 1 / Owner.Property!.AttackSpeed;

    protected override Damage TouchDamage => Damage.Direct(DamageType.MELEE, Owner.Property!.GetFloat(PName.Damage));
}

/// <summary>A saw that runs to and fro on its rail.</summary>
[ClassName(ClassTag.OTHERS)]
public sealed record CfgGearSaw : SkillConfig
{
    public override AbilityBase? Build(BattleObject owner)
    {
        var rail = (SawRail)owner.ExtraData!;
        owner.MoveTo(rail.Position);
        owner.AddAbility(new MoveLine { From = rail.Start, To = rail.End, Rotation = Move.RotationMode.NOT_ROTATE });
        return owner.AddAbility<GearSawAttack>();
    }
}

/// <summary>Hurts once for every touch.</summary>
public sealed class GearSawAttack : AreaAttack
{
    protected override float Interval => float.MaxValue;

    protected override void DoHurt(Life victim) =>
        Hurt(victim, Damage.Direct(DamageType.MELEE, Owner.Property!.GetFloat(PName.Damage)), Owner.Position, Vector3.Zero);
}
