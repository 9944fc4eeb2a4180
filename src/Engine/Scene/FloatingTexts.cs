using System.Numerics;

namespace Varrowmede.Engine.Scene;

/// <summary>Short texts that pop up, rise and fade: damage numbers and the like.</summary>
internal sealed class FloatingTexts(Stage stage)
{
    private const float Seconds = 0.8f;

    /// <summary>Height that is gained in a second. All rise alike, so texts that begin apart never meet.</summary>
    private const float Pace = 1.7f;

    /// <summary>Shares of the letters' size.</summary>
    private const float LetterWidth = 0.7f;
    private const float LetterHeight = 0.9f;

    /// <summary>So many of one figure are seen at once: who is hit all the time shows his last numbers.</summary>
    private const int MostOfOne = 3;

    /// <summary>What begins so near to each other belongs to one figure.</summary>
    private const float WidthOfOne = 1;

    /// <summary>Widths to the side and units up, so that a volley of numbers can be read.</summary>
    private static readonly Vector2[] Places = [new(0.5f, 0), new(-0.5f, 0), new(1.5f, 0), new(-1.5f, 0), new(0, 1.3f), new(0, 2.6f)];

    private readonly List<Floating> texts = [];
    private int side = 1;

    public void Add(string text, Vector3 at, Colour colour, Colour rim, float size, float clear)
    {
        // pictures take them off too, but nobody may be looking
        Forget(stage.Time);
        LeaveLatestOf(at);
        side = -side;
        var floating = new Floating(text, at, at, colour, rim, size, stage.Time);
        foreach (var place in Places)
        {
            var aside = (place.X * floating.Extent.X) + (MathF.Sign(place.X) * clear);
            var beside = floating with { At = at + (new Vector3(side * aside, 0, place.Y) * stage.Camera.Enlarge) };
            if (IsCovered(beside))
                continue;

            floating = beside;
            break;
        }

        texts.Add(floating);
    }

    public void Draw(DrawList list, in Moment moment)
    {
        Forget(moment.Time);
        foreach (var text in texts)
        {
            var share = MathF.Max(0, (float)(moment.Time - text.Start) / Seconds);
            // it can be read in the very picture of the blow, slams down and settles
            var pop = 1 + (0.4f * MathF.Pow(1 - MathF.Min(1, share / 0.2f), 2));
            var size = text.Size * pop * list.Enlarge;

            // whoever stands at the edge of the picture still shows his number whole
            var at = text.PlaceAt(moment.Time);
            var room = MathF.Max(0, (list.Size.X - (text.Text.Length * LetterWidth * size)) / 2);
            at.X = Math.Clamp(at.X, list.Centre.X - room, list.Centre.X + room);
            var opacity = Math.Clamp((1 - share) * 4, 0, 1) * list.OpacityAt(at, text.Extent.X / 2 * list.Enlarge);
            list.Write(text.Text, at, size, text.Colour.Fade(opacity), text.Rim.Fade(opacity));
        }
    }

    private void Forget(double time)
    {
        while (texts.Count > 0 && time - texts[0].Start >= Seconds)
            texts.RemoveAt(0);
    }

    private void LeaveLatestOf(Vector3 figure)
    {
        var others = 0;
        for (var i = texts.Count - 1; i >= 0; i--)
        {
            if (Vector3.Distance(texts[i].Figure, figure) < WidthOfOne && ++others >= MostOfOne)
                texts.RemoveAt(i);
        }
    }

    private bool IsCovered(in Floating text)
    {
        foreach (var other in texts)
        {
            var gap = Vector2.Abs(stage.Camera.ToView(text.At) - stage.Camera.ToView(other.PlaceAt(text.Start)));
            var room = (text.Extent + other.Extent) / 2 * stage.Camera.Enlarge;
            if (gap.X < room.X && gap.Y < room.Y)
                return true;
        }

        foreach (var visual in stage.Visuals)
        {
            if (visual is BarView { Enabled: true, Number: >= 0 } bar && Crosses(text, bar))
                return true;
        }

        return false;
    }

    /// <summary>The number on a bar is read all the time, so nothing rises through it.</summary>
    private bool Crosses(in Floating text, BarView bar)
    {
        var enlarge = stage.Camera.Enlarge;
        var gap = Vector2.Abs(stage.Camera.ToView(text.At) - stage.Camera.ToView(bar.Above(bar.Node.WorldPosition, enlarge)));
        return gap.X < (text.Extent.X + bar.Width) / 2 * enlarge && gap.Y < Pace * Seconds;
    }

    private readonly record struct Floating(string Text, Vector3 Figure, Vector3 At, Colour Colour, Colour Rim, float Size, double Start)
    {
        public Vector2 Extent => new Vector2(Text.Length * LetterWidth, LetterHeight) * Size;

        public Vector3 PlaceAt(double time) => At + new Vector3(0, Pace * MathF.Max(0, (float)(time - Start)), 0);
    }
}
