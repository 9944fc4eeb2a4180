using System.Numerics;

namespace Varrowmede.Engine.Ground;

/// <summary>What a cast met.</summary>
/// <param name="Point">Where it touched, at the height of the cast.</param>
/// <param name="Normal">Away from the collider.</param>
/// <param name="Distance">How far the cast came.</param>
/// <param name="StartsInside">The cast began in touch with the collider: distance 0, no normal.</param>
public readonly record struct GroundHit(
    Collider Collider, Vector3 Point, Vector3 Normal, float Distance, bool StartsInside);
