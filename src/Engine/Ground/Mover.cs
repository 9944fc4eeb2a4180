using System.Numerics;

namespace Varrowmede.Engine.Ground;

/// <summary>A solid circle that walks: it slides along what is solid and never through it.</summary>
public sealed class Mover : Collider
{
    /// <summary>Moves the node and answers the displacement really made. Height is taken over as it is.</summary>
    public Vector3 Move(Vector3 displacement) => throw new NotImplementedException();
}
