using Varrowmede.Ability;
using Varrowmede.Engine;
using Varrowmede.Engine.Ground;

namespace Varrowmede.Battle.Entity;

/// <summary>Belongs beside every collider of a battle object: tells whose that is, and passes its contacts on.</summary>
public sealed class ColliderBridge : Component, IContactListener
{
    private Collider? collider;

    /// <summary>Whose collider this is; null while the node lies in a pool.</summary>
    public BattleObject? Owner { get; internal set; }

    public Collider Collider => collider ??= Node.Get<Collider>()!;

    /// <summary>Who wants to know of the contacts, in this order.</summary>
    internal List<AbilityBase> Abilities { get; } = [];

    public void OnContactEnter(Collider own, Collider other) => Owner?.OnBridgeTriggerEnter(this, other);

    public void OnContactStay(Collider own, Collider other) => Owner?.OnBridgeTriggerStay(this, other);

    public void OnContactExit(Collider own, Collider other) => Owner?.OnBridgeTriggerExit(this, other);

    public void OnBlocked(Mover own, GroundHit hit) => Owner?.OnBlocked(hit);
}
