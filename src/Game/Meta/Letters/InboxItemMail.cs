/*
 * Fills one row of the inbox from a letter: title, first gift, read or unread look, and a
 * countdown that Refresh renews. MainInboxDialog calls UpdateItem for each row. A press asks for
 * the detail dialog by an event and notes the letter in ReadLetters; further events then let the
 * list and the badge follow.
 */
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Net;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Letters;

/// <summary>A letter in the inbox, with the time for which it is still kept.</summary>
public sealed class InboxItemMail : PartBase
{
    /// <summary>Letters that are kept this long don't say so.</summary>
    private const int LongTime = 10 * 86400;

    private LocalMail? mail;

    public required Text txtTitle;
    public required Text txtCountdown;

    /// <summary>The first of its gifts.</summary>
    public required BagItemIcon imgRewardIcon;
    public required Node imgReadBg;
    public required Node imgUnreadBg;
    public required Node imgOpen;
    public required Node imgClose;

    /// <summary>The whole row.</summary>
    public Button btnBg => Node.Get<Button>()!;

    protected override float RefreshInterval => 1;

    public static string FormatTime(int seconds) => DateUtils.FormatFixedDuration(seconds);

    public void UpdateItem(LocalMail mail)
    {
        this.mail = mail;
        txtTitle.Value = mail.Title;
        var gift = mail.Rewards.FirstOrDefault();
        var row = gift == null ? null : KTableManager.GetItemByID(gift.ItemId);
        // A letter without gifts, or whose first gift has an id that the item table doesn't know,
        // shows no icon.
        imgRewardIcon.Node.SetActive(row != null);
        if (row != null)
            imgRewardIcon.UpdateIcon(ItemIconCom.ICON | ItemIconCom.BACK, row, new GameItem(row.Id, gift!.Count));
        SetReadVisible(ReadLetters.Contains(mail));
        GameUtils.SetListener(btnBg, () => Open(mail));
        Redraw();
    }

    public void SetReadVisible(bool isRead)
    {
        imgReadBg.SetActive(isRead);
        imgOpen.SetActive(isRead);
        imgUnreadBg.SetActive(!isRead);
        imgClose.SetActive(!isRead);
        txtTitle.Colour = isRead ? Colour.Parse("#C0BCBE") : Colour.White;
    }

    /// <summary>Counts down. <see cref="MailLogic"/> takes away what has expired.</summary>
    protected override void Refresh()
    {
        // Stops at 0, so a letter that has expired but is still listed shows no negative time.
        var left = mail == null ? 0 : Math.Max(0, MailLogic.SecondsLeft(mail));
        txtCountdown.Node.SetActive(left < LongTime);
        // The cap keeps the value within int for the cast, and whatever it cuts off is hidden
        // anyway: 863999 seconds still show, 864000 (ten days) don't.
        txtCountdown.Value = GameUtils.Localization("TID_CODE_INBOX_COUNTDOWN", FormatTime((int)Math.Min(left, LongTime)));
    }

    private void Open(LocalMail opened)
    {
        GetEventComp().Send(GameEvents.ShowInboxDetial.Create(opened));
        // Add answers false for a letter noted earlier, so opening it again shows the details but
        // leaves look, order and badge alone.
        if (!ReadLetters.Add(opened))
            return;

        SetReadVisible(true);
        GetEventComp().Send<GameEvents.SortMailList>();
        GetEventComp().Send<GameEvents.RefreshInboxItem>();
    }
}
