/*
 * Turns hits on the owner into energy, and energy into projectiles. Build hands the config to the
 * ability through Init, which must run before the first hit, since it supplies the config,
 * plug-ins and emitter. After that each ProcessDamage event of the owner goes through Block, which
 * may cancel the damage, add energy, fire through the emitter and charge the CartridgeHolder by
 * event.
 */
using System.Numerics;
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Projectiles;

namespace Varrowmede.Ability.Attacks;

/// <summary>The magazine stops what comes from the front, and gathers strength for a volley of its own.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgBlockForewardDamageAndAttack : CfgOwnShots
{
    public int MaxEnergy { get; init; } = 100;

    /// <summary>What every stopped hit adds.</summary>
    public int AddEnergy { get; init; } = 5;

    /// <summary>Shots from the magazine that one hit costs.</summary>
    public int BulletCost { get; init; }

    public string BlockEffect { get; init; } = "";

    public float BlockEffectTime { get; init; } = 0.1f;

    public override AbilityBase? Build(BattleObject owner)
    {
        // An ability already on the owner is reused, so building again swaps its config and sets
        // the gathered energy back to zero.
        var ability = owner.GetOrAddAbility<BlockForewardDamageAndAttack>();
        ability.Init(this);
        return ability;
    }
}

public sealed class BlockForewardDamageAndAttack : AbilityBase, ICostBulletSkill
{
    private const float AimDistance = 10;

    private CfgBlockForewardDamageAndAttack config = null!;
    private List<IProjectilePlugin> plugins = [];
    private Emitter? emitter;
    private int energy;

    public int CostBulletCount => config.BulletCost;

    public void Init(CfgBlockForewardDamageAndAttack config)
    {
        (this.config, energy) = (config, 0);
        plugins = config.Bullet.CreatePlugins();
        emitter = new Emitter(this, config.Emitters, CastProjectile);
    }

    protected override void Awake() => ListenOwn<BattleEvents.ProcessDamage>(Block, DamageProcessPriority.WHATEVER);

    private void Block(BattleEvents.ProcessDamage hit)
    {
        // A negative dot product means the hit flies against the way the owner looks. One from
        // exactly the side gives 0 and goes through, as does any hit the magazine cannot pay for.
        if (Owner.GetAbility<CartridgeHolder>() is not { } magazine || magazine.CurBulletCount < config.BulletCost
            || Vector3.Dot(hit.direction, Owner.Forward) >= 0)
            return;

        hit.processes.Add(DamageProcess.INVINCIBILITY);
        Effect.LoadFx(config.BlockEffect).To(Owner, EffectRootType.ANCHOR, EffectPositionType.BODY)
            .Toward(Owner.Forward).LifeTime(config.BlockEffectTime);
        energy += config.AddEnergy;
        if (energy >= config.MaxEnergy)
            Shoot();
        Send(BattleEvents.OnBattleObjectCostBullet.Create(Owner, config.BulletCost));
    }

    private void Shoot()
    {
        // The surplus is kept: with 30 a hit and a maximum of 100, the fourth hit makes 120 and
        // leaves 20.
        energy -= config.MaxEnergy;
        emitter!.Emit(Owner.Position, Owner.Forward, Owner.Position + (Owner.Forward * AimDistance));
    }

    private Projectile CastProjectile(
        int emitter, Vector3 spawn, Vector3 target, Vector3 direction, int lineCount, int bulletCount)
    {
        var made = config.CreateShot(Owner, targetId: 0, plugins);
        // The target takes the height of the spawn point, so the aim is level.
        made.Launch(new ProjectileParam(emitter, Owner.Position, spawn, direction, target with { Y = spawn.Y }));
        return made;
    }
}
