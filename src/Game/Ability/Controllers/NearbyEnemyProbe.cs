/*
 * Keeps a list of the creatures of other camps that touch its owner and tells others when it
 * changes. Collider contacts come in through Notice, which adds and raises OnEnter; the end of a
 * contact, a destruction or a change of visibility goes through Leave, which removes and raises
 * OnLeave. Both change the list before they raise the event, so a handler already sees the new
 * state in Nearby.
 */
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Engine.Ground;
using Varrowmede.Engine.Pools;

namespace Varrowmede.Ability.Controllers;

/// <summary>
/// Knows which enemies touch its owner. One serves all abilities of an object; they may let it listen to more colliders
/// than the owner's hit area.
/// </summary>
public sealed class NearbyEnemyProbe : AbilityBase
{
    /// <summary>
    /// Holds nobody twice, as Notice checks before it adds.
    /// </summary>
    private readonly List<Creature> nearby = [];

    public event Action<Creature>? OnEnter;

    public event Action<Creature>? OnLeave;

    public IReadOnlyList<Creature> Nearby => nearby;

    /// <summary>False until the ground has had its first say.</summary>
    public bool PhysicsInited { get; private set; }

    /// <summary>Drops somebody, who comes back if he still touches the owner.</summary>
    public void Leave(BattleObject obj)
    {
        // Remove says whether he was there, so OnLeave comes once for each OnEnter and not for
        // strangers.
        if (obj is Creature creature && nearby.Remove(creature))
            OnLeave?.Invoke(creature);
    }

    protected override void Start()
    {
        Listen<BattleEvents.OnBattleObjectDestroy>(gone => Leave(gone.obj));
        // Becoming visible drops a creature as well; if it still touches, TriggerStay brings it
        // back.
        Listen<BattleEvents.OnBattleObjectVisibleChanged>(change => Lose(change.obj));
        Listen<BattleEvents.OnBattleObjectColliderBridgeVisibleChanged>(change =>
        {
            if (!change.visiable)
                Lose(change.obj);
        });
        Owner.AddColliderListener(this);
    }

    protected override void BattleUpdate() => PhysicsInited = true;

    protected override void TriggerEnter(ColliderBridge bridge, Collider other) => Notice(other);

    /// <summary>
    /// Needed beside TriggerEnter: somebody dropped during a contact gets no new enter, and only
    /// this brings him back.
    /// </summary>
    protected override void TriggerStay(ColliderBridge bridge, Collider other) => Notice(other);

    protected override void TriggerExit(ColliderBridge bridge, Collider other)
    {
        if (CreatureOf(other) is { } creature)
            Leave(creature);
    }

    private static Creature? CreatureOf(Collider other) =>
        BattleField.IsCreature(other.Node) || BattleField.IsCreatureCore(other.Node)
            ? BattleObject.Of(other) as Creature
            : null;

    private void Notice(Collider other)
    {
        if (CreatureOf(other) is not { } creature || creature.Camp == Owner.Camp || nearby.Contains(creature))
            return;

        nearby.Add(creature);
        OnEnter?.Invoke(creature);
    }

    private void Lose(BattleObject obj)
    {
        // A change of the owner itself ends every contact; any other object ends just its own.
        if (obj != Owner)
        {
            Leave(obj);
            return;
        }

        using var lists = AutoReleaseListPool<Creature>.Create();
        var all = lists.GetList();
        // Leave takes creatures out of nearby, and a foreach over that list itself would throw, so
        // it runs over a pooled copy.
        all.AddRange(nearby);
        foreach (var creature in all)
            Leave(creature);
    }
}
