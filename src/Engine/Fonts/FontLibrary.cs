/*
 * Finds a face that can draw a given sign: one of the two Inter weights if possible, otherwise a
 * face from the machine. FaceFor answers low code points at once and looks up the rest in a cache,
 * which FindInSystem fills from the faces loaded so far, then Skia's font manager, then the font
 * files. Both Inter weights load together when either is first used. The collections that grow
 * during a search are shared by all threads and touched only under Gate, which FaceFor takes.
 */
using System.Reflection;
using SkiaSharp;

namespace Varrowmede.Engine.Fonts;

/// <summary>
/// Inter in two weights, and whatever the system has for signs that Inter lacks. Shared by all hosts.
/// </summary>
public static class FontLibrary
{
    private static readonly Lock Gate = new();
    private static readonly Lazy<Dictionary<string, FontFace>> Inter = new(LoadInter);
    private static readonly List<FontFace> SystemFaces = [];
    /// <summary>
    /// Also keeps null for a sign that no face has, so the slow search runs once per sign.
    /// </summary>
    private static readonly Dictionary<int, FontFace?> FaceOfSign = [];
    private static List<Lazy<SKTypeface?>>? fontFiles;

    public static FontFace SemiBold => Inter.Value["SemiBold"];

    public static FontFace Bold => Inter.Value["Bold"];

    /// <summary>The face that can draw a sign: the wanted one if possible, also when nobody can.</summary>
    public static FontFace FaceFor(int codepoint, FontFace wanted)
    {
        // Signs below 0x250 are taken to be in the wanted face, which spares ordinary Latin text
        // the glyph test and the lock.
        if (codepoint < 0x250 || wanted.Has(codepoint))
            return wanted;

        lock (Gate)
        {
            if (!FaceOfSign.TryGetValue(codepoint, out var face))
                FaceOfSign[codepoint] = face = FindInSystem(codepoint);
            return face ?? wanted;
        }
    }

    private static FontFace? FindInSystem(int codepoint)
    {
        // Loaded faces come first because each FontFace keeps a copy of its font file in memory
        // that is never freed.
        if (SystemFaces.Find(face => face.Has(codepoint)) is { } known)
            return known;

        var match = SKFontManager.Default.MatchCharacter(codepoint) ?? FindInFiles(codepoint);
        if (match == null)
            return null;

        SystemFaces.Add(new FontFace(match));
        return SystemFaces[^1];
    }

    /// <summary>Tries the font files one by one, for systems without a font service that Skia knows.</summary>
    private static SKTypeface? FindInFiles(int codepoint)
    {
        // The folders are listed once, but a file is opened only when a search gets to it. Its
        // Lazy then keeps the result for later signs.
        fontFiles ??= [.. FontFiles().Select(file => new Lazy<SKTypeface?>(() => SKTypeface.FromFile(file)))];
        foreach (var file in fontFiles)
        {
            if (file.Value is not { } typeface)
                continue;

            using var probe = new SKFont(typeface);
            if (probe.ContainsGlyph(codepoint))
                return typeface;
        }

        return null;
    }

    private static IEnumerable<string> FontFiles()
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        string[] folders =
            ["/usr/share/fonts", "/usr/local/share/fonts", $"{home}/.local/share/fonts", $"{home}/.fonts"];
        var options = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
        return folders.Where(Directory.Exists)
            .SelectMany(folder => Directory.EnumerateFiles(folder, "*", options))
            .Where(file => Path.GetExtension(file).ToLowerInvariant() is ".ttf" or ".otf" or ".ttc");
    }

    /// <summary>
    /// The package keeps its fonts in one resource: an index of names, offsets and sizes, then the files.
    /// </summary>
    private static Dictionary<string, FontFace> LoadInter()
    {
        using var container = typeof(FontLibrary).Assembly.GetManifestResourceStream("Inter.dll")!;
        var bytes = new byte[container.Length];
        container.ReadExactly(bytes);
        using var resources = Assembly.Load(bytes).GetManifestResourceStream("!AvaloniaResources")!;
        using var reader = new BinaryReader(resources);
        // The first number is the length of the index after it, so with an index of 100 bytes the
        // files start at 104 and offset 20 means position 124.
        var dataStart = 4 + reader.ReadInt32();
        _ = reader.ReadInt32();
        var entries = new (string Name, int Offset, int Size)[reader.ReadInt32()];
        for (var i = 0; i < entries.Length; i++)
            entries[i] = (reader.ReadString(), reader.ReadInt32(), reader.ReadInt32());

        var faces = new Dictionary<string, FontFace>();
        foreach (var weight in new[] { "SemiBold", "Bold" })
        {
            // The hyphen keeps "-Bold.ttf" from matching a name that ends in "-SemiBold.ttf".
            // Single throws when a weight is absent or there twice.
            var (_, offset, size) = entries.Single(
                entry => entry.Name.EndsWith($"-{weight}.ttf", StringComparison.Ordinal));
            resources.Position = dataStart + offset;
            using var data = SKData.CreateCopy(reader.ReadBytes(size));
            faces[weight] = new FontFace(SKTypeface.FromData(data));
        }

        return faces;
    }
}
