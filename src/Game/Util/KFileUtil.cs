using System.Text;
using Varrowmede.Engine;

namespace Varrowmede.Util;

/// <summary>Scrambled text in the program's data folder.</summary>
public static class KFileUtil
{
    private static readonly UTF8Encoding Encoding = new(encoderShouldEmitUTF8Identifier: true, throwOnInvalidBytes: true);

    /// <summary>Replaces a file, or leaves the old one after a failure.</summary>
    public static bool WriteXORString(string name, string text, int key) => Host.Current.Files.Write(
        name, [.. Encoding.Preamble, .. Encoding.GetBytes(KXOREncryption.EncryptDecrypt(text, key))]);

    /// <summary>Reads a file through a parser; one that it cannot read is set aside and counts as missing.</summary>
    public static T? ReadXORString<T>(string name, int key, Func<string, T> parse)
        where T : class => Host.Current.Files.Read(name, content =>
        {
            var text = content.AsSpan();
            if (text.StartsWith(Encoding.Preamble))
                text = text[Encoding.Preamble.Length..];
            return parse(KXOREncryption.EncryptDecrypt(Encoding.GetString(text), key));
        });
}
