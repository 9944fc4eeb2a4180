/*
 * Strikes the current target at close range and tells plugins about each blow. The config builds a
 * CloseAttack, whose base class loads the configured plugins in Start; others can be added or
 * removed later. HitStart at most shows a warning, while Hit does the work: it shows the sweep,
 * turns the owner, checks angle, reach and barriers, and only then hurts. CloseAttackBase holds
 * the plugin list and the helpers for aiming and effects that its subclasses share.
 */
using System.Numerics;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Ability.Attacks;

/// <summary>Rides on the blows of an attack.</summary>
public interface ICloseAttackPlugin
{
    /// <summary>It belongs to an attack of this owner now.</summary>
    void OnLoad(BattleObject source) { }

    /// <summary>A leap at a target has landed.</summary>
    void OnStrike(BattleObject source, BattleObject? target) { }

    /// <summary>
    /// Comes before the blow is checked, so it may still miss; the victim is null for a target
    /// without Life.
    /// </summary>
    void OnCloseAttackStart(BattleObject source, Life? victim) { }

    /// <summary>
    /// Comes only for a blow that landed, after its damage has been dealt out.
    /// </summary>
    void OnCloseAttackHit(BattleObject source, Vector3 point, Life? victim) { }
}

/// <summary>A bite or a slash at whoever stands before the attacker.</summary>
[ClassName(ClassTag.ATTACK)]
public record CfgCloseAttack : CfgAttackWithDamage
{
    /// <summary>
    /// Just a default: a value set in an object initializer comes later and replaces it.
    /// </summary>
    public CfgCloseAttack() => DamageType = DamageType.MELEE;

    /// <summary>Degrees to each side.</summary>
    public float Angle { get; init; } = 180;

    public string AttackFx { get; init; } = "";

    public string DamageFx { get; init; } = "";

    /// <summary>One of them sounds when a blow lands.</summary>
    public string[] DamageSounds { get; init; } = [];

    public float Scale { get; init; } = 1;

    /// <summary>Blows one after another.</summary>
    public int AttackCount { get; init; } = 1;

    public SimplePluginConfig[] SimplePlugins { get; init; } = [];

    public int[] Plugins { get; init; } = [];

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new CloseAttack(this));

    /// <summary>
    /// Simple plugins come before those loaded by id, and the blows call them in that order. An id
    /// of another kind is logged and skipped, and the rest still load.
    /// </summary>
    internal void LoadPlugins(CloseAttackBase attack)
    {
        foreach (var simple in SimplePlugins)
            attack.AddPlugin(simple.CreateCloseAttackPlugin());
        foreach (var id in Plugins)
        {
            if (Res.LoadConfig(id) is ICloseAttackPluginConfig config)
                attack.AddPlugin(config.CreateCloseAttackPlugin());
            else
                Host.Current.Log.Error("skills", $"Only support plugin for close atk : {id}");
        }
    }
}

public abstract class CloseAttackBase(CfgCloseAttack config) : Attack
{
    private readonly List<ICloseAttackPlugin> plugins = [];

    public override AttackConfigBase Config => config;

    protected IReadOnlyList<ICloseAttackPlugin> Plugins => plugins;

    public void AddPlugin(ICloseAttackPlugin plugin)
    {
        plugins.Add(plugin);
        foreach (var loaded in plugins)
            loaded.OnLoad(Owner);
    }

    public void RemovePlugin(ICloseAttackPlugin plugin) => plugins.Remove(plugin);

    /// <summary>
    /// With several of the same type, the one added first; null if there is none.
    /// </summary>
    public T? GetPlugin<T>()
        where T : class => plugins.OfType<T>().FirstOrDefault();

    /// <summary>Whether a blow would land on it now.</summary>
    public abstract bool IsBattleObjectInAttackRange(BattleObject obj);

    protected override void Start()
    {
        base.Start();
        config.LoadPlugins(this);
    }

    /// <summary>Something solid is in the way. Whoever leans on a wall can be reached all the same, also by the broad.</summary>
    protected bool IsBarred(BattleObject enemy)
    {
        const float Slimmer = 0.9f;
        // The slimmer of the two bodies sets the width: radii of 1 and 0.4 give 0.36, so a wall
        // beside either of them does not count as standing between. Creatures never bar a blow.
        var width = Slimmer * MathF.Min(
            Owner.GetRadius(BattleObject.RadiusType.MODEL), enemy.GetRadius(BattleObject.RadiusType.MODEL));
        return Battle.HasBarrierOnLine(
            Owner.Position, enemy.Position, Obstacles.BORDER | Obstacles.STONE | Obstacles.WATER, width, includeCreatures: false);
    }

    /// <summary>
    /// Compares on the ground only, so height does not matter. The angle counts to each side: 60
    /// covers a sector of 120 degrees, and 180 leaves nobody out.
    /// </summary>
    protected bool IsInFront(BattleObject obj) =>
        GameUtils.Angle((obj.Position - Owner.Position) with { Y = 0 }, Owner.Forward) <= config.Angle;

    /// <summary>Where a blow at somebody lands: on the side of his body that looks at the attacker.</summary>
    protected Vector3 HitPointOf(BattleObject victim) =>
        victim.Position with { Y = victim.GetIdleHeadHeight() / 2 }
            - (Owner.Forward * victim.GetRadius(BattleObject.RadiusType.MODEL));

    /// <summary>The sweep of the weapon, whether it meets somebody or not.</summary>
    protected void ShowBlow() => Effect.LoadFx(config.AttackFx).To(Owner.Position).Toward(Owner.Forward).LifeTime(1);

    protected void ShowHit(Vector3 point) => Effect.LoadFx(config.DamageFx).To(point).Toward(Owner.Forward).LifeTime(1);
}

public sealed class CloseAttack(CfgCloseAttack config) : CloseAttackBase(config)
{
    private readonly CfgCloseAttack config = config;

    public override CanAttackDetail CanAttack(CanAttackChecker checker, BattleObject? enemy)
    {
        var result = base.CanAttack(checker, enemy);
        // The barrier is looked for only when the base check has passed, which is relied on to
        // refuse a missing enemy.
        return result.IsOk && IsBarred(enemy!) ? result with { Err = CanAttackDetail.Result.BLOCK_BY_OBSTACLE } : result;
    }

    /// <summary>
    /// Asks the same question as the start of an attack, so a target who has since stepped away or
    /// behind a wall is not hit.
    /// </summary>
    public override bool IsBattleObjectInAttackRange(BattleObject obj) =>
        IsInFront(obj) && CanAttack(CanAttackChecker.START_ATTACK, obj).IsOk;

    protected override void HitStart()
    {
        base.HitStart();
        // Only monsters announce their blow. The sector starts at the middle of the body, so the
        // radius is added: a Range of 1.5 and a radius of 0.5 reach 2 units. It lasts until the
        // blow falls.
        if (Owner.IsMonster && Timeline != null)
            Warn(Effect.WarnSector(Range + Owner.GetRadius(BattleObject.RadiusType.MODEL), config.Angle, Timeline.SecondsToBlow)
                .To(Owner, EffectRootType.SKIN, EffectPositionType.FEET));
    }

    protected override void Hit(int index, int point)
    {
        // Without a target there is neither a sweep nor a call to the plugins.
        if (TargetObject is not { } enemy)
            return;

        foreach (var plugin in Plugins)
            plugin.OnCloseAttackStart(Owner, enemy.Life);
        ShowBlow();
        var way = enemy.Position - Owner.Position;
        Owner.TurnTo(way, smooth: true);
        // The sweep has been shown by now, so a target out of reach or without Life makes it a
        // visible miss.
        if (enemy.Life == null || !IsBattleObjectInAttackRange(enemy))
            return;

        // Taken once before the damage, so that the effect and the plugins get the same point.
        var place = HitPointOf(enemy);
        ShowHit(place);
        PlayRandomSound(config.DamageSounds);
        // The damage is made anew for each blow from the owner's present properties, so changes
        // since the start of the attack count.
        Hurt(enemy.Life, config.CreateDamage(Owner.Property!).Scale(config.Scale), Owner.Position, way);
        foreach (var plugin in Plugins)
            plugin.OnCloseAttackHit(Owner, place, enemy.Life);
    }
}
