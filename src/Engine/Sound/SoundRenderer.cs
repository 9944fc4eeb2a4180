/*
 * Mixes the tones of a recipe into one clip: ToneSynth makes the samples, a StereoBuffer sums
 * them. A recipe with any tracks is rendered as music and its Tones go unread. A sound gets a
 * buffer that simply ends, while music gets one that wraps to its loop start, so that a last note
 * rings on into the repeat.
 */
namespace Varrowmede.Engine.Sound;

/// <summary>Turns a recipe into samples.</summary>
public static class SoundRenderer
{
    private const float RoomTail = 0.4f;

    public static SoundClip Render(SoundRecipe recipe) =>
        recipe.Tracks.Length > 0 ? RenderMusic(recipe) : RenderSound(recipe);

    private static SoundClip RenderSound(SoundRecipe recipe)
    {
        var tones = recipe.Tones.SelectMany(Repeat).ToList();
        // A recipe with neither tones nor tracks throws here, as Max finds nothing to compare.
        var length = tones.Max(tone => tone.At + tone.Length + tone.Release) + (recipe.Room > 0 ? RoomTail : 0);
        var buffer = new StereoBuffer((int)(length * SoundClip.Rate) + 1, loopStart: null);
        foreach (var tone in tones)
            buffer.Add(ToneSynth.Render(tone, ToneSynth.HertzOf(tone.Pitch), tone.Length), tone.At, tone.Pan, 1);
        return buffer.ToClip(recipe.Volume, recipe.Room);
    }

    /// <summary>The tone with everything that follows from <see cref="Tone.Times"/>.</summary>
    private static IEnumerable<Tone> Repeat(Tone tone)
    {
        var at = tone.At;
        var pause = tone.Every;
        for (var i = 0; i < tone.Times; i++)
        {
            var hertz = ToneSynth.Semitones(ToneSynth.HertzOf(tone.Pitch), tone.Climb * i);
            // HertzOf reads this back as a plain number, whatever the culture.
            yield return tone with { At = at, Pitch = FormattableString.Invariant($"{hertz}") };
            at += pause;
            // With Every 0.1 and Slowing 1.5 the tones come at 0, 0.1 and 0.25 seconds.
            pause *= tone.Slowing;
        }
    }

    private static SoundClip RenderMusic(SoundRecipe recipe)
    {
        var step = 60 / recipe.Tempo / recipe.Steps;
        var verse = recipe.Tracks.Max(track => track.Bars.Length);
        var bridge = recipe.Tracks.Max(track => track.Bridge?.Length ?? 0);
        // Must match the order in which TrackNotes.Read lays out the bars: verse, verse, bridge,
        // verse.
        var bars = bridge == 0 ? verse : 3 * verse + bridge;
        // The first bar sets the measure, so all others need as many words.
        var stepsInBar = TrackNotes.WordsOf(recipe.Tracks[0].Bars[0]).Length;
        var buffer = new StereoBuffer(
            (int)(bars * stepsInBar * step * SoundClip.Rate),
            loopStart: (int)(recipe.LoopFrom * stepsInBar * step * SoundClip.Rate));

        foreach (var track in recipe.Tracks)
        {
            // Loudness is left out of the key because it is applied only when mixing.
            var known = new Dictionary<(string? Pitch, int Steps), float[]>();
            foreach (var note in TrackNotes.Read(track, verse, bridge))
            {
                if (!known.TryGetValue((note.Pitch, note.Steps), out var samples))
                {
                    var length = note.Pitch == null ? track.Tone.Length : note.Steps * step * 0.95f;
                    samples = ToneSynth.Render(track.Tone, ToneSynth.HertzOf(note.Pitch ?? track.Tone.Pitch), length);
                    known.Add((note.Pitch, note.Steps), samples);
                }

                // With steps of 0.3125 seconds and a swing of 0.2, step 3 sounds at 3.2 * 0.3125 =
                // 1 second.
                var at = (note.Start + (note.Start % 2 == 1 ? recipe.Swing : 0)) * step;
                buffer.Add(samples, at, track.Tone.Pan, track.Volume * note.Loudness);
            }
        }

        return buffer.ToClip(recipe.Volume, recipe.Room) with { Bar = (int)(stepsInBar * step * SoundClip.Rate) };
    }
}
