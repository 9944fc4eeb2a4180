/*
 * Hurts creatures that come into contact with balls circling the owner. Each gain of the skill
 * adds a pair of balls to the ring of its group, and the base class places and turns them.
 * TriggerEnter finds the pair's own config and the victim, notes the contact and calls Touch for
 * the damage and its side effects; TriggerExit forgets the contact, so that the next one hurts
 * again.
 */
using System.Numerics;
using Varrowmede.Ability.Effects;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Engine.Ground;

namespace Varrowmede.Ability.Passives;

/// <summary>Two balls that circle the owner and hurt whomever they touch.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgSurroundBall : SkillConfig, ISurroundConfig
{
    public float RotateSpeed { get; init; }

    public float Radius { get; init; }

    public SurroundView EffectTemplete { get; init; } = new();

    /// <summary>Times the owner's damage.</summary>
    public float Damping { get; init; } = 1;

    /// <summary>A state for whoever is touched.</summary>
    public int Buff { get; init; }

    /// <summary>A touch also bursts among those around; 0: it does not.</summary>
    public float ExploreRange { get; init; }

    public float ExploreScale { get; init; }

    public string Hitfx { get; init; } = "";

    /// <summary>Shows the burst.</summary>
    public string Fx { get; init; } = "explosion";

    public float LifeTime { get; init; } = 1;

    public string[] Audios { get; init; } = [];

    /// <summary>Lightning from whoever is touched; without a scale there is none.</summary>
    public CfgExploreElectric Electricconfig { get; init; } = new();

    /// <summary>Balls of one group share a circle.</summary>
    public int Group { get; init; }

    public override AbilityBase? Build(BattleObject owner)
    {
        // Two gains with the same Group end in one ring of four balls, the second pair turned 90
        // degrees from the first. Another Group gets a ring of its own, which spreads its pairs
        // without regard to this one.
        var ring = owner.GetAbilities<SurroundBall>().FindLast(known => known.Group == Group)
            ?? owner.AddAbility(new SurroundBall(Group));
        ring.Add(this, 2);
        return ring;
    }

    internal CfgExplode? GetExplodeConfig() =>
        ExploreRange > 0 ? CfgExplode.Direct(ExploreRange, ExploreScale, Fx, LifeTime) : null;
}

public sealed class SurroundBall(int group) : SurroundEffect<CfgSurroundBall>
{
    private const float HitFxSeconds = 1.5f;

    /// <summary>
    /// Contacts going on now. The ball is part of the key, so two balls can hurt one creature at
    /// the same time.
    /// </summary>
    private readonly HashSet<(ColliderBridge Ball, Creature Victim)> touching = [];

    public int Group => group;

    protected override void Awake()
    {
        Listen<BattleEvents.PlayerEnterGate>(_ => SetVisible(false));
        Listen<BattleEvents.PlayerResetPosition>(_ => SetVisible(true));
    }

    protected override void SetupSubEffect(ColliderBridge piece) => BattleScene.SetupWeapon(piece, Owner.Camp);

    protected override void TriggerEnter(ColliderBridge bridge, Collider other)
    {
        // Adding the contact comes last, so a creature without Life is not noted. Add returns
        // false for a known pair, so a second hit area of the same creature entering the same ball
        // does no more damage.
        if (GroupOf(bridge)?.Config is { } config && VictimOf(other) is { Life: { } life } victim
            && touching.Add((bridge, victim)))
            Touch(config, bridge.Node.WorldPosition, victim, life);
    }

    protected override void TriggerExit(ColliderBridge bridge, Collider other)
    {
        if (VictimOf(other) is { } victim)
            touching.Remove((bridge, victim));
    }

    /// <summary>Whose hit area this is. His body, which is smaller, does not count.</summary>
    private static Creature? VictimOf(Collider other) => other.IsTrigger ? BattleObject.Of(other) as Creature : null;

    private void Touch(CfgSurroundBall config, Vector3 place, Creature victim, Life life)
    {
        var source = Owner.Property!;
        // With a damage of 40 and a Damping of 0.5 the touch deals 20.
        life.Hurt(Owner, Damage.Direct(DamageType.RANGED, source.GetFloat(PName.Damage) * config.Damping), Vector3.Zero);
        PlayRandomSound(config.Audios);
        // Monsters with a zoom scale above 0 get the effect in that size, all other victims in
        // size 1.
        var size = victim.Property is MonsterProperty { ConfigEntry.HitEffectZoomScale: > 0 and var scale } ? scale : 1;
        Effect.LoadFx(config.Hitfx).To(place).Scale(size).LifeTime(HitFxSeconds);
        ContinueEffectRunner.Add(config.Buff, victim, source);
        // The last argument turns down the victim himself, who has just taken the direct hit.
        if (config.GetExplodeConfig() is { } blast)
            Bomb.Explode(blast, Battle, source, place, (enemy, _, _) => enemy != victim);
        if (config.Electricconfig.Scale > 0)
            Bomb.Electric(Battle, source, victim, config.Electricconfig);
    }

    private void SetVisible(bool visible)
    {
        foreach (var effect in Effects)
            effect.Root.SetActive(visible);
        // A contact left over from before the change would make Add return false, and that ball
        // would not hurt that creature at its next touch.
        touching.Clear();
    }
}
