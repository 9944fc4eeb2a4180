/*
 * Shows the guild hall as a picture, a lock and a bubble. Events put news into tips, a change of
 * it asks for a redraw, and Refresh turns it into an icon. tips lives only in this object; a tap
 * on activity or help news also writes its time to local storage.
 */
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Guild;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town;

/// <summary>
/// The guild hall. No record knows it: it is a ruin as long as the guilds are shut, and then the way to them. What is new
/// there hangs over its roof until somebody looks.
/// </summary>
public sealed class BuildingGuild : PartBase
{
    /// <summary>What is new, the most urgent first.</summary>
    private enum Tips
    {
        /// <summary>
        /// The order carries meaning: the smaller number wins in the Math.Min below, so None must
        /// stay last.
        /// </summary>
        Activity,
        Help,
        System,
        None,
    }

    private Tips tips = Tips.None;

    public required Image picture;
    public required Node lockMark;
    public required CollectableBubble bubble;

    private static bool IsAvailable => ProjectConfig.IsOpen(OpenParts.Guild);

    public bool Inside(Vector2 point) => picture.Rect.Contains(point) || bubble.Inside(point);

    public void OnClicked()
    {
        if (!IsAvailable)
        {
            GameUtils.Prompt("TID_TIPS_BUILDING_UNLOCK");
            return;
        }

        // Must come before the dialog opens: a GuildDialog being pushed sets tips to None, and
        // then neither key would be written.
        if (tips is Tips.Activity or Tips.Help)
            KLocalStorage.SetLong(
                tips == Tips.Activity ? LSKey.GUILD_BUBBLE_CLICKED_TIME_HAS_ACTIVITY : LSKey.GUILD_BUBBLE_CLICKED_TIME_HELP_REQUEST,
                TimeUtils.ServerTimestamp);
        new GuildDialog(GuildDialog.Tab.Chat).Open();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        var events = GetEventComp();
        // With Help (1) showing, System (2) gives 1 and changes nothing, while Activity (0) takes
        // over.
        events.Listen<GameEvents.ShowGuildBubble>(news => Show((Tips)Math.Min((int)tips, (int)TipsOf(news.Why))));
        events.Listen<GameEvents.OnReceiveFreshHelpReqOutOfGuildDialog>(() => Show(Tips.Help));
        // Other dialogs hand tips back as it is, which Show ignores.
        events.Listen<KUIEvents.DialogWillPush>(sent => Show(sent.dialog is GuildDialog ? Tips.None : tips));
    }

    protected override void Refresh()
    {
        picture.Address = IsAvailable ? "ui/town/guild" : "ui/town/guild-shut";
        lockMark.SetActive(!IsAvailable);
        // News that comes while the guilds are shut stays in tips but gets no bubble.
        bubble.Show(!IsAvailable || tips == Tips.None ? null : new BuildingBubble(tips switch
        {
            Tips.Activity => "ui/icon-tab-battle",
            Tips.Help => "ui/icon-heart",
            _ => "ui/icon-chat",
        }));
    }

    private static Tips TipsOf(GameEvents.ShowGuildBubble.Reason reason) => reason switch
    {
        GameEvents.ShowGuildBubble.Reason.HAS_ACTIVITY => Tips.Activity,
        GameEvents.ShowGuildBubble.Reason.HELP_REQUEST => Tips.Help,
        _ => Tips.System,
    };

    private void Show(Tips news)
    {
        if (news == tips)
            return;

        tips = news;
        Redraw();
    }
}
