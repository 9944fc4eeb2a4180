using Varrowmede.Ability.Attacks;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Stats;

namespace Varrowmede.Ability.Controllers;

/// <summary>An attack of a monster with its rest.</summary>
public sealed class AttackContext(Attack attack, MonsterSkill config, float initFinishTime)
{
    /// <summary>However hard a battle gets, a monster rests at least this share of what is written.</summary>
    private const float ShortestRest = 0.5f;

    private float runningCd;

    public Attack Attack => attack;

    public AttackStrategy Strategy => config.Strategy;

    public bool IsCdFinished(float now) => Strategy == AttackStrategy.BEGIN_TRIGGER
        || (attack.LastFinishTime > 0 ? runningCd < now - attack.LastFinishTime : now > initFinishTime);

    public void Active(BattleObject? target, Attack.AnimOption option)
    {
        attack.Option = option;
        attack.BeginAt(target);
        var haste = attack.Owner.Property!.GetFloat(PropertyAdjType.MONSTER_ATTACK_INTERVAL);
        runningCd = config.Cd.Draw() * Math.Max(ShortestRest, 1 - haste);
    }
}
