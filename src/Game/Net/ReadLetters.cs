using Varrowmede.Protocol;
using Varrowmede.Runtime;

namespace Varrowmede.Net;

/// <summary>The letters that were opened on this device.</summary>
internal static class ReadLetters
{
    public static string[] Ids => KLocalStorage.GetString(LSKey.MAIL_ITEM_READ).Split(' ');

    public static bool Contains(LocalMail mail) => MailLogic.IsMailRead(Ids, mail);

    /// <summary>Notes a letter; false when it was read before.</summary>
    public static bool Add(LocalMail mail)
    {
        var ids = Ids;
        if (MailLogic.IsMailRead(ids, mail))
            return false;

        KLocalStorage.SetString(LSKey.MAIL_ITEM_READ, string.Join(' ', ids.Append(mail.Id)));
        return true;
    }
}
