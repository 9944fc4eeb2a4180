/*
 * Plays a sound recipe and draws its loudness as a picture. Show lists the states, or just the
 * name, as rows that call the local Play, renders the recipe for Draw if it has tones or tracks,
 * and then plays once by itself. Without a recipe at the address nothing is shown.
 */
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Sound;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Gallery;

/// <summary>Plays a sound, again with each tap and each edit, and draws how loud it is over time. Music has a row for each state.</summary>
internal static class SoundExhibit
{
    private const int Width = 960;
    private const int Height = 400;

    public static void Show(Node parent, string address)
    {
        var name = address[(address.LastIndexOf('/') + 1)..];
        if (parent.Host.Assets.Load<SoundRecipe>(address) is not { } recipe)
            return;

        // Show runs again after each edit, and the former sound may still be playing.
        parent.Host.Sounds.StopAll();
        IndexExhibit.Show(parent, recipe.States.Count > 0 ? recipe.States.Keys : [name], Play);
        if (recipe.Tones.Length + recipe.Tracks.Length > 0)
            Draw(parent, SoundRenderer.Render(recipe));
        Play("");

        void Play(string state)
        {
            // The state is set before the music starts. Tracks or states make a recipe music;
            // anything else is played as a single sound.
            parent.Host.Sounds.SetMusicState(state);
            if (recipe.Tracks.Length + recipe.States.Count > 0)
                parent.Host.Sounds.PlayMusic(name);
            else
                parent.Host.Sounds.Play(name);
        }
    }

    private static void Draw(Node parent, SoundClip clip)
    {
        var pixels = new byte[Width * Height * 4];
        for (var x = 0; x < Width; x++)
        {
            // In long, because the product with 960 leaves the range of int beyond some 2.2
            // million frames.
            var first = (int)((long)clip.Length * x / Width);
            // At least one frame for each column, as Max throws on an empty range. A clip shorter
            // than 960 frames repeats frames in neighbouring columns.
            var last = Math.Max(first + 1, (int)((long)clip.Length * (x + 1) / Width));
            // A frame holds two samples, hence the factor 2. The cast comes before Abs, which
            // throws for the lowest short.
            var peak = clip.Samples.AsSpan(2 * first, 2 * (last - first)).ToArray().Max(sample => Math.Abs((int)sample));
            // At most 199, even for a peak of 32768, so the bar stays within rows 1 to 399.
            // Silence still gives a line one pixel high.
            var half = peak * (Height / 2 - 1) / short.MaxValue;
            for (var y = Height / 2 - half; y <= Height / 2 + half; y++)
                pixels.AsSpan((y * Width + x) * 4, 4).Fill(255);
        }

        var picture = new Node("loudness", parent).Add(new Picture { Source = new PixelPicture(Width, Height, pixels) });
        picture.Rect.Size = new Vector2(Width, Height);
        var length = new Node("length", parent).Add(new Text { Value = $"{(float)clip.Length / SoundClip.Rate:0.00} s" });
        length.Rect.AnchoredPosition = new Vector2(0, -Height / 2 - 40);
    }
}
