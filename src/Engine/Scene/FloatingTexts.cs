using System.Numerics;

namespace Varrowmede.Engine.Scene;

/// <summary>Short texts that pop up, rise and fade: damage numbers and the like.</summary>
internal sealed class FloatingTexts(Stage stage)
{
    private const float Seconds = 0.8f;

    /// <summary>Share of the letters' height.</summary>
    private const float LetterWidth = 0.7f;

    private static readonly Vector3[] Asides =
        [new(-0.5f, 0, 0), new(0.5f, 0, 0), new(0, 0.9f, 0), new(0, -0.4f, 0)];

    private readonly List<Floating> texts = [];
    private int spoken;

    public void Add(string text, Vector3 at, Colour colour, float size)
    {
        // pictures take them off too, but nobody may be looking
        while (texts.Count > 0 && stage.Time - texts[0].Start > Seconds)
            texts.RemoveAt(0);

        // each steps aside from the one before, so that a volley of numbers can be read
        at += Asides[spoken++ % Asides.Length];
        texts.Add(new Floating(text, at, colour, size, stage.Time));
    }

    public void Draw(DrawList list, in Moment moment)
    {
        for (var i = texts.Count - 1; i >= 0; i--)
        {
            var text = texts[i];
            var share = (float)((moment.Time - text.Start) / Seconds);
            if (share >= 1)
            {
                texts.RemoveAt(i);
                continue;
            }

            share = MathF.Max(share, 0);
            // it can be read in the very picture of the blow, slams down and settles
            var pop = 1 + (0.6f * MathF.Pow(1 - MathF.Min(1, share / 0.2f), 2));
            var size = text.Size * pop * list.Enlarge;
            var at = text.At + new Vector3(0, 0.9f * (1 - (1 - share) * (1 - share)), 0);

            // whoever stands at the edge of the picture still shows his number whole
            var room = MathF.Max(0, (list.Size.X - (text.Text.Length * LetterWidth * size)) / 2);
            at.X = Math.Clamp(at.X, list.Centre.X - room, list.Centre.X + room);
            list.Write(text.Text, at, size, text.Colour.Fade(Math.Clamp((1 - share) * 4, 0, 1)));
        }
    }

    private readonly record struct Floating(string Text, Vector3 At, Colour Colour, float Size, double Start);
}
