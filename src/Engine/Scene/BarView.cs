using System.Globalization;
using System.Numerics;

namespace Varrowmede.Engine.Scene;

/// <summary>A small sign beside a bar. Its form differs with its meaning, not only its colour.</summary>
/// <param name="Stretch">Height as a multiple of its width.</param>
/// <param name="Corner">1 is round, 0 square.</param>
/// <param name="Turn">Degrees.</param>
public readonly record struct BarSign(Colour Colour, float Stretch = 1, float Corner = 1, float Turn = 0);

/// <summary>A small bar above a figure, such as its health.</summary>
public sealed class BarView : Visual
{
    private const double BeatsPerSecond = 1.4;

    private static readonly Colour Hollow = new(0x4A, 0x44, 0x68);
    private static readonly Colour Sky = new(0x6E, 0xC6, 0xE8);
    private static readonly Colour Amber = new(0xFF, 0xC2, 0x3D);
    private static readonly Colour Bone = new(0xFF, 0xF6, 0xE3);

    private float ghostFrom = 1;
    private double changedAt = double.NegativeInfinity;
    private string number = "";

    /// <summary>Filled share, 0 to 1.</summary>
    public float Value { get; set; } = 1;

    /// <summary>Share behind the value that protects it.</summary>
    public float Shield { get; set; }

    public Colour Colour { get; set; } = new(0xE2, 0x44, 0x5C);

    public float Width { get; set; } = 0.72f;

    public float Thickness { get; set; } = 0.11f;

    /// <summary>Height of the figure below, in true units.</summary>
    public float Height { get; set; } = 1;

    /// <summary>Share of the bar by which the part that was lost shrinks in a second.</summary>
    public float LossSpeed { get; set; } = 0.3f;

    /// <summary>Whether what is filled beats like a heart. The empty part rests, or the bar would look full.</summary>
    public bool Beats { get; set; }

    /// <summary>Notches that part the bar; 0: none.</summary>
    public int Steps { get; set; }

    /// <summary>A number on the bar; below 0: none.</summary>
    public int Number
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            number = value < 0 ? "" : value.ToString(CultureInfo.InvariantCulture);
        }
    } = -1;

    /// <summary>A second, thin bar below; below 0: none.</summary>
    public float Reload { get; set; } = -1;

    /// <summary>Signs above the bar, from left to right.</summary>
    public List<BarSign> Signs { get; } = [];

    /// <summary>Changes the value and lets what is lost linger for a moment.</summary>
    public void Change(float value)
    {
        (ghostFrom, changedAt) = (GhostAt(Now), Now);
        Value = value;
    }

    /// <summary>The middle of the bar over a figure that stands there.</summary>
    internal Vector3 Above(Vector3 figure, float enlarge) => figure + new Vector3(0, Height, 0.52f * enlarge);

    protected internal override void Draw(DrawList list, in Moment moment)
    {
        var at = Above(PlaceAt(moment).At, list.Enlarge);
        var half = new Vector2(Width, Thickness) / 2 * list.Enlarge;
        // the one with a number belongs to whoever must not be covered
        var sight = number == "" ? list.OpacityAt(at, half.X) : 1;
        list.Face(at, half + new Vector2(0.035f), new FlatLook(Colour.Ink.Fade(0.95f * sight), 0.02f));
        list.Face(at, half, new FlatLook(Hollow.Fade(sight), 0.02f));
        Fill(list, at, half, GhostAt(moment.Time), Colour.White.Fade(sight));
        Fill(list, at, half, Shield, Sky.Fade(sight));
        Fill(list, at, half, Value, (Beats ? Colour.Lerp(Colour, Colour.White, Beat(moment.Time) / 2) : Colour).Fade(sight));
        for (var i = 1; i < Steps; i++)
        {
            var notch = at + new Vector3(half.X * (2f * i / Steps - 1), 0, 0);
            list.Face(notch, half with { X = 0.012f }, new FlatLook(Colour.Ink.Fade(0.6f), 0.01f));
        }

        if (Reload >= 0)
            DrawReload(list, at, half);
        if (number != "")
            list.Write(number, at, half.Y * 2.4f, Bone);
        DrawSigns(list, at, half);
    }

    private static float Beat(double time) => (1 + (float)Math.Sin(time * BeatsPerSecond * Math.Tau)) / 2;

    private static void Fill(DrawList list, Vector3 at, Vector2 half, float share, Colour colour)
    {
        if (share <= 0)
            return;

        var width = MathF.Max(half.Y, half.X * MathF.Min(share, 1));
        at.X += width - half.X;
        list.Face(at, half with { X = width }, new FlatLook(colour, 0.02f));
        at.Z += half.Y * 0.45f;
        list.Face(at, new Vector2(width - half.Y / 2, half.Y * 0.24f), new FlatLook(Colour.White.Fade(0.45f * colour.A / 255), 0.02f));
    }

    private void DrawReload(DrawList list, Vector3 at, Vector2 half)
    {
        var below = at - new Vector3(0, 0, half.Y * 1.9f);
        var thin = half with { Y = half.Y * 0.4f };
        list.Face(below, thin + new Vector2(0.025f), new FlatLook(Colour.Ink.Fade(0.95f), 0.02f));
        Fill(list, below, thin, Reload, Amber);
    }

    private void DrawSigns(DrawList list, Vector3 at, Vector2 half)
    {
        var size = 0.07f * list.Enlarge;
        at += new Vector3(size - half.X, 0, half.Y + size * 2.2f);
        foreach (var sign in Signs)
        {
            var form = new Vector2(size, size * sign.Stretch);
            var turn = float.DegreesToRadians(sign.Turn);
            list.Face(at, form + new Vector2(0.03f), new FlatLook(Colour.Ink, 0.02f, 0, (size + 0.03f) * sign.Corner), turn);
            list.Face(at, form, new FlatLook(sign.Colour, 0.02f, 0, size * sign.Corner), turn);
            at.X += size * 3;
        }
    }

    private float GhostAt(double time) => MathF.Max(Value, ghostFrom - (float)(time - changedAt) * LossSpeed);
}
