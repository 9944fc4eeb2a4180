using System.Text;
using System.Text.Json.Nodes;
using Varrowmede.Engine;

namespace Varrowmede.Util;

/// <summary>Whole files: scrambled ones in the program's data folder, and plain ones anywhere for tools.</summary>
public static class KFileUtil
{
    private const int DocumentKey = 0x02A7;

    private static readonly UTF8Encoding Scrambled = new(encoderShouldEmitUTF8Identifier: true, throwOnInvalidBytes: true);

    /// <summary>Replaces a file of the data folder, or leaves the old one after a failure.</summary>
    public static bool WriteXORString(string name, string text, int key) => Host.Current.Files.Write(
        name, [.. Scrambled.Preamble, .. Scrambled.GetBytes(KXOREncryption.EncryptDecrypt(text, key))]);

    /// <summary>Reads such a file through a parser; one that it cannot read is set aside and counts as missing.</summary>
    public static T? ReadXORString<T>(string name, int key, Func<string, T> parse)
        where T : class => Host.Current.Files.Read(name, content =>
        {
            var text = content.AsSpan();
            if (text.StartsWith(Scrambled.Preamble))
                text = text[Scrambled.Preamble.Length..];
            return parse(KXOREncryption.EncryptDecrypt(Scrambled.GetString(text), key));
        });

    /// <summary>Writes a document of the data folder, for tools also as they can read it.</summary>
    public static bool WriteJSON(string name, JsonNode json, bool scramble) =>
        WriteXORString(name, json.ToJsonString(), scramble ? DocumentKey : 0);

    public static JsonNode? ReadJSON(string name, bool unscramble) =>
        ReadXORString(name, unscramble ? DocumentKey : 0, text => JsonNode.Parse(text)!);

    /// <summary>The whole text, or null when there is no such file.</summary>
    public static string? ReadString(string path) => File.Exists(path) ? File.ReadAllText(path) : null;

    /// <summary>Writes a text, and its folder if there is none. UTF-8 without a mark unless told otherwise.</summary>
    public static void WriteString(string path, string text, Encoding? encoding = null)
    {
        encoding ??= new UTF8Encoding(encoderShouldEmitUTF8Identifier: false);
        SaveFile(path, [.. encoding.Preamble, .. encoding.GetBytes(text)]);
    }

    public static void SaveFile(string path, byte[] content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        File.WriteAllBytes(path, content);
    }

    public static byte[]? LoadFile(string path) => File.Exists(path) ? File.ReadAllBytes(path) : null;

    public static void CopyFile(string source, string target)
    {
        if (LoadFile(source) is { } content)
            SaveFile(target, content);
    }

    /// <summary>Copies a folder with all below it, but no file whose path has one of the endings.</summary>
    public static void DirectoryCopy(string source, string target, IReadOnlyCollection<string> excluded, bool overwrite)
    {
        foreach (var file in SearchFiles(source, "*", [], excluded))
        {
            var copy = Path.Combine(target, Path.GetRelativePath(source, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy, overwrite);
        }
    }

    /// <summary>All files of a folder and those below, without some folders and some endings.</summary>
    public static List<string> SearchFiles(
        string folder,
        string pattern,
        IReadOnlyCollection<string> excludedFolders,
        IReadOnlyCollection<string> excludedEndings) =>
        [.. Directory.EnumerateFiles(folder, pattern, SearchOption.AllDirectories).Where(file =>
            !excludedFolders.Any(Path.GetDirectoryName(file)!.Contains) && !excludedEndings.Any(file.EndsWith))];
}
