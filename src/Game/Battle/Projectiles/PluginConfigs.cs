using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Effects;
using Varrowmede.Battle.Entity;
using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Battle.Projectiles;

/// <summary>A skill that changes the projectiles of attacks.</summary>
public interface IProjectilePluginConfig
{
    IProjectilePlugin CreateProjectilePlugin();
}

/// <summary>A skill that changes blows.</summary>
public interface ICloseAttackPluginConfig
{
    ICloseAttackPlugin CreateCloseAttackPlugin();
}

/// <summary>A skill that changes the shots of the attacks that its owner has by then.</summary>
public abstract record ShotSkill : SkillConfig, IProjectilePluginConfig
{
    /// <summary>Numbers of its owner that change along with the shots.</summary>
    public OneProperty[] Properties { get; init; } = [];

    public abstract IProjectilePlugin CreateProjectilePlugin();

    public sealed override AbilityBase? Build(BattleObject owner)
    {
        PropertyAdjHelper.ApplyAdjustmentTo(Properties, owner);
        foreach (var attack in owner.GetAbilities<CastingAttack>().Where(Changes))
            attack.AddProjectilePlugin(CreateProjectilePlugin());
        return null;
    }

    protected virtual bool Changes(CastingAttack attack) => attack is FixedCastingAttack;
}

/// <summary>A skill that only works inside the list of an attack.</summary>
public abstract record PluginConfig : SkillConfig
{
    /// <summary>Tells that somebody was to gain such a skill by itself.</summary>
    public static AbilityBase? Refuse(SkillConfig config)
    {
        Host.Current.Log.Error("skills", $"{config.Id}: 不能用做单独的技能");
        return null;
    }

    public sealed override AbilityBase? Build(BattleObject owner) => Refuse(this);
}

/// <summary>The first enemy whom a shot hits bursts.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgExploreOnHitFirstTarget : ShotSkill
{
    public CfgExplode Config { get; init; } = new();

    /// <summary>Lightning that one of those in reach lets go.</summary>
    public CfgExploreElectric? Electricconfig { get; init; }

    public override IProjectilePlugin CreateProjectilePlugin() =>
        new Exploder(PluginTrigger.BULLET_HIT_FIRST_ENEMY, Config) { Electric = Electricconfig };

    protected override bool Changes(CastingAttack attack) => true;
}

/// <summary>Lets what an attack sends burst.</summary>
[ClassName(ClassTag.PLUGIN)]
public record CfgExplodeWrapper : PluginConfig, IProjectilePluginConfig, ICloseAttackPluginConfig
{
    /// <summary>Wherever a shot ends.</summary>
    public const PluginTrigger Anywhere =
        PluginTrigger.BULLET_HIT_ENEMY | PluginTrigger.BULLET_HIT_OBSTACLE | PluginTrigger.BULLET_REACH_TARGET;

    public PluginTrigger Trigger { get; init; } = Anywhere;

    public CfgExplode Config { get; init; } = new();

    IProjectilePlugin IProjectilePluginConfig.CreateProjectilePlugin() => Create();

    ICloseAttackPlugin ICloseAttackPluginConfig.CreateCloseAttackPlugin() => Create();

    protected virtual Exploder Create() => new(Trigger, Config);
}

/// <summary>The same with a second round.</summary>
[ClassName(ClassTag.PLUGIN)]
public sealed record CfgExplodeDoubleWrapper : CfgExplodeWrapper
{
    protected override Exploder Create() => new ExploderDouble(Trigger, Config);
}

/// <summary>A blast that pulls everybody in and hurts nobody.</summary>
[ClassName(ClassTag.PLUGIN)]
public sealed record CfgBlackHole : CfgExplodeWrapper
{
    protected override Exploder Create() => new(Trigger, Config) { CustomChecker = Attract };

    private bool Attract(BattleObject enemy, BattleObject? victim, Vector3 centre, Vector3 direction)
    {
        var distance = GameUtils.DistanceXZ(enemy.Position, victim?.Position ?? centre);
        var time = distance * Config.KnockbackTime / Config.KnockbackDistance;
        enemy.Knockback(time, distance, time, -direction, force: true);
        return false;
    }
}
