/*
 * Opens the guild dialog on a click and keeps the red dot. Events switch the dot on, and the push
 * of any GuildDialog switches it off, even one opened from elsewhere. Open also stores the server
 * time, which ShowNews reads to decide whether open cellars are still news.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Guild;

/// <summary>The way to the guild: layout <c>guild/door</c>. A red dot tells that something new waits behind it.</summary>
public sealed class GuildDoor : View
{
    public required Button button;
    public required Node news;

    protected override void OnCreate()
    {
        GameUtils.AddListener(button, Open);
        var events = KGameEventComponent.Create(Node);
        events.Listen<GameEvents.ShowGuildBubble>(sent => ShowNews(sent.Why));
        events.Listen<GameEvents.OnReceiveFreshHelpReqOutOfGuildDialog>(() => news.SetActive(true));
        events.Listen<KUIEvents.DialogWillPush>(push =>
        {
            if (push.dialog is GuildDialog)
                news.SetActive(false);
        });
    }

    /// <summary>That the cellars are open is news once a day.</summary>
    private void ShowNews(GameEvents.ShowGuildBubble.Reason why)
    {
        var wasHereToday = DateUtils.IsSameDay(KLocalStorage.GetLong(LSKey.GUILD_BUBBLE_CLICKED_TIME_HELP_REQUEST), TimeUtils.ServerTimestamp);
        // If the door was pressed this morning, HAS_ACTIVITY leaves the dot alone until the day
        // changes, while any other reason lights it at once.
        if (why != GameEvents.ShowGuildBubble.Reason.HAS_ACTIVITY || !wasHereToday)
            news.SetActive(true);
    }

    private void Open()
    {
        KLocalStorage.SetLong(LSKey.GUILD_BUBBLE_CLICKED_TIME_HELP_REQUEST, TimeUtils.ServerTimestamp);
        new GuildDialog(GuildDialog.Tab.Chat).Open();
    }
}
