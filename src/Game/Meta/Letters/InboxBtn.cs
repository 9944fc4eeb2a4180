/*
 * Shows a badge with the number of letters whose ids are not among those stored as read on this
 * device, and opens the inbox through an event when pressed. RefreshInboxItem, which InboxItemMail
 * sends when a letter is first opened, leads to a new count.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Net;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Letters;

/// <summary>Opens the inbox and counts its unread letters.</summary>
public sealed class InboxBtn : PartBase
{
    public required Button button;

    /// <summary>The badge.</summary>
    public required Node objUnread;
    public required Text txtUnreadNum;

    public void UpdateBtn() => Redraw();

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(button, GetEventComp().Send<GameEvents.ShowInbox>);
        GetEventComp().Listen<GameEvents.RefreshInboxItem>(UpdateBtn);
    }

    protected override void Refresh()
    {
        // Fetched once before the count, since Ids reads and splits the stored string on each use.
        var readIds = ReadLetters.Ids;
        var unread = KGameRuntime.Instance.GetLogic<MailLogic>()?.TotalMails
            .Count(mail => !MailLogic.IsMailRead(readIds, mail)) ?? 0;
        objUnread.SetActive(unread > 0);
        txtUnreadNum.Value = $"{unread}";
    }
}
