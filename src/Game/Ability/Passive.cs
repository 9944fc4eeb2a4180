using Varrowmede.Battle.Events;

namespace Varrowmede.Ability;

/// <summary>
/// What a skill does for as long as its owner lives. A skill says with <see cref="With"/> what it is like; where the owner
/// has it already, the newer description holds from then on.
/// </summary>
public abstract class Passive<TConfig> : AbilityBase
    where TConfig : SkillConfig
{
    public TConfig Config { get; private set; } = null!;

    public AbilityBase With(TConfig config)
    {
        Config = config;
        return this;
    }

    /// <summary>Looks at every attack of the weapon in hand, now and whenever the hero holds another one.</summary>
    protected void FollowWeapon(Action<AbilityBase> visit)
    {
        Listen<BattleEvents.OnWeaponChanged>(_ => Visit());
        Visit();

        void Visit() => Owner.Soul?.WeaponAbilityGroup?.IterateAllAbilities(visit);
    }
}
