/*
 * Calls down delayed explosions by chance, when the owner shoots or when the player becomes able
 * to shoot. All configs built for one owner go into a single ShootingStar, which sorts them by
 * occasion and group. An event rolls once for each group and draws one config from it, whose stars
 * then pass through delayed calls from TriggerShootStar to Fall and TriggerOne. Only the place and
 * the config travel along that chain, so a star does not follow a victim who walks away.
 */
using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Util;

namespace Varrowmede.Ability.Attacks;

/// <summary>Now and then stars fall on somebody: whom the owner shoots at, or the nearest when a fight begins.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgShootingStar : SkillConfig
{
    public bool IsEnterBattleTrigger { get; init; }

    /// <summary>Skills of one group add up their chances, and take turns by lot.</summary>
    public int Group { get; init; }

    public float TriggerRate { get; init; }

    public int Count { get; init; } = 1;

    /// <summary>Seconds until the first star appears, and between two of them.</summary>
    public float TotalDelay { get; init; }

    public float TimeInterval { get; init; }

    /// <summary>Seconds from its appearing until it strikes.</summary>
    public float DelayTime { get; init; }

    /// <summary>They fall around the target, between these distances.</summary>
    public bool IsRandomAroundTarget { get; init; }

    public float MinRandomRange { get; init; }

    public float RandomRange { get; init; }

    /// <summary>Shows on the target first.</summary>
    public string PreEffect { get; init; } = "";

    public float PreEffectHideTime { get; init; }

    public string[] PreAudios { get; init; } = [];

    /// <summary>The falling star.</summary>
    public string Fx { get; init; } = "";

    public string[] FxAudios { get; init; } = [];

    public float Range { get; init; } = 1;

    /// <summary>Times the owner's damage.</summary>
    public float Damping { get; init; }

    public string ExploreFx { get; init; } = "explosion";

    public string ExploreAudio { get; init; } = "";

    /// <summary>A state for whoever is hit.</summary>
    public int BuffId { get; init; }

    public CfgExploreElectric? Electricconfig { get; init; }

    public CfgExplode GetExplodeConfig() => new()
    {
        Radius = Range, Fx = ExploreFx, Audio = ExploreAudio, ContinueEffects = [BuffId],
        Damage = new CfgDamage { DamageCalc = DamageCalType.DIRECT, Scale = Damping },
    };

    public override AbilityBase? Build(BattleObject owner)
    {
        // One ability serves the owner however many of these skills he has; otherwise the chances
        // of a group could not be added up.
        var ability = owner.GetOrAddAbility<ShootingStar>();
        ability.Add(this);
        return ability;
    }
}

public sealed class ShootingStar : AbilityBase
{
    private const Obstacles NoLanding = Obstacles.STONE | Obstacles.WATER;

    /// <summary>
    /// The two occasions keep separate lists, so equal group numbers in both do not add up their
    /// chances.
    /// </summary>
    private readonly List<StarGroup> onShot = [];
    private readonly List<StarGroup> onEnter = [];

    public void Add(CfgShootingStar config)
    {
        var groups = config.IsEnterBattleTrigger ? onEnter : onShot;
        var group = groups.Find(known => known.Id == config.Group);
        if (group == null)
            groups.Add(group = new StarGroup(config.Group));
        // A new group gets its first star here at once, so the draw in Trigger has at least one to
        // choose from.
        group.Stars.Add(config);
    }

    protected override void Awake()
    {
        ListenOwn<BattleEvents.OnBattleObjectShoot>(shot => Trigger(onShot, shot.target));
        // The search has no limit of distance. If it finds nobody, Trigger drops the call.
        Listen<BattleEvents.OnPlayerCanShoot>(_ =>
            Trigger(onEnter, Battle.FindNearestEnemy(Owner.Camp, null, Owner.Position, float.MaxValue)));
    }

    private void Trigger(List<StarGroup> groups, BattleObject? victim)
    {
        // Nothing falls for a missing victim, for one that is no Creature, or for a creature that
        // carries ExtraData.
        if (victim is not Creature { ExtraData: null })
            return;

        foreach (var group in groups)
        {
            // Rates of 0.1 and 0.2 in one group make a single roll with 0.3. The draw after it
            // gets only the list, not the rates, so a higher rate raises the chance of the group
            // and not that star's own share.
            if (GameUtils.Posibility(group.Stars.Sum(star => star.TriggerRate)))
                TriggerShootStar(victim, GameUtils.RandomElement(group.Stars));
        }
    }

    private void TriggerShootStar(BattleObject victim, CfgShootingStar config)
    {
        // they fall where he stood when they were called
        var place = victim.Position;
        Effect.LoadFx(config.PreEffect).To(place).LifeTime(config.PreEffectHideTime);
        PlayRandomSound(config.PreAudios);
        // With a TotalDelay of 1, a TimeInterval of 0.5 and a Count of 3, stars appear after 1,
        // 1.5 and 2 seconds, and each strikes DelayTime later. A Count of 0 leaves only the effect
        // and sound from before.
        for (var i = 0; i < config.Count; i++)
            DelayInvoke(config.TotalDelay + (i * config.TimeInterval), () => Fall(place, config));
    }

    private void Fall(Vector3 place, CfgShootingStar config)
    {
        // Every star makes its own draw around the first place. The parameter is a copy, so moving
        // it here does not shift the stars that follow, while this star's effect and explosion
        // both use the new place.
        if (config.IsRandomAroundTarget)
            place = Battle.FindCastTargetRandomInCircle(place, config.MinRandomRange, config.RandomRange, NoLanding);
        Effect.LoadFx(config.Fx).To(place);
        PlayRandomSound(config.FxAudios);
        DelayInvoke(config.DelayTime, () => TriggerOne(place, config));
    }

    /// <summary>
    /// The owner's property is read when the star strikes, not when it was called, and must exist
    /// by then.
    /// </summary>
    private void TriggerOne(Vector3 place, CfgShootingStar config) =>
        new Exploder(trigger: 0, config.GetExplodeConfig()) { Electric = config.Electricconfig }
            .Explode(Battle, Owner.Property!, place);

    private sealed record StarGroup(int Id)
    {
        public List<CfgShootingStar> Stars { get; } = [];
    }
}
