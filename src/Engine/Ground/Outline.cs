using System.Numerics;

namespace Varrowmede.Engine.Ground;

/// <summary>A <see cref="GroundShape"/> at its place: a turned rectangle with a rim. Vectors are x and z of the ground.</summary>
internal readonly struct Outline(Vector2 centre, Vector2 forward, Vector2 halfSize, float radius)
{
    public readonly Vector2 Centre = centre;
    public readonly Vector2 Forward = forward;
    public readonly Vector2 HalfSize = halfSize;
    public readonly float Radius = radius;

    public Vector2 Right => new(Forward.Y, -Forward.X);

    /// <summary>Half the size of the upright rectangle around it.</summary>
    public Vector2 Reach =>
        Vector2.Abs(Right) * HalfSize.X + Vector2.Abs(Forward) * HalfSize.Y + new Vector2(Radius);

    public Outline MovedTo(Vector2 place) => new(place, Forward, HalfSize, Radius);

    /// <summary>The outermost point in a direction; the middle of a side that faces it.</summary>
    public Vector2 Outermost(Vector2 direction) =>
        Centre + Right * (HalfSize.X * SignOf(Vector2.Dot(Right, direction)))
        + Forward * (HalfSize.Y * SignOf(Vector2.Dot(Forward, direction))) + direction * Radius;

    /// <summary>The point of the outline or its inside that is nearest to another.</summary>
    public Vector2 Nearest(Vector2 point)
    {
        var away = point - Centre;
        var local = new Vector2(Vector2.Dot(away, Right), Vector2.Dot(away, Forward));
        var inner = Vector2.Clamp(local, -HalfSize, HalfSize);
        var rest = local - inner;
        var distance = rest.Length();
        var nearest = distance <= Radius ? local : inner + rest * (Radius / distance);
        return Centre + Right * nearest.X + Forward * nearest.Y;
    }

    private static float SignOf(float value) => MathF.Abs(value) < 1e-4f ? 0 : MathF.Sign(value);
}
