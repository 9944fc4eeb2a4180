/*
 * Stops shots with shields and counts them in the skill's running data, expiring the skill once
 * its limit is reached. SurroundShield keeps a counter for each circling pair;
 * SurroundShieldNotRotate shows one shield for all its gains and uses them up in turn.
 */
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Engine;
using Varrowmede.Engine.Ground;
using Varrowmede.Protocol;

namespace Varrowmede.Ability.Passives;

/// <summary>Two shields that circle the owner and stop shots until they are worn out.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgSurroundShield : SkillConfig, ISurroundConfig
{
    public float RotateSpeed { get; init; }

    public float Radius { get; init; }

    /// <summary>Shots that the pair stops.</summary>
    public int Endurance { get; init; }

    public SurroundView EffectTemplete { get; init; } = new();

    public override AbilityBase? Build(BattleObject owner)
    {
        var ring = owner.GetOrAddAbility<SurroundShield>();
        ring.Add(this, owner.Battle.LoadSkillRunningData(owner, Id));
        return ring;
    }
}

public sealed class SurroundShield : SurroundEffect<CfgSurroundShield>
{
    /// <summary>
    /// Both shields of a pair share one counter. An entry must exist for each pair in the ring, as
    /// TriggerEnter reads it without a check.
    /// </summary>
    private readonly Dictionary<SEffect, SkillRunningData> endurance = [];

    /// <summary>
    /// The number 2 picks the inherited Add, which builds the pair and returns the key for its
    /// counter.
    /// </summary>
    public void Add(CfgSurroundShield config, SkillRunningData data) => endurance[Add(config, 2)] = data;

    protected override void SetupSubEffect(ColliderBridge piece) => BattleScene.SetupShield(piece, Owner.Camp);

    protected override void TriggerEnter(ColliderBridge bridge, Collider other)
    {
        if (!BattleField.IsProjectile(other.Node) || GroupOf(bridge) is not { } pair)
            return;

        var data = endurance[pair];
        // With an Endurance of 3 and a counter at 0, two shots return here and the third takes the
        // pair away.
        if (++data.IntParam1 < pair.Config.Endurance)
            return;

        endurance.Remove(pair);
        // Destroys both shields and spreads the remaining pairs anew.
        Remove(pair);
        Battle.ExpireRunningSkill(Owner, data);
    }
}

/// <summary>A shield all round the owner that stops a number of shots.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgSurroundShieldNotRotate : SkillConfig
{
    public int Count { get; init; }

    public override AbilityBase? Build(BattleObject owner)
    {
        var shield = owner.GetOrAddAbility<SurroundShieldNotRotate>();
        shield.Add(this, owner.Battle.LoadSkillRunningData(owner, Id));
        return shield;
    }
}

/// <summary>Wears the shields down one after another, the oldest first.</summary>
public sealed class SurroundShieldNotRotate : AbilityBase
{
    private static readonly SurroundView View = new(Effect: "umbrella", Size: 0.9f);

    private readonly Queue<(CfgSurroundShieldNotRotate Config, SkillRunningData Data)> shields = [];
    private Node? shieldEffect;

    public void Add(CfgSurroundShieldNotRotate config, SkillRunningData data)
    {
        shields.Enqueue((config, data));
        // A shield already standing serves the new gain too, which waits in the queue for its
        // turn.
        if (shieldEffect != null)
            return;

        var bridge = View.Build(Owner.View.Root);
        shieldEffect = bridge.Node;
        BattleScene.SetupShield(bridge, Owner.Camp);
        Owner.AddColliderListener(this, bridge);
    }

    protected override void TriggerEnter(ColliderBridge bridge, Collider other)
    {
        // Peek throws on an empty queue, hence the count.
        if (BattleField.IsProjectile(other.Node) && shields.Count > 0)
            ProcessShield();
    }

    protected internal override void DestroyAbility()
    {
        shieldEffect?.Destroy();
        base.DestroyAbility();
    }

    private void ProcessShield()
    {
        var (config, data) = shields.Peek();
        // Counts of 2 and 3 stop five shots in all from fresh counters: two wear down the first
        // entry, three the second.
        if (++data.IntParam1 < config.Count)
            return;

        shields.Dequeue();
        Battle.ExpireRunningSkill(Owner, data);
        if (shields.Count > 0)
            return;

        shieldEffect?.Destroy();
        // Add builds a new shield only when it finds null here.
        shieldEffect = null;
    }
}
