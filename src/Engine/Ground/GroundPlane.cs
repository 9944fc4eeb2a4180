using System.Numerics;

namespace Varrowmede.Engine.Ground;

/// <summary>Ways between space and the ground plane, whose vectors are (x, z).</summary>
public static class GroundPlane
{
    public static Vector2 OnGround(this Vector3 place) => new(place.X, place.Z);

    public static Vector3 AtHeight(this Vector2 place, float height) => new(place.X, height, place.Y);
}
