/*
 * Turns the XML of a model asset into a ModelFile, throwing at the first mistake it meets. Read
 * walks the top elements once: parts and points are read on the spot, while clips and actions are
 * set aside until all part names and points are known, because they refer to them. Each element
 * has its own method, which takes its attributes and children first and calls End on it last.
 * Addresses of shared clips or of a model to dress are only stored here; ModelLibrary follows
 * them.
 */
using System.Numerics;
using Varrowmede.Engine.Timing;

namespace Varrowmede.Engine.Models;

/// <summary>Reads a model file and reports its first mistake with file and line.</summary>
internal static class ModelReader
{
    public static ModelFile Read(AssetFile asset)
    {
        var model = asset.Xml();
        // Filled by name, so of two points with the same name the later one wins.
        var points = new Dictionary<string, Vector3>();
        var parts = new List<Part>();
        var clips = new List<XmlFields>();
        var actions = new List<XmlFields>();
        foreach (var child in model.Children())
        {
            switch (child.Element.Name.LocalName)
            {
                case "part": AddPart(child, parts); break;
                case "clip": clips.Add(child); break;
                case "action": actions.Add(child); break;
                case "point":
                    points[child.Required("name")] = child.Vector("at");
                    child.End();
                    break;
                case var other: throw child.Mistake($"<{other}> has no place in a model.");
            }
        }

        // Parts at any depth count, twins among them. Nameless parts add an empty name, which no
        // track can ask for, since ReadTrack drops empty words.
        var names = NamesOf(parts).ToHashSet();
        // Read ahead of the rest because the shadow's default hangs on it: a radius of 0.4 gives a
        // shadow 0.92 wide.
        var radius = model.Number("radius", 0.4f);
        var file = new ModelFile(asset.Address)
        {
            Height = model.Number("height", 1),
            Radius = radius,
            Outline = model.Number("line", 0.03f),
            Shadow = model.Number("shadow", radius * 2.3f),
            Stride = model.Number("stride", 1),
            IsTrueSize = model.Flag("true"),
            SharedClips = model.Text("clips") ?? "",
            Over = model.Text("over") ?? "",
            InBothHands = model.Whole("hands", 1) == 2,
            Parts = parts,
            Clips = [.. clips.Select(clip => ReadClip(clip, names))],
            Actions = [.. actions.Select(action => ReadAction(action, points))],
            Points = points,
        };
        model.End();
        return file;
    }

    private static void AddPart(XmlFields fields, List<Part> siblings)
    {
        // The shape comes first, since it decides the defaults of round and top and whether points
        // are required.
        var shape = fields.Choice("shape", Shape.None);
        var children = new List<Part>();
        foreach (var child in fields.Children())
            AddPart(child, children);

        var part = new Part
        {
            Name = fields.Text("name") ?? "",
            At = fields.Vector("at"),
            Turn = fields.Vector("turn"),
            Scale = fields.Vector("scale", Vector3.One),
            Shape = shape,
            Size = fields.Vector("size", Vector3.One),
            Offset = fields.Vector("off"),
            Round = fields.Number("round", shape == Shape.Box ? 0.04f : 0),
            Top = fields.Number("top", shape == Shape.Cone ? 0.12f : 1),
            Points = ReadOutline(fields, shape),
            Curve = fields.Whole("curve"),
            Sides = fields.Whole("sides"),
            Colour = fields.Colour("colour"),
            Low = fields.Colour("low"),
            Glow = fields.Number("glow"),
            Line = fields.Number("line", 1),
            Children = children,
        };
        siblings.Add(part);
        // Mirrored only once the part is complete, so that Mirror gets it with its children; the
        // twin follows it as a sibling.
        if (fields.Text("twin") is { } twin)
            siblings.Add(part.Mirror(twin));
        fields.End();
    }

    private static List<Vector2> ReadOutline(XmlFields fields, Shape shape)
    {
        if (fields.Text("points") is not { } text)
            return shape is Shape.Lathe or Shape.Plate ? throw fields.Mistake($"a {shape} needs 'points'.") : [];

        var points = text.Split(',').Select(pair => new Vector2(fields.Numbers("points", pair, 2))).ToList();
        // Two points make a line to turn on a lathe, but a plate needs an area: "0 0,1 0" passes
        // for a lathe and fails for a plate.
        return points.Count >= (shape == Shape.Plate ? 3 : 2) ? points : throw fields.Mistake("'points' are too few.");
    }

    /// <summary>The names of all parts, those of their children included.</summary>
    private static IEnumerable<string> NamesOf(IEnumerable<Part> parts) =>
        parts.SelectMany(part => NamesOf(part.Children).Prepend(part.Name));

    private static Clip ReadClip(XmlFields fields, HashSet<string> names)
    {
        var name = fields.Required("name");
        var length = fields.Number("length", 1);
        // ModelView divides by the clip's length to get its fraction, and derives the playing rate
        // from it.
        if (length <= 0)
            throw fields.Mistake("a clip's length must be above 0.");

        // ToArray reads the tracks now; left lazy, they would be read only after End.
        var tracks = fields.Children().Select(track => ReadTrack(track, name, names)).ToArray();
        var clip = new Clip(name, length, fields.Flag("loop"), tracks);
        fields.End();
        return clip;
    }

    /// <param name="names">
    /// A model that shares the clip may lack some of the parts; the one that it is written for must have them all.
    /// </param>
    private static Track ReadTrack(XmlFields fields, string clip, HashSet<string> names)
    {
        var parts = fields.Required("part").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (Array.Find(parts, part => !names.Contains(part)) is { } missing)
            throw fields.Mistake($"clip '{clip}' moves '{missing}', which the model does not have.");

        // Choice alone would fall back to Move, so a track that leaves out what it changes is
        // refused here.
        fields.Required("what");
        var track = new Track(parts, fields.Choice("what", TrackKind.Move), Keys.Read(fields));
        fields.End();
        return track;
    }

    private static ModelAction ReadAction(XmlFields fields, Dictionary<string, Vector3> points)
    {
        var name = fields.Required("name");
        var length = fields.Number("length", 1);
        var hits = Words("hits").Select(hit => fields.Numbers("hits", hit, 1)[0]).ToArray();
        // Both ends are allowed: with a length of 1, hits at 0 and 1 pass and one at 1.2 fails.
        if (hits.Any(hit => hit < 0 || hit > length))
            throw fields.Mistake($"a hit of '{name}' lies outside its length.");

        // Names become coordinates here, so the finished action no longer depends on the point
        // table.
        var places = Words("point").Select(PointNamed).ToArray();
        var action = new ModelAction(
            name, fields.Text("clip") ?? name, length, hits, places, [.. fields.Children().Select(ReadCue)])
        {
            IsFixed = fields.Flag("fixed"),
        };
        fields.End();
        return action;

        // A missing attribute gives no words, so an action may have neither hits nor points.
        string[] Words(string attribute) =>
            (fields.Text(attribute) ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);

        Vector3 PointNamed(string point) =>
            points.TryGetValue(point, out var at) ? at : throw fields.Mistake($"there is no point '{point}'.");
    }

    private static Cue ReadCue(XmlFields fields)
    {
        var cue = new Cue(fields.Number("time"), fields.Required("kind"), fields.Whole("value"));
        fields.End();
        return cue;
    }
}
