using Varrowmede.Ability.Attacks;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Stats;

namespace Varrowmede.Ability.Controllers;

/// <summary>An attack of a monster with its rest.</summary>
public sealed class AttackContext(Attack attack, MonsterSkill config, float initFinishTime)
{
    private float runningCd;

    public Attack Attack => attack;

    public AttackStrategy Strategy => config.Strategy;

    public bool IsCdFinished(float now) => Strategy == AttackStrategy.BEGIN_TRIGGER
        || (attack.LastFinishTime > 0 ? runningCd < now - attack.LastFinishTime : now > initFinishTime);

    public void Active(BattleObject? target, Attack.AnimOption option)
    {
        attack.Option = option;
        attack.BeginAt(target);
        runningCd = config.Cd.Draw() * (1 - attack.Owner.Property!.GetFloat(PropertyAdjType.MONSTER_ATTACK_INTERVAL));
    }
}
