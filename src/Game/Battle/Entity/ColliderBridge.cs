using Varrowmede.Ability;
using Varrowmede.Engine;
using Varrowmede.Engine.Ground;

namespace Varrowmede.Battle.Entity;

/// <summary>
/// Belongs beside every collider of a battle object: it tells whose collider that is, and passes its contacts on. While
/// the battle stands still there are none.
/// </summary>
public sealed class ColliderBridge : Component, IContactListener
{
    private Collider? collider;

    /// <summary>Whose collider this is; null while the node lies in a pool.</summary>
    public BattleObject? Owner { get; internal set; }

    public Collider Collider => collider ??= Node.Get<Collider>()!;

    /// <summary>Who wants to know of the contacts, in this order.</summary>
    internal List<AbilityBase> Abilities { get; } = [];

    private BattleObject? Listener => Owner is { CanUpdate: true } ? Owner : null;

    public void OnContactEnter(Collider own, Collider other) => Listener?.OnBridgeTriggerEnter(this, other);

    public void OnContactStay(Collider own, Collider other) => Listener?.OnBridgeTriggerStay(this, other);

    public void OnContactExit(Collider own, Collider other) => Listener?.OnBridgeTriggerExit(this, other);

    public void OnBlocked(Mover own, GroundHit hit) => Listener?.OnBlocked(hit);
}
