using System.Runtime.Versioning;
using System.Security.Cryptography;

namespace Varrowmede.Engine.Storage;

/// <summary>Locks small things with a key that lies in a file of its own, where the system has nothing better.</summary>
[UnsupportedOSPlatform("windows")]
internal static class KeyedLock
{
    private const int KeySize = 32;
    private const int NonceSize = 12;
    private const int TagSize = 16;

    /// <summary>The key in a file, made at the first use. Only its user can read it.</summary>
    public static byte[] KeyOf(string file)
    {
        if (!File.Exists(file))
            Make(file);
        return File.ReadAllBytes(file);
    }

    public static byte[] Close(byte[] key, byte[] secret, byte[] label)
    {
        var nonce = RandomNumberGenerator.GetBytes(NonceSize);
        var (hidden, tag) = (new byte[secret.Length], new byte[TagSize]);
        using var cipher = new AesGcm(key, TagSize);
        cipher.Encrypt(nonce, secret, hidden, tag, label);
        return [.. nonce, .. tag, .. hidden];
    }

    public static byte[] Open(byte[] key, byte[] locked, byte[] label)
    {
        var secret = new byte[locked.Length - NonceSize - TagSize];
        using var cipher = new AesGcm(key, TagSize);
        cipher.Decrypt(locked[..NonceSize], locked[(NonceSize + TagSize)..], locked[NonceSize..(NonceSize + TagSize)], secret, label);
        return secret;
    }

    private static void Make(string file)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        var made = $"{file}.{Guid.NewGuid():N}";
        var options = new FileStreamOptions
        {
            Mode = FileMode.CreateNew,
            Access = FileAccess.Write,
            UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite,
        };
        using (var stream = new FileStream(made, options))
        {
            stream.Write(RandomNumberGenerator.GetBytes(KeySize));
            stream.Flush(flushToDisk: true);
        }

        try
        {
            File.Move(made, file);
        }
        catch (IOException) when (File.Exists(file))
        {
            // another game began at the same moment: its key counts
            File.Delete(made);
        }
    }
}
