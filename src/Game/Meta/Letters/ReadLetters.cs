using Varrowmede.Protocol;
using Varrowmede.Runtime;

namespace Varrowmede.Meta.Letters;

/// <summary>The letters that were opened on this device.</summary>
internal static class ReadLetters
{
    private static string[] Ids => KLocalStorage.GetString(LSKey.MAIL_ITEM_READ).Split(' ');

    public static bool Contains(LocalMail mail) => Ids.Contains(mail.Id);

    /// <summary>Notes a letter; false when it was read before.</summary>
    public static bool Add(LocalMail mail)
    {
        var ids = Ids;
        if (ids.Contains(mail.Id))
            return false;

        KLocalStorage.SetString(LSKey.MAIL_ITEM_READ, string.Join(' ', ids.Append(mail.Id)));
        return true;
    }
}
