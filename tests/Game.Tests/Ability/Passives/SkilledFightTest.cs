using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Stats;
using Varrowmede.Game.Tests.Battle;

namespace Varrowmede.Game.Tests.Ability.Passives;

/// <summary>Base of tests in which somebody has a skill: a hero in an empty room, and scarecrows that stand still.</summary>
public abstract class SkilledFightTest : FightTest
{
    protected SkilledFightTest()
    {
        OpenHall(9, 7);
        Hero.MoveTo(new Vector3(0, 0, 4));
        Hero.Property!.AdjustByValue(PName.Critical, -1);
        Tick(0.1f);
    }

    /// <summary>Health that is missing.</summary>
    protected static int Wounds(BattleObject who) => who.Life!.MaxHp - who.Life.CurrentHp;

    protected void Learn(SkillConfig skill, BattleObject? who = null)
    {
        skill.Build(who ?? Hero);
        Tick(0.1f);
    }

    /// <summary>A plain hit of the hero, or at him.</summary>
    protected void Hit(BattleObject from, BattleObject to, float value = 10, DamageCalType kind = DamageCalType.REGULAR) =>
        to.Life!.Hurt(from, new Damage(DamageType.RANGED, kind, value, DamageTextType.REGULARTEXT), to.Position - from.Position);

    protected void Kill(BattleObject who, DestroyBattleObjectReason reason = DestroyBattleObjectReason.KILLED) =>
        Scene.DestroyBattleObject(who, reason);
}
