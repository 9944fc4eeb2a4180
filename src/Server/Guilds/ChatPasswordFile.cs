using System.Globalization;
using System.Security.Cryptography;

namespace Varrowmede.Server.Guilds;

/// <summary>
/// The password of a server's chat: six digits that it makes at its first start. Whoever lets others play here gives them
/// what stands in the file.
/// </summary>
internal static class ChatPasswordFile
{
    private const string Name = "chat-password";

    /// <param name="folder">None: it holds until the server ends.</param>
    public static string Open(string? folder)
    {
        var made = RandomNumberGenerator.GetInt32(1_000_000).ToString("D6", CultureInfo.InvariantCulture);
        if (folder == null)
            return made;

        var file = Path.Combine(folder, Name);
        if (File.Exists(file) && File.ReadAllText(file).Trim() is { Length: > 0 } known)
            return known;

        Database.KeepPrivate(file);
        File.WriteAllText(file, made);
        return made;
    }
}
