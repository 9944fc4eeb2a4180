using System.Security.Cryptography;
using System.Text;

namespace Varrowmede.Engine.Storage;

/// <summary>
/// What opens the player's account. On the disk it is locked for this user of this machine, so that a copy of the data
/// folder opens nothing. Read once, it stays in memory, whatever happens to the files.
/// </summary>
public sealed class Secrets
{
    /// <summary>Begins each locked file: no text does.</summary>
    private const byte LockedMark = 1;

    private readonly Host host = Host.Current;
    private readonly Dictionary<string, string> known = [];

    /// <summary>Empty when there is none, or none that can be opened here.</summary>
    public string Get(string name)
    {
        if (!known.TryGetValue(name, out var secret))
            known[name] = secret = TakeOverPlain(name) ?? host.Files.Read(name, content => Open(name, content)) ?? "";
        return secret;
    }

    public bool Set(string name, string secret)
    {
        known[name] = secret;
        return host.Files.Write(name, Lock(name, Encoding.UTF8.GetBytes(secret)));
    }

    /// <summary>They once lay among the preferences, where anybody could read them.</summary>
    private string? TakeOverPlain(string name)
    {
        var preferences = host.Service<Preferences>();
        var plain = preferences.GetText(name);
        if (plain == "" || !Set(name, plain))
            return plain == "" ? null : plain;

        preferences.Delete(name);
        preferences.Save();
        return plain;
    }

    private byte[] Lock(string name, byte[] secret)
    {
        if (host.Options.KeyFile is not { } keyFile)
            return secret;

        try
        {
            var label = Encoding.UTF8.GetBytes(name);
            var locked = OperatingSystem.IsWindows()
                ? ProtectedData.Protect(secret, label, DataProtectionScope.CurrentUser)
                : KeyedLock.Close(KeyedLock.KeyOf(keyFile), secret, label);
            return [LockedMark, .. locked];
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or CryptographicException)
        {
            // in a file that only the player can read it is still better kept than lost with his account
            host.Log.Error("secrets", $"{name} could not be locked: {error.Message}");
            return secret;
        }
    }

    /// <summary>Throws when it was locked elsewhere.</summary>
    private string Open(string name, byte[] content)
    {
        if (content is not [LockedMark, .. var locked])
            return Encoding.UTF8.GetString(content);

        var label = Encoding.UTF8.GetBytes(name);
        var keyFile = host.Options.KeyFile ?? throw new CryptographicException("there is no key.");
        return Encoding.UTF8.GetString(OperatingSystem.IsWindows()
            ? ProtectedData.Unprotect(locked, label, DataProtectionScope.CurrentUser)
            : KeyedLock.Open(KeyedLock.KeyOf(keyFile), locked, label));
    }
}
