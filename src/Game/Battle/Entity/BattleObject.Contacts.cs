using Varrowmede.Ability;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Engine.Ground;

namespace Varrowmede.Battle.Entity;

/// <content>Who touches it, and which of its abilities want to know.</content>
public partial class BattleObject
{
    private readonly List<ColliderBridge> bridges = [];

    /// <summary>Whose collider this is; null for walls, stones and shields, which keep their owner from harm.</summary>
    public static BattleObject? Of(Collider collider) =>
        collider.Node.Tag == BattleField.TAG_SHIELD ? null : collider.Node.Get<ColliderBridge>()?.Owner;

    /// <summary>Lets an ability hear the contacts of a collider; without one, of the hit area.</summary>
    public void AddColliderListener(AbilityBase ability, ColliderBridge? bridge = null)
    {
        bridge ??= View.Trigger;
        if (bridge == null)
            return;

        bridge.Owner = this;
        bridge.Abilities.Add(ability);
        if (!bridges.Contains(bridge))
            bridges.Add(bridge);
    }

    public void RemoveColliderListener(AbilityBase ability, ColliderBridge? bridge = null)
    {
        bridge ??= View.Trigger;
        bridge?.Abilities.Remove(ability);

        // a collider of its own may go back to a pool, and then to somebody else
        if (bridge is { Abilities.Count: 0 } && bridge != View.Trigger)
            bridges.Remove(bridge);
    }

    /// <summary>Lets it be hit, or not, without hiding it.</summary>
    public void SetTriggerEnable(bool enable)
    {
        if (View.Trigger is not { } trigger || trigger.Collider.Enabled == enable)
            return;

        trigger.Collider.Enabled = enable;
        Send(BattleEvents.OnBattleObjectColliderBridgeVisibleChanged.Create(this, enable));
    }

    /// <summary>Something touches one of its colliders. Whoever flies and hits by itself overrides these.</summary>
    public virtual void OnBridgeTriggerEnter(ColliderBridge bridge, Collider other)
    {
        // an ability may add others while it hears this
        for (var i = 0; i < bridge.Abilities.Count; i++)
            bridge.Abilities[i].HearEnter(bridge, other);
    }

    public virtual void OnBridgeTriggerStay(ColliderBridge bridge, Collider other)
    {
        for (var i = 0; i < bridge.Abilities.Count; i++)
            bridge.Abilities[i].HearStay(bridge, other);
    }

    public virtual void OnBridgeTriggerExit(ColliderBridge bridge, Collider other)
    {
        for (var i = 0; i < bridge.Abilities.Count; i++)
            bridge.Abilities[i].HearExit(bridge, other);
    }

    /// <summary>It ran into something solid. Those who hear of its hit area hear of this too.</summary>
    public virtual void OnBlocked(GroundHit hit)
    {
        var abilities = View.Trigger?.Abilities;
        for (var i = 0; i < abilities?.Count; i++)
            abilities[i].HearBlocked(hit);
    }

    /// <summary>Puts its colliders on the layers of its side.</summary>
    protected virtual void SetupCollision()
    {
        if (View.Body?.Node.Get<ColliderBridge>() is { } body)
            body.Owner = this;
        if (View.Trigger is not { } trigger)
            return;

        trigger.Owner = this;
        Battle.SetupDamageReceiver(this, trigger);
    }

    private void StopListeningToContacts()
    {
        foreach (var bridge in bridges)
            bridge.Abilities.Clear();
        bridges.Clear();
    }
}
