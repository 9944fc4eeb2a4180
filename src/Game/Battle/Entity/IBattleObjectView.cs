using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Ground;

namespace Varrowmede.Battle.Entity;

/// <summary>The nodes of a battle object: where it stands, what is seen of it and where it can be touched.</summary>
public interface IBattleObjectView
{
    /// <summary>Stands where the object is, below the room's own node.</summary>
    Node Root { get; }

    /// <summary>Looks where the object looks.</summary>
    Node RotateRoot => Root;

    /// <summary>Is switched off when the object hides.</summary>
    Node VisibilityRoot => Root;

    /// <summary>Where it can be hit, or what it hits others with.</summary>
    ColliderBridge? Trigger { get; }

    /// <summary>Walks and is stopped by what is solid.</summary>
    Mover? Body => null;

    /// <summary>From the object's place to the middle of its hit area.</summary>
    Vector3 ColliderOffset => Vector3.Zero;
}
