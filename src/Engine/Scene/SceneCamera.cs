using System.Numerics;

namespace Varrowmede.Engine.Scene;

/// <summary>
/// Looks down on the ground at 60 degrees without perspective. A point appears at (x, 0.866 z + 0.5 y) from the middle
/// of the picture, in units of the ground's width.
/// </summary>
public sealed class SceneCamera
{
    /// <summary>Sine of 60 degrees: what is left of a depth on the ground.</summary>
    public const float DepthFactor = 0.8660254f;

    /// <summary>Cosine of 60 degrees: what is left of a height.</summary>
    public const float HeightFactor = 0.5f;

    /// <summary>Things above the ground are drawn higher than they are, or the steep view would flatten them.</summary>
    public const float Rise = 1.3f;

    private Vector3 before;
    private bool isPlaced;
    private double shakeStart = double.NegativeInfinity;
    private double shakeSeconds;
    private float shakeWidth;

    /// <summary>Units from left to right behind the interface, at zoom 1. A wide window shows more.</summary>
    public float Width { get; set; } = 16;

    /// <summary>Above 1 comes closer.</summary>
    public float Zoom { get; set; } = 1;

    /// <summary>Height of that part divided by its width; whoever draws keeps it up to date.</summary>
    public float Aspect { get; set; } = 16 / 9f;

    /// <summary>Width of the whole picture divided by that of the part behind the interface.</summary>
    public float Spread { get; set; } = 1;

    /// <summary>Point of the ground in the middle of the picture: x and z.</summary>
    public Vector2 Centre { get; set; }

    /// <summary>Size of what is visible, in units of the picture.</summary>
    public Vector2 ViewSize => new Vector2(1, Aspect) * (Width / Zoom);

    /// <summary>Figures, shots and sparks are drawn larger in a wide view; ground and danger areas never.</summary>
    public float Enlarge => Math.Clamp(0.25f + Width / 16, 1, 1.25f);

    /// <summary>Places a point of the world in the picture: units from the middle, right and up.</summary>
    public Vector2 ToView(Vector3 world) => new(
        world.X - Centre.X,
        (world.Z - Centre.Y) * DepthFactor + world.Y * Rise * Enlarge * HeightFactor);

    /// <summary>The point of the ground that appears at a place of the picture.</summary>
    public Vector3 ToGround(Vector2 view) => new(Centre.X + view.X, 0, Centre.Y + view.Y / DepthFactor);

    /// <summary>
    /// Places a point of the world in a picture of this many pixels, counted from its upper left corner.
    /// </summary>
    public Vector2 ToPixels(Vector3 world, Vector2 size)
    {
        var share = ToView(world) / ViewSize;
        return new Vector2(0.5f + share.X, 0.5f - share.Y) * size;
    }

    /// <summary>The point of the ground behind a pixel of a picture of that size.</summary>
    public Vector3 ToGround(Vector2 pixel, Vector2 size)
    {
        var share = pixel / size;
        return ToGround(new Vector2(share.X - 0.5f, 0.5f - share.Y) * ViewSize);
    }

    /// <summary>Trembles for a moment; nothing but the picture moves.</summary>
    public void Shake(double now, float width = 0.18f, float seconds = 0.3f) =>
        (shakeStart, shakeWidth, shakeSeconds) = (now, width, seconds);

    /// <summary>Lets the next picture jump to the camera's place instead of gliding there.</summary>
    public void Jump() => isPlaced = false;

    internal void KeepPlace() => (before, isPlaced) = (new Vector3(Centre, Width / Zoom), true);

    /// <summary>Centre and visible width between two ticks.</summary>
    internal Vector3 PlaceAt(float between, double time)
    {
        var now = new Vector3(Centre, Width / Zoom);
        var place = isPlaced ? Vector3.Lerp(before, now, between) : now;
        var left = 1 - (time - shakeStart) / shakeSeconds;
        if (left is <= 0 or > 1)
            return place;

        var swing = (float)(time - shakeStart) * 70;
        var way = new Vector3(MathF.Sin(swing), MathF.Sin(swing * 1.3f + 1), 0);
        return place + way * ((float)(left * left) * shakeWidth);
    }
}
