using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Controllers;
using Varrowmede.Ability.Effects;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Util;

namespace Varrowmede.Ability.Passives;

/// <summary>Charged attacks of the weapon in hand need less energy.</summary>
public sealed record CfgConcentrate : SkillConfig
{
    /// <summary>The share that they are spared.</summary>
    public float ShortenRate { get; init; } = 0.5f;

    public override AbilityBase? Build(BattleObject owner)
    {
        if (owner.Soul?.WeaponAbilityGroup is WeaponAbilityGroup weapon)
            weapon.ConcentrateRate = ShortenRate;
        return null;
    }
}

/// <summary>The first shot after a pause strengthens its owner until the next one.</summary>
public sealed record CfgPropertyEffectAfterLastAttack : SkillConfig
{
    /// <summary>Seconds without an attack.</summary>
    public float NeedEnergy { get; init; } = 2;

    /// <summary>The state that the shot lays on him.</summary>
    public int BuffId { get; init; }

    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility(new PropertyEffectAfterLastAttack(this));
}

public sealed class PropertyEffectAfterLastAttack(CfgPropertyEffectAfterLastAttack config) : AbilityBase
{
    private readonly IContinueEffectCfg? effect = Res.LoadConfig(config.BuffId) as IContinueEffectCfg;
    private WeaponAbilityGroup? weaponGroup;
    private bool isBuffAdded;

    protected override void Awake()
    {
        ListenOwn<BattleEvents.OnBattleObjectShoot>(shot => OnShoot(shot.target));
        Listen<BattleEvents.OnWeaponChanged>(_ => FollowWeapon());
    }

    protected override void OnActive() => DelayInvokeFrame(WeaponCharge.TicksUntilReady, FollowWeapon);

    protected override void OnDeactive() => SetNeededEnergy(0);

    private void FollowWeapon()
    {
        SetNeededEnergy(0);
        weaponGroup = Owner.Soul?.WeaponAbilityGroup as WeaponAbilityGroup;
        SetNeededEnergy(config.NeedEnergy);
    }

    private void SetNeededEnergy(float seconds)
    {
        if (weaponGroup != null)
            weaponGroup.NeededEnergy = seconds;
    }

    private void OnShoot(BattleObject? target)
    {
        if (weaponGroup?.ConsumeEnergy(config.NeedEnergy) == true)
        {
            if (target == null || isBuffAdded)
                return;

            effect?.CreateContinueEffect(Owner, Owner.Property);
            isBuffAdded = true;
        }
        else if (isBuffAdded)
        {
            ContinueEffectRunner.RemoveAll(config.BuffId, Owner);
            isBuffAdded = false;
        }
    }
}
