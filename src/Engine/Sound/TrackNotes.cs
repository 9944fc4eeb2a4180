namespace Varrowmede.Engine.Sound;

/// <summary>Reads the notes of a track.</summary>
internal static class TrackNotes
{
    private const float Accent = 1.4f;
    private const float Ghost = 0.5f;

    public static string[] WordsOf(string bar) => bar.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>All notes of the track, whose bars repeat until the piece is full.</summary>
    public static IEnumerable<Note> Read(Track track, int bars)
    {
        var words = Enumerable.Range(0, bars).SelectMany(bar => WordsOf(track.Bars[bar % track.Bars.Length])).ToArray();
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

    /// <param name="Pitch">Null for the tone as it is.</param>
    public readonly record struct Note(int Start, int Steps, string? Pitch, float Loudness);
}
