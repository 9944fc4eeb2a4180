namespace Varrowmede.Engine.Ground;

/// <summary>
/// Hears the contacts of the colliders on its node and below, up to the next listener. A contact needs a trigger on
/// one side; both sides hear of it.
/// </summary>
public interface IContactListener
{
    void OnContactEnter(Collider own, Collider other) { }

    /// <summary>Called in every physics step after the first.</summary>
    void OnContactStay(Collider own, Collider other) { }

    /// <summary>The other side may be gone or switched off by now.</summary>
    void OnContactExit(Collider own, Collider other) { }

    /// <summary>A mover ran into something solid while it moved.</summary>
    void OnBlocked(Mover own, GroundHit hit) { }
}
