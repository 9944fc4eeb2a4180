using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Guild.Logic;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Guild;

/// <summary>
/// Whoever is too tired for a run asks his guild here, and later finds here what they sent: layout <c>guild/help_button</c>.
/// </summary>
public sealed class GuildHelpBtnInPrepare : PartBase
{
    public required Button btn;

    /// <summary>Ask for help; look who has helped; collect it.</summary>
    public required Node reqImg, checkImg, canCollectImg;

    /// <summary>Membership and the day change beside the record.</summary>
    protected override float RefreshInterval => 1;

    private static GuildLogic? Logic => KGameRuntime.Instance.GetLogic<GuildLogic>();

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(btn, Press);
        GetEventComp().Listen<GameEvents.OnCollectableGuildHelpCountChanged>(Redraw);
    }

    protected override void Refresh()
    {
        var guild = UserData.Current.Guild;
        var hasGuild = Logic is { HasGuild: true };
        var asks = hasGuild && guild.NotSendGuildHelpReqToday()
            && UserData.Current.GetEnergy() < KTableUtil.GameConfig.EnterEnergy;
        var looks = hasGuild && guild.SentGuildHelpReqTodayButNotFull();
        btn.Node.SetActive(asks || looks);
        reqImg.SetActive(asks);
        canCollectImg.SetActive(looks && Logic!.SomeHelpMayCollectable);
        checkImg.SetActive(looks && !Logic!.SomeHelpMayCollectable);
    }

    private void Press()
    {
        if (!reqImg.ActiveSelf)
        {
            GetEventComp().Send(new GameEvents.ShowHelpResultDialog());
            return;
        }

        GetEventComp().Send(new GameEvents.SendGuildHelpReq());
        new GuildDialog(GuildDialog.Tab.Chat).Open();
    }
}
