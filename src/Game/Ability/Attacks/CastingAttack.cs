using System.Numerics;
using System.Text.Json.Serialization;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Util;

namespace Varrowmede.Ability.Attacks;

/// <summary>Skills that leave an attack as it is.</summary>
[Flags]
public enum IgnoreFixedCastingSkill
{
    NONE = 0,
    MultiAttack = 1,
    FrontAddAttack = 2,
    DiagonalAddAttack = 4,
    SideAddAttack = 8,
}

/// <summary>An attack that lets projectiles go.</summary>
public abstract record CfgCastingAttack : CfgAttackWithDamage
{
    public enum SpawnPlace
    {
        ATK_POINT,
        SELF,
        TARGET,
        AROUND_START_POINT,
    }

    public SpawnPlace SpawnPosition { get; init; }

    /// <summary>Away from the start, for <see cref="SpawnPlace.AROUND_START_POINT"/>.</summary>
    public float AroundRadius { get; init; } = 2;

    /// <summary>The effect that shows what flies.</summary>
    public string BulletTemplate { get; init; } = "";

    public string BulletSpawnEffect { get; init; } = "";

    public float BulletSpawnEffectTime { get; init; } = 1;

    /// <summary>Shows once for each moment of the action, not with every shot.</summary>
    public bool SpawnEffectPlayOneTime { get; init; }

    /// <summary>Begins every time from the next of the action's places.</summary>
    public bool RandomSpawn { get; init; }

    /// <summary>Seconds between two directions.</summary>
    public float BulletInterval { get; init; }

    /// <summary>How much weaker each is for every one more at its side.</summary>
    public float DmgDampingMultiLine { get; init; }

    public IgnoreFixedCastingSkill IgnoreCastingSkills { get; init; }

    [JsonIgnore]
    public abstract IProjectileCfg ProjectileConfig { get; }

    /// <summary>Makes one projectile, with the numbers of who fires it, that is not sent off yet.</summary>
    public virtual Projectile CreateProjectile(CastingAttack caster) =>
        CreateProjectile(caster, ProjectileConfig, BulletTemplate);

    protected Projectile CreateProjectile(CastingAttack caster, IProjectileCfg kind, string look)
    {
        var source = Emitter.SourceOf(caster)!;
        var target = caster.TargetObject?.BattleObjectId ?? 0;
        var made = kind.CreateProjectile(caster.Owner.Battle, target, source, look);
        made.InitDamage(CreateDamage(source));
        return made;
    }
}

/// <summary>Base of all attacks with projectiles: where they start, where they fly, and what changes them.</summary>
public abstract class CastingAttack : Attack
{
    private const float ShotRadius = 0.15f;

    private readonly List<IProjectilePlugin> projectilePlugins = [];
    private int projectileOrder;
    private int firstPoint;

    public abstract CfgCastingAttack CastingConfig { get; }

    public override AttackConfigBase Config => CastingConfig;

    public IReadOnlyList<IProjectilePlugin> ProjectilePlugins => projectilePlugins;

    /// <summary>Where it shoots from in place of its owner's middle.</summary>
    public Vector3? DefaultSpawnPos { get; set; }

    /// <summary>Its action runs, and nothing has left yet.</summary>
    public virtual bool IsAiming => State == AttackState.AIM;

    /// <summary>How much weaker projectiles are for every one more at their side; skills that add some set it.</summary>
    public float DampingMultiLine { get; set; }

    protected virtual float DampingMultiAttack => CastingConfig.DmgDampingMultiAttack;

    /// <summary>Lets a plug-in change everything that it sends from now on.</summary>
    public void AddProjectilePlugin(IProjectilePlugin plugin)
    {
        var place = projectilePlugins.FindIndex(known => known.Order < plugin.Order);
        projectilePlugins.Insert(place < 0 ? projectilePlugins.Count : place, plugin);
    }

    public void RemoveProjectilePlugin(IProjectilePlugin plugin) => projectilePlugins.Remove(plugin);

    public override CanAttackDetail CanAttack(CanAttackChecker checker, BattleObject? enemy)
    {
        var result = base.CanAttack(checker, enemy);
        if (checker == CanAttackChecker.START_ATTACK || !result.IsOk)
            return result;

        return Battle.HasBarrierOnLine(
            Owner.Position, enemy!.Position, CastingConfig.ProjectileConfig.Obstacle, ShotRadius, includeCreatures: false)
            ? result with { Err = CanAttackDetail.Result.BLOCK_BY_OBSTACLE }
            : result;
    }

    /// <summary>Its own plug-ins come before those of skills.</summary>
    protected override void Awake()
    {
        base.Awake();
        DampingMultiLine = CastingConfig.DmgDampingMultiLine;
        LoadPlugins(CastingConfig.ProjectileConfig);
    }

    protected override void OnActive()
    {
        if (CastingConfig.RandomSpawn)
            firstPoint++;
        base.OnActive();
    }

    protected override void OnAttackTriggerFired(int index, int point)
    {
        if (firstPoint > 0 && Timeline is { Action.Points.Count: > 1 and var places })
            point = 1 + ((point - 1 + firstPoint) % places);
        base.OnAttackTriggerFired(index, point);
        if (CastingConfig.SpawnEffectPlayOneTime)
            DoPlayCastEffect(point);
    }

    protected Vector3 GetSpawnPosition(int point)
    {
        var middle = DefaultSpawnPos ?? Owner.Position;
        return CastingConfig.SpawnPosition == CfgCastingAttack.SpawnPlace.ATK_POINT
            ? Owner.GetAttackPoint(CastingConfig.AttackAnim, point, middle)
            : middle;
    }

    /// <summary>Which way projectiles leave, and at what.</summary>
    protected virtual Vector3 GetCastForward(int point, out Vector3 aim)
    {
        var direction = AttackTargetDirection(point, out aim);
        return LockTarget && TargetObject != null ? direction : Owner.Forward;
    }

    protected virtual Projectile CastProjectile(
        int emitter, Vector3 spawn, Vector3 target, Vector3 direction, int lineCount, int bulletCount)
    {
        var caster = Owner.Position;
        if (CastingConfig.SpawnPosition == CfgCastingAttack.SpawnPlace.TARGET)
            spawn = target;
        else if (CastingConfig.SpawnPosition == CfgCastingAttack.SpawnPlace.AROUND_START_POINT)
            caster = spawn += direction * CastingConfig.AroundRadius;
        return Launch(emitter, caster, spawn, target, direction, lineCount, bulletCount);
    }

    /// <summary>Makes a projectile with all that belongs to this attack, and sends it off.</summary>
    protected Projectile Launch(
        int emitter, Vector3 caster, Vector3 spawn, Vector3 target, Vector3 direction, int lineCount, int bulletCount)
    {
        var made = CastingConfig.CreateProjectile(this);
        made.Share = (1 - (DampingMultiAttack * (bulletCount - 1))) * (1 - (DampingMultiLine * (lineCount - 1)));
        made.Damage.Scale(made.Share);
        made.SetPlugin(projectilePlugins);
        made.CastOrder = projectileOrder++;
        made.Launch(new ProjectileParam(emitter, caster, spawn, direction.Normalized(), target));
        return made;
    }

    protected void PlayCastEffect(int point)
    {
        if (!CastingConfig.SpawnEffectPlayOneTime)
            DoPlayCastEffect(point);
    }

    private void LoadPlugins(IProjectileCfg kind)
    {
        foreach (var plugin in kind.CreateOwnPlugins())
            AddProjectilePlugin(plugin);
        foreach (var skill in kind.Processors.Select(Res.LoadConfig).OfType<IProjectilePluginConfig>())
            AddProjectilePlugin(skill.CreateProjectilePlugin());
    }

    private void DoPlayCastEffect(int point) => Effect.LoadFx(CastingConfig.BulletSpawnEffect)
        .To(GetSpawnPosition(point)).Toward(Owner.Forward).LifeTime(CastingConfig.BulletSpawnEffectTime);
}
