using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Movement;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Battle.Projectiles;

/// <summary>What kind of projectile an attack sends.</summary>
public interface IProjectileCfg
{
    /// <summary>What stops it on its way to the target.</summary>
    Obstacles Obstacle { get; }

    /// <summary>Skill numbers of plug-ins that each of them has.</summary>
    int[] Processors { get; }

    Projectile CreateProjectile(BattleScene battle, int targetId, BattleProperty source, string look);

    /// <summary>Plug-ins for what is special about its kind; they come before the others.</summary>
    IEnumerable<IProjectilePlugin> CreateOwnPlugins() => [];
}

/// <summary>A shot that flies.</summary>
public sealed record CfgBullet : IProjectileCfg
{
    /// <summary>Times the damage of the attack.</summary>
    public float Scale { get; init; } = 1;

    public float Radius { get; init; } = 0.15f;

    public BattleMoveType MoveType { get; init; }

    [EnumConditionDisplay(nameof(MoveType), BattleMoveType.FlyRay, BattleMoveType.Tracking)]
    public float MoveDistance { get; init; } = 99;

    public float BulletSpeed { get; init; } = 10;

    /// <summary>The top of an arc.</summary>
    [EnumConditionDisplay(nameof(MoveType), BattleMoveType.Parabolic, BattleMoveType.Bezier)]
    public float BezierHeight { get; init; } = 1;

    [EnumConditionDisplay(nameof(MoveType), BattleMoveType.Parabolic)]
    public float EndHeight { get; init; }

    /// <summary>An arc of this length in place of one that ends at the target; 0: to the target.</summary>
    [EnumConditionDisplay(nameof(MoveType), BattleMoveType.Parabolic)]
    public float FlyLength { get; init; }

    /// <summary>Null flies at one speed.</summary>
    [EnumConditionDisplay(nameof(MoveType), BattleMoveType.Tracking, BattleMoveType.FlyRay)]
    public Acceleration? AccelerationParam { get; init; }

    [EnumConditionDisplay(nameof(MoveType), BattleMoveType.Tracking)]
    public Tracking TrackingParam { get; init; } = new();

    [EnumConditionDisplay(nameof(MoveType), BattleMoveType.Sine)]
    public Curve CurveParam { get; init; } = new(1, 1);

    [EnumConditionDisplay(nameof(MoveType), BattleMoveType.Round)]
    public Arc RoundParam { get; init; } = new(10, 100);

    /// <summary>Shows where an arc will land, so many seconds before.</summary>
    [EnumConditionDisplay(nameof(MoveType), BattleMoveType.Parabolic)]
    public string FallWaringFx { get; init; } = "";

    [EnumConditionDisplay(nameof(MoveType), BattleMoveType.Parabolic)]
    public float FallWaringFxTime { get; init; }

    /// <summary>Bursts where it ends; 0: it does not.</summary>
    public float ExplodeRadius { get; init; }

    public string ExplodeFx { get; init; } = "explosion";

    /// <summary>An attack that begins where it ends.</summary>
    public int ExplodeSkill { get; init; }

    public bool CollisionWithCreature { get; init; } = true;

    /// <summary>Lies so long where it arrived.</summary>
    public float DelayDestoryTime { get; init; }

    public string DamageFx { get; init; } = "";

    public string[] DamageSounds { get; init; } = [];

    public Obstacles Obstacle { get; init; } = Obstacles.BORDER | Obstacles.STONE;

    public SimplePluginConfig[] SimplePlugins { get; init; } = [];

    public int[] Processors { get; init; } = [];

    public Projectile CreateProjectile(BattleScene battle, int targetId, BattleProperty source, string look) =>
        battle.Add(battle.FetchBullet().As(this, targetId), ProjectileView.Create(battle, look, Radius), source);

    /// <summary>The plug-ins of its own list alone, for whoever sends shots without an attack.</summary>
    public List<IProjectilePlugin> CreatePlugins()
    {
        List<IProjectilePlugin> plugins = [];
        foreach (var id in Processors)
        {
            if (Res.LoadConfig(id) is IProjectilePluginConfig config)
                plugins.Add(config.CreateProjectilePlugin());
            else
                Host.Current.Log.Error("skills", $"Only support processor for bullet skill : {id}");
        }

        return [.. plugins.OrderByDescending(plugin => plugin.Order)];
    }

    IEnumerable<IProjectilePlugin> IProjectileCfg.CreateOwnPlugins()
    {
        if (ExplodeRadius > 0)
        {
            var explode = new CfgExplode
            {
                Radius = ExplodeRadius, Fx = ExplodeFx, PushesLikeWeapon = true,
                Damage = new CfgDamage { DamageCalc = DamageCalType.DIRECT },
            };
            yield return new Exploder(CfgExplodeWrapper.Anywhere, explode);
        }

        if (FallWaringFx != "" && MoveType == BattleMoveType.Parabolic)
            yield return new BulletDropWarning();
        if (ExplodeSkill != 0)
            yield return new SimplePluginAttack(new SimplePluginConfig { SkillIds = [ExplodeSkill] });
        foreach (var simple in SimplePlugins)
            yield return simple.CreatePlugin();
    }

    public readonly record struct Curve(float WaveLength, float Amplitude);

    /// <param name="AngularSpeed">Degrees a second.</param>
    public readonly record struct Arc(float Radius, float AngularSpeed);
}
