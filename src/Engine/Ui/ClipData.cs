using Varrowmede.Engine.Timing;

namespace Varrowmede.Engine.Ui;

/// <summary>What a track of a clip changes.</summary>
internal enum TrackKind
{
    /// <summary>Canvas units, added to the node's own place.</summary>
    Move,
    Scale,

    /// <summary>Degrees, counter-clockwise; three numbers turn about x, y and z.</summary>
    Turn,
    Alpha,

    /// <summary>1 shows the node, 0 hides it.</summary>
    Active,
}

/// <summary>Keys for some nodes by name; no name stands for the node that has the clips.</summary>
internal sealed record ClipTrack(string[] Nodes, TrackKind Kind, Keys Keys);

/// <summary>A call at a moment of a clip.</summary>
internal sealed record ClipCue(float Time, string Call, string Value);

/// <summary>A movement of interface nodes, as it is written.</summary>
internal sealed record ClipData(
    string Name, float Length, bool Loops, IReadOnlyList<ClipTrack> Tracks, IReadOnlyList<ClipCue> Cues)
{
    public static ClipData Read(XmlFields fields)
    {
        var tracks = new List<ClipTrack>();
        var cues = new List<ClipCue>();
        foreach (var child in fields.Children())
        {
            switch (child.Element.Name.LocalName)
            {
                case "track": tracks.Add(ReadTrack(child)); break;
                case "cue": cues.Add(ReadCue(child)); break;
                case var other: throw child.Mistake($"<{other}> has no place in a clip.");
            }

            child.End();
        }

        var length = fields.Number("length", tracks.Select(track => track.Keys.End).DefaultIfEmpty().Max());
        var clip = new ClipData(fields.Required("name"), length, fields.Flag("loop"), tracks, cues);
        fields.End();
        return clip;
    }

    /// <summary>Turns any time of a loop into one inside it.</summary>
    public float Wrap(float time) => Loops && Length > 0 ? time - MathF.Floor(time / Length) * Length : time;

    private static ClipCue ReadCue(XmlFields fields) =>
        new(fields.Number("time"), fields.Required("call"), fields.Text("value") ?? "");

    private static ClipTrack ReadTrack(XmlFields fields)
    {
        fields.Required("what");
        var nodes = (fields.Text("node") ?? "").Split(' ');
        return new ClipTrack(nodes, fields.Choice("what", TrackKind.Move), Keys.Read(fields));
    }
}
