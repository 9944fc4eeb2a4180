namespace Varrowmede.Engine.Sound;

/// <summary>Reads the notes of a track.</summary>
internal static class TrackNotes
{
    private const float Accent = 1.4f;
    private const float Ghost = 0.5f;

    public static string[] WordsOf(string bar) => bar.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>All notes of the track. Its bars repeat until the verse is full, and likewise in the bridge.</summary>
    public static IEnumerable<Note> Read(Track track, int verse, int bridge = 0)
    {
        var bars = Fill(track.Bars, verse);
        if (bridge > 0)
            bars = [.. bars, .. bars, .. Fill(track.Bridge ?? track.Bars, bridge), .. bars];

        var words = bars.SelectMany(WordsOf).ToArray();
        for (var i = 0; i < words.Length; i++)
        {
            if (words[i] is "." or "-")
                continue;

            var steps = 1 + words.Skip(i + 1).TakeWhile(word => word == "-").Count();
            var loudness = words[i][^1] switch { '!' => Accent, '?' => Ghost, _ => 1 };
            foreach (var pitch in words[i].TrimEnd('!', '?').Split('+'))
                yield return new Note(i, steps, pitch == "x" ? null : pitch, loudness);
        }
    }

    private static string[] Fill(string[] bars, int count) => [.. Enumerable.Range(0, count).Select(i => bars[i % bars.Length])];

    /// <param name="Pitch">Null for the tone as it is.</param>
    public readonly record struct Note(int Start, int Steps, string? Pitch, float Loudness);
}
