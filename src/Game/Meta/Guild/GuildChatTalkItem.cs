/*
 * Draws one chat entry, either as talk or as a request for energy with its progress and a help
 * button. Show picks the form and fills in what stays fixed, then asks for a redraw, and Refresh
 * works out the age of the line from the server's time. Helping is not done here: the button sends
 * an event that carries the help id.
 */
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Guild.Logic;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Guild;

/// <summary>
/// What a member says, or that he asks for energy: layouts <c>guild/chat_self</c> and <c>guild/chat_other</c>.
/// </summary>
public sealed class GuildChatTalkItem : PartBase
{
    private const int Day = 86400;
    private const int Hour = 3600;
    private const int Minute = 60;

    /// <summary>Where a line of the chat breaks.</summary>
    private const float WidestText = 600;

    /// <summary>
    /// Kept so that Refresh can work out the age again later; null until the first Show.
    /// </summary>
    private GuildChatInfo? line;

    /// <summary>The player knows his own name.</summary>
    public Text? txtSenderName;
    public required Text txtContent;
    public required Text txtTime;

    /// <summary>Marks the leader of the guild.</summary>
    public required Node capMark;
    public required Node objTalk;
    public required Node objReq;
    public required Image portrait;
    public required Slider sldProgress;
    public required Text txtProgress;
    public required Text txtBtnTitle;
    public required Button btnHelp;

    /// <summary>In its place once the player has helped.</summary>
    public Button? btnSent;

    protected override float RefreshInterval => Minute;

    public void Show(GuildChatInfo said, bool isCap)
    {
        // Stored before the redraw, because Refresh reads the message from here and not from the
        // argument.
        line = said;
        var isRequest = said.Type is GuildChatType.REQ_SELF or GuildChatType.REQ_OTHERS;
        objReq.SetActive(isRequest);
        objTalk.SetActive(!isRequest);
        capMark.SetActive(isCap);
        // The layout may come without a name field.
        if (txtSenderName != null)
            txtSenderName.Value = said.NickName;
        Res.LoadPortrait(portrait, said.Avatar);
        if (isRequest)
            ShowRequest(said);
        else
            txtContent.ShowWithin(WidestText, said.Content);
        Redraw();
    }

    protected override void Refresh()
    {
        if (line == null)
            return;

        var age = TimeUtils.ServerTimestamp - line.CreateTime;
        // The largest unit is tried first, and division drops the rest: 7300 seconds are 2 hours.
        // The bounds are exclusive, so exactly 86400 still reads as 24 hours. Up to a minute, the
        // text has no number.
        txtTime.Value = age switch
        {
            > Day => GameUtils.Localization("TID_CODE_MESSAGE_SEND_DAYS", age / Day),
            > Hour => GameUtils.Localization("TID_CODE_MESSAGE_SEND_HOURS", age / Hour),
            > Minute => GameUtils.Localization("TID_CODE_MESSAGE_SEND_MINUTES", age / Minute),
            _ => GameUtils.Localization("TID_CODE_MESSAGE_SEND_SECONDS"),
        };
    }

    private void ShowRequest(GuildChatInfo request)
    {
        var (help, unit) = (request.GetHelpInfo(out _), KTableUtil.GameConfig.GuildHelpUnitEnergy);
        var isOwn = request.Type == GuildChatType.REQ_SELF;
        // Progress counts helps, while the text shows energy. With a unit of 5 and 2 of 4 helps,
        // it reads 10/20 and the slider stands at 0.5.
        txtProgress.Value = $"{help.currentProgress * unit}/{help.maxProgress * unit}";
        // A request with a maximum of 0 would divide by zero, so its slider stays at 0. The cast
        // keeps the fraction, which whole numbers would lose.
        sldProgress.Value = help.maxProgress == 0 ? 0 : (float)help.currentProgress / help.maxProgress;
        KLocalizeLabel.SetText(txtBtnTitle, isOwn ? "TID_GUILD_SELF_CHECK_BTN" : "TID_GUILD_OTHER_HELP_BTN");
        btnHelp.Node.SetActive(!help.isHelped);
        GameUtils.SetListener(btnHelp, () =>
        {
            // On his own request the player looks at the result; on another's he sends help.
            if (isOwn)
                GetEventComp().Send(new GameEvents.ShowHelpResultDialog());
            else
                GetEventComp().Send(new GameEvents.SendGuildHelp(help.helpId));
        });
        // Without this button in the layout, the help button just disappears once help was given.
        if (btnSent == null)
            return;

        // Shown exactly when the help button is not, as both follow isHelped.
        btnSent.Node.SetActive(help.isHelped);
        GameUtils.SetListener(btnSent, () => GameUtils.Prompt("TID_TIPS_GUILD_HELP_ALREADY"));
    }
}
