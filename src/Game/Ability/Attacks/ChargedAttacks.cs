using Varrowmede.Ability.Controllers;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Projectiles;

namespace Varrowmede.Ability.Attacks;

/// <summary>A shot that by chance takes the place of the weapon's main one.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgWeaponSpecialAttack : CfgFixedCasting
{
    public CfgBullet Bullet { get; init; } = new();

    public float TriggerChance { get; init; } = 0.5f;

    /// <summary>Lower ones are asked first.</summary>
    public int TriggerOrder { get; init; } = 1;

    public override IProjectileCfg ProjectileConfig => Bullet;

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new WeaponSpecialAttack(this));
}

public sealed class WeaponSpecialAttack(CfgWeaponSpecialAttack config) : FixedCastingAttack(config), ISpecialCast
{
    public float TriggerChance => config.TriggerChance;

    public int TriggerOrder => config.TriggerOrder;
}

/// <summary>The energy that an ability takes from its weapon, in seconds without an attack.</summary>
internal sealed class WeaponCharge(AbilityBase ability, float need)
{
    /// <summary>The hero has his mind, and the mind its weapon, by then.</summary>
    private const int TicksUntilReady = 3;

    private WeaponAbilityGroup? weapon;

    public bool IsFull => weapon?.CheckEnergy(need) == true;

    /// <summary>The weapon is in his hands: its energy bar shows how far it is.</summary>
    public void Select() => ability.DelayInvokeFrame(TicksUntilReady, FollowWeapon);

    /// <summary>Goes over to the weapon that is in his hands now.</summary>
    public void FollowWeapon()
    {
        Unselect();
        weapon = (ability.Owner.Soul as SoulPlayer)?.CurrentWeapon;
        weapon?.SetNeededEnergy(need);
    }

    public void Unselect()
    {
        weapon?.SetNeededEnergy(0);
        weapon = null;
    }

    public bool Consume()
    {
        // an attack that is tried again and again never comes to its delayed selection
        if (weapon == null)
            FollowWeapon();
        return weapon?.ConsumeEnergy(need) == true;
    }
}

/// <summary>Shoots only when the weapon has gathered enough energy.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgFixedBulletChargeAttack : CfgFixedCasting
{
    public CfgBullet Bullet { get; init; } = new();

    public float Energy { get; init; }

    public override IProjectileCfg ProjectileConfig => Bullet;

    public override AbilityBase? Build(BattleObject owner) =>
        owner.GetAbility<FixedCastingChargeAttack>() ?? Add(owner, new FixedCastingChargeAttack(this));
}

public sealed class FixedCastingChargeAttack : FixedCastingAttack
{
    private readonly WeaponCharge charge;

    public FixedCastingChargeAttack(CfgFixedBulletChargeAttack config)
        : base(config) => charge = new WeaponCharge(this, config.Energy);

    public override void OnSelected() => charge.Select();

    public override void OnUnSelected() => charge.Unselect();

    // without energy there is no action that could end the attack
    protected override void OnActive()
    {
        if (charge.Consume())
            base.OnActive();
        else
            Active = false;
    }
}

/// <summary>Aims, and comes in place of the main attack as soon as the weapon is charged.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgRechargeControllableAttack : CfgControllableAttack
{
    public float RechargeTime { get; init; } = 2;

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new RechargeControllableFixedCastingAttack(this));
}

public sealed class RechargeControllableFixedCastingAttack : ControllableFixedCastingAttack, ISpecialCast
{
    private readonly WeaponCharge charge;

    public RechargeControllableFixedCastingAttack(CfgRechargeControllableAttack config)
        : base(config) => charge = new WeaponCharge(this, config.RechargeTime);

    public float TriggerChance => charge.IsFull ? 1 : 0;

    public int TriggerOrder => 1;

    public override void OnSelected() => charge.Select();

    public override void OnUnSelected() => charge.Unselect();

    protected override void HitStart()
    {
        charge.Consume();
        base.HitStart();
    }
}

/// <summary>A blow that comes as soon as the weapon is charged.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgRechargeCloseAttack : CfgKnifeAttack
{
    public float RechargeTime { get; init; } = 2;

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new RechargeCloseAttack(this));
}

public sealed class RechargeCloseAttack : KnifeAttack, ISpecialCast
{
    private readonly WeaponCharge charge;

    public RechargeCloseAttack(CfgRechargeCloseAttack config)
        : base(config) => charge = new WeaponCharge(this, config.RechargeTime);

    public float TriggerChance => charge.IsFull ? 1 : 0;

    public int TriggerOrder => 1;

    public override void OnSelected() => charge.Select();

    public override void OnUnSelected() => charge.Unselect();

    protected override void HitStart()
    {
        charge.Consume();
        base.HitStart();
    }
}

/// <summary>Charged shots go through everything, and so do those after them until one finds too little energy.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgChargeEnergyToThroughObstacle : SkillConfig
{
    public float NeedEnergy { get; init; } = 2;

    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility(new ChargeEnergyToThroughObstacle(this));
}

public sealed class ChargeEnergyToThroughObstacle : AbilityBase
{
    private readonly List<(CastingAttack Attack, IProjectilePlugin Plugin)> changed = [];
    private readonly WeaponCharge charge;

    public ChargeEnergyToThroughObstacle(CfgChargeEnergyToThroughObstacle config) =>
        charge = new WeaponCharge(this, config.NeedEnergy);

    // an attack tells of its shot before it leaves: that one is changed already
    protected override void Awake()
    {
        ListenOwn<BattleEvents.OnBattleObjectShoot>(shot => OnShoot(shot.target));
        Listen<BattleEvents.OnWeaponChanged>(_ => charge.FollowWeapon());
    }

    protected override void OnActive() => charge.Select();

    protected override void OnDeactive()
    {
        charge.Unselect();
        RemoveProjectileProcessor();
    }

    private void OnShoot(BattleObject? target)
    {
        if (!charge.Consume())
            RemoveProjectileProcessor();
        else if (target != null && changed.Count == 0)
            AddProjectileProcessor();
    }

    private void AddProjectileProcessor()
    {
        foreach (var attack in Owner.GetAbilities<CastingAttack>())
        {
            var plugin = new ThroughObstacleAndEnemyAttack();
            attack.AddProjectilePlugin(plugin);
            changed.Add((attack, plugin));
        }
    }

    private void RemoveProjectileProcessor()
    {
        foreach (var (attack, plugin) in changed)
            attack.RemoveProjectilePlugin(plugin);
        changed.Clear();
    }
}
