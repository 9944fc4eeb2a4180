using System.Numerics;

namespace Varrowmede.Engine.Scene;

/// <summary>A thin ring on the ground that tells how far somebody reaches. It ends softly before the walls of the room.</summary>
public sealed class ReachView : Visual
{
    private const int Points = 97;
    private const float Line = 0.05f;
    private const float FadeWidth = 0.7f;
    private static readonly Colour Bone = new(0xFF, 0xF6, 0xE3, 0xC8);

    public float Radius { get; set; }

    public float Opacity { get; set; } = 1;

    /// <summary>Width and depth of the room, whose near side lies at 0.</summary>
    public Vector2 Room { get; set; }

    protected internal override void Draw(DrawList list, in Moment moment)
    {
        if (Opacity <= 0)
            return;

        var middle = PlaceAt(moment).At with { Y = 0.02f };
        Span<LinePoint> ring = stackalloc LinePoint[Points];
        var isSeen = false;
        for (var i = 0; i < Points; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / (Points - 1));
            var at = middle + (new Vector3(sin, 0, cos) * Radius);
            var toWall = MathF.Min((Room.X / 2) - MathF.Abs(at.X), MathF.Min(at.Z, Room.Y - at.Z));
            var colour = Bone.Fade(Opacity * Math.Clamp(toWall / FadeWidth, 0, 1));
            isSeen |= colour.A > 0;
            ring[i] = new LinePoint(at, Line * list.Enlarge, colour, colour);
        }

        if (isSeen)
            list.Line(ring, onGround: true);
    }
}
