using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Controllers;
using Varrowmede.Ability.Effects;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;

namespace Varrowmede.Ability.Passives;

/// <summary>Charged attacks of all weapons that the hero carries need less energy.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgConcentrate : SkillConfig
{
    /// <summary>The share that they are spared.</summary>
    public float ShortenRate { get; init; } = 0.5f;

    public override AbilityBase? Build(BattleObject owner)
    {
        (owner.Soul as SoulPlayer)?.Concentrate(ShortenRate);
        return null;
    }
}

/// <summary>The first shot after a pause strengthens its owner until the next one.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgPropertyEffectAfterLastAttack : SkillConfig
{
    /// <summary>Seconds without an attack.</summary>
    public float NeedEnergy { get; init; } = 2;

    /// <summary>The state that the shot lays on him.</summary>
    public int BuffId { get; init; }

    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility(new PropertyEffectAfterLastAttack(this));
}

public sealed class PropertyEffectAfterLastAttack : AbilityBase
{
    private readonly CfgPropertyEffectAfterLastAttack config;
    private readonly WeaponCharge charge;
    private bool isBuffAdded;

    public PropertyEffectAfterLastAttack(CfgPropertyEffectAfterLastAttack config)
    {
        this.config = config;
        charge = new WeaponCharge(this, config.NeedEnergy);
    }

    protected override void Awake()
    {
        ListenOwn<BattleEvents.OnBattleObjectShoot>(shot => OnShoot(shot.target));
        Listen<BattleEvents.OnWeaponChanged>(_ => charge.FollowWeapon());
    }

    protected override void OnActive() => charge.Select();

    protected override void OnDeactive() => charge.Unselect();

    private void OnShoot(BattleObject? target)
    {
        if (charge.Consume())
        {
            if (target == null || isBuffAdded)
                return;

            ContinueEffectRunner.Add(config.BuffId, Owner, Owner.Property);
            isBuffAdded = true;
        }
        else if (isBuffAdded)
        {
            ContinueEffectRunner.RemoveAll(config.BuffId, Owner);
            isBuffAdded = false;
        }
    }
}
