using System.Numerics;

namespace Varrowmede.Engine.Ground;

/// <summary>
/// An outline on the ground that others meet. It follows its node in each physics step; layer and tag are the node's.
/// </summary>
public class Collider : Component
{
    public GroundShape Shape { get; set; }

    /// <summary>Place of the outline's centre on the node; its height is for the game alone.</summary>
    public Vector3 Offset { get; set; }

    /// <summary>A trigger reports contacts and blocks nobody.</summary>
    public bool IsTrigger { get; set; }

    /// <summary>
    /// Lets two colliders pass through each other, or meet again. Forgotten when one of the nodes is switched off, so
    /// that pooled things start afresh.
    /// </summary>
    public void Ignore(Collider other, bool ignore = true) => throw new NotImplementedException();
}
