/*
 * Turns a sound file into a SoundRecipe and throws a ContentException at the first mistake. Read
 * checks that there is something to play, then all pitches of tones and tracks, then the bars of
 * each track. Mistakes in a bar or pitch go through MistakeAt, which looks up their line and
 * column.
 */
namespace Varrowmede.Engine.Sound;

/// <summary>Reads recipes and finds mistakes before anything is played.</summary>
internal static class RecipeReader
{
    public static SoundRecipe Read(AssetFile file)
    {
        var recipe = file.Json<SoundRecipe>();
        if (recipe is { Tones: [], Tracks: [], States.Count: 0, Like: null })
            throw file.Mistake("a sound needs tones, tracks, states or another sound that it is like.");

        foreach (var tone in recipe.Tones.Concat(recipe.Tracks.Select(track => track.Tone)))
            CheckPitch(file, tone.Pitch);
        // Has to come before the loop below, which takes the step count from the first bar of the
        // first track.
        if (recipe.Tracks.Any(track => track.Bars.Length == 0))
            throw file.Mistake("a track needs bars.");
        foreach (var track in recipe.Tracks)
            CheckTrack(file, track, TrackNotes.WordsOf(recipe.Tracks[0].Bars[0]).Length);
        return recipe;
    }

    private static void CheckTrack(AssetFile file, Track track, int steps)
    {
        foreach (var bar in track.Bars.Concat(track.Bridge ?? []))
        {
            var words = TrackNotes.WordsOf(bar).Length;
            if (words != steps)
                throw MistakeAt(file, bar, $"this bar has {words} steps where the first one has {steps}.");
        }

        // A note without a pitch of its own is checked with that of its track's tone.
        foreach (var note in TrackNotes.Read(track, track.Bars.Length, track.Bridge?.Length ?? 0))
            CheckPitch(file, note.Pitch ?? track.Tone.Pitch);
    }

    private static void CheckPitch(AssetFile file, string pitch)
    {
        try
        {
            // The result is dropped; only the FormatException matters, and it gains a place in the
            // file.
            ToneSynth.HertzOf(pitch);
        }
        catch (FormatException error)
        {
            throw MistakeAt(file, pitch, error.Message);
        }
    }

    private static ContentException MistakeAt(AssetFile file, string place, string sentence)
    {
        var before = file.Text[..Math.Max(0, file.Text.IndexOf(place, StringComparison.Ordinal))];
        return file.Mistake(sentence, before.Count(letter => letter == '\n') + 1, before.Length - before.LastIndexOf('\n'));
    }
}
