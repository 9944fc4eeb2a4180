/*
 * Lets the player found a guild or edit his own, depending on whether a guild was passed in. The
 * badge and the join policy are kept in fields until they are sent, while name and description
 * stay in their text fields. Typing runs the local checks, and leaving the name field also asks
 * the server whether the name is taken. The button leads to CreateGuild or UpdateGuild, which
 * check again with prompts before they send. On success the dialog closes first and then calls
 * done, with the new guild or with null after an edit.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Guild.Logic;
using Varrowmede.Meta.Shop;
using Varrowmede.Platform;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Ui;
using Varrowmede.Ui.Settings;
using Varrowmede.Util;

namespace Varrowmede.Meta.Guild;

/// <summary>Founds a guild, or changes what the player's own guild says of itself.</summary>
/// <param name="guild">The guild to change; null to found one.</param>
/// <param name="done">Hears of success when the dialog has closed, with the guild if it is new.</param>
public sealed class GuildInfoDialog(GuildInfoSimple? guild, Action<GuildInfoSimple?> done) : GuildDialogBase<GuildInfoView>
{
    /// <summary>
    /// SetJoinType counts with this, which needs the enum's values to run from 1 up to this number
    /// without a gap.
    /// </summary>
    private static readonly int JoinTypes = Enum.GetValues<GuildJoinType>().Length;

    /// <summary>
    /// The choices on screen, drawn by Refresh; the guild passed in is not changed by them.
    /// </summary>
    private int badgeId;
    private GuildJoinType joinType;

    public override ResBar ResBarMask => isCreate ? ResBar.ResBarGem : ResBar.ResNone;

    private static KTableGameConfig.Entry Config => KTableUtil.GameConfig;

    private bool isCreate => guild == null;

    /// <summary>Enter ends the name or the text that is being written.</summary>
    public override void OnConfirmKey() { }

    protected override void OnCreate()
    {
        base.OnCreate();
        var badges = KTableManager.GetHeadPortrait().GetEntryByType(KTableHeadPortrait.GUILD);
        // A new guild starts with a random badge of the guild type. The table must hold at least
        // one, or the index fails.
        badgeId = guild?.BadgeId ?? badges[GameUtils.Rng.Next(badges.Count)].Id;
        joinType = (GuildJoinType?)guild?.AllowJoin ?? GuildJoinType.AUTO;
        SetupUIEnabled();
        KLocalizeLabel.SetText(view.txtTitle, isCreate ? "TID_UI_GUILD_NEW" : "TID_UI_GUILD_BASIC_TITLE");
        view.guildName.Value = guild?.Name ?? "";
        view.gemNum.Value = $"{Config.GuildCreateCost}";
        view.iptDesc.Value = guild?.Desp ?? "";
        // The name is not checked at the start, so an empty field shows the hint and not a
        // warning.
        view.guildNameWarning.Node.SetActive(false);
        // Fills the counter for the text set above, because the Changed handler is attached only
        // further down.
        CheckDesc(isTips: false);

        view.iptGuildName.Changed.Add(_ => CheckGuildName(isTips: false));
        view.iptGuildName.Ended.Add(CheckGuildNameRepeat);
        view.iptDesc.Changed.Add(_ => CheckDesc(isTips: false));
        OnClick(view.reviseButton, () => new GuildPortraitDialog(badgeId, SetBadge).Open());
        OnClick(view.preButton, () => SetJoinType(-1));
        OnClick(view.nextButton, () => SetJoinType(1));
        OnClick(view.createButton, isCreate ? CreateGuild : () => UpdateGuild(guild!));
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        // Tab moves between name and description, and to the name when neither has the focus. An
        // existing guild has no name field to move to.
        if (isCreate && KUIManager.Instance.GetTop() == this && Host.Input.WentDown(Key.Tab))
            (view.iptGuildName.HasFocus ? view.iptDesc : view.iptGuildName).Focus();
    }

    protected override void Refresh()
    {
        // The guild made here serves only to turn the badge id into an image address.
        view.portrait.Address = new GuildInfoSimple { BadgeId = badgeId }.GetBadge();
        view.joinType.Value = GuildInfoSimple.GetJoinType(joinType);
    }

    private void SetupUIEnabled()
    {
        view.nodeCreate.SetActive(isCreate);
        view.iptGuildName.Node.SetActive(isCreate);
        view.guildNameHint.SetActive(isCreate);
        view.nodeUpdate.SetActive(!isCreate);
        view.guildName.Node.SetActive(!isCreate);
    }

    private void SetBadge(int id)
    {
        badgeId = id;
        Redraw();
    }

    /// <param name="step">1 for the next policy, -1 for the one before; behind the last comes the first.</param>
    private void SetJoinType(int step)
    {
        // Shifts the value to count from 0, steps, wraps and shifts back. With three policies, 3
        // and step 1 give (3 - 1 + 1 + 3) % 3 + 1 = 1, and 1 and step -1 give (1 - 1 - 1 + 3) % 3
        // + 1 = 3. Adding JoinTypes keeps the remainder from going negative.
        joinType = (GuildJoinType)(((int)joinType - 1 + step + JoinTypes) % JoinTypes + 1);
        Redraw();
    }

    /// <summary>Says below the field what is wrong with the name, and above all if the player insists on it.</summary>
    private bool CheckGuildName(bool isTips)
    {
        var name = view.iptGuildName.Value;
        // The first mistake found wins, so the player reads one at a time. Both length limits are
        // themselves allowed.
        var mistake = name.Length < Config.GuildNameMinimum ? "TID_TIPS_GUILD_NAME_LIMIT1"
            : name.Length > Config.GuildNameMaxmum ? "TID_TIPS_GUILD_NAME_LIMIT2"
            : MainNamedDialog.IsContainIllegalChar(name) ? "TID_TIPS_GUILD_NAME_ILEGAL"
            : !Wording.IsClean(name) ? "TID_TIPS_INPUT_BAD_WORDS"
            : null;
        if (isTips && mistake != null)
            GameUtils.Prompt(mistake);
        // Null takes the warning away, including the one about a taken name, so that one lasts
        // only until the next local check.
        Warn(mistake);
        return mistake == null;
    }

    private void Warn(string? mistake)
    {
        // Warning and hint take turns: exactly one of them shows.
        view.guildNameWarning.Node.SetActive(mistake != null);
        view.guildNameHint.SetActive(mistake == null);
        KLocalizeLabel.SetText(view.guildNameWarning, mistake ?? "");
    }

    private bool CheckDesc(bool isTips)
    {
        // Updates the counter even when the text is fine. With a limit of 100, for example, 100
        // characters pass and 101 turn the number red and count as a mistake.
        var (length, most) = (view.iptDesc.Value.Length, Config.GuildDescMaxmum);
        KLocalizeLabel.SetText(
            view.descLimitation, "TID_CODE_GUILD_DESC_NUM",
            length <= most ? length : GameUtils.Localization("TID_CODE_RED_TEXT", length), most);
        var mistake = length > most ? "TID_TIPS_GUILD_DESC_LIMIT"
            : !Wording.IsClean(view.iptDesc.Value) ? "TID_TIPS_INPUT_BAD_WORDS"
            : null;
        view.descWarning.Node.SetActive(mistake != null);
        KLocalizeLabel.SetText(view.descWarning, mistake ?? "");
        if (isTips && mistake != null)
            GameUtils.Prompt(mistake);
        return mistake == null;
    }

    /// <summary>Asks beside everything else whether somebody has the name already.</summary>
    private void CheckGuildNameRepeat(string name)
    {
        if (name == "")
            return;

        GuildRequest.Send<CheckGuildNameRepeatReply>(new CheckGuildNameRepeatRequest { Name = name }, this, reply =>
        {
            // The answer may come after the player has typed on, so the warning appears only if
            // the field still holds the name that was asked about. Any other reply repeats the
            // local check, and no reply leaves the warning as it is.
            if (reply is { ErrCode: ErrorCode.GuildNameExist } && view.iptGuildName.Value == name)
                Warn("TID_TIPS_GUILD_NAME_REPEAT");
            else if (reply != null)
                CheckGuildName(isTips: false);
        });
    }

    private void CreateGuild()
    {
        // The description is not checked while the name is wrong, so only one prompt appears.
        if (!CheckGuildName(isTips: true) || !CheckDesc(isTips: true))
            return;

        // Spares the server a request that the player cannot pay for; this dialog stays open with
        // its input below the shop.
        if (Player.GetGem() < Config.GuildCreateCost)
        {
            MainShopGemDialog.Show("", Tracking.IapSlot.UNKNOW, GemShopStyle.None);
            return;
        }

        var request = new CreateGuildRequest
        {
            BadgeId = badgeId,
            Name = view.iptGuildName.Value,
            Desp = view.iptDesc.Value,
            AllowJoin = (int)joinType,
            UserInfo = Self(GuildInfoSimple.GUILD_ROLE_LEADER),
        };
        // whoever closes the dialog before the answer has a guild all the same, and pays for it
        IsLoading = true;
        // Ask would tie the reply to this dialog, so the request goes out with null as its owner
        // and IsLoading is set by hand. OnRefused resets it; after success the dialog closes with
        // it still set.
        GuildRequest.Send<CreateGuildReply>(request, null, reply =>
        {
            if (reply is { ErrCode: ErrorCode.Ok, GuildInfo: not null })
                OnCreated(GuildInfoSimple.From(reply.GuildInfo));
            else if (IsAlive && !IsClosing)
                OnRefused(reply?.ErrCode);
        });
    }

    private void OnRefused(ErrorCode? code)
    {
        IsLoading = false;
        switch (code)
        {
            // Nothing can be founded any more, so the dialog closes without calling done. The
            // guild dialog asks for the player's state when it is on top again.
            case ErrorCode.HasJoinGuild:
                CloseDialog();
                break;
            case ErrorCode.GuildNameExist:
                GameUtils.Prompt("TID_TIPS_GUILD_NAME_REPEAT");
                break;
            // Also takes a null code, when no reply came, which RefusalOf turns into the server
            // error.
            default:
                GameUtils.Prompt(RefusalOf(code));
                break;
        }
    }

    /// <summary>What is merely not allowed is no trouble of the server.</summary>
    private static string RefusalOf(ErrorCode? code) =>
        code is ErrorCode.SensitiveName or ErrorCode.SensitiveWord ? "TID_TIPS_INPUT_BAD_WORDS" : "TID_TIPS_GUILD_SEVER_ERROR";

    /// <summary>
    /// May run when the dialog has long been closed, so the records are written here and not left
    /// to done, whose caller must check for itself whether it is still alive.
    /// </summary>
    private void OnCreated(GuildInfoSimple founded)
    {
        Player.Guild.CreateGuild();
        // The role saved must be leader: GuildDialog compares it with the next reply and would
        // announce a transfer of leadership if it said member. The join time falls back to 0 when
        // the reply names no leader.
        Logic.SaveGuildInfoBrief(
            isCheckGuild: false, founded.GuildId, founded.Name, GuildInfoSimple.GUILD_ROLE_LEADER, founded.GetLeader()?.JoinTime ?? 0);
        CloseDialog();
        done(founded);
    }

    /// <summary>
    /// Neither checks nor sends the name. The object passed in keeps its old values even after
    /// success, so whoever hears done has to fetch the guild again to see the new ones.
    /// </summary>
    private void UpdateGuild(GuildInfoSimple changed)
    {
        if (!CheckDesc(isTips: true))
            return;

        var request = new UpdateGuildRequest
        {
            GuildId = changed.GuildId,
            BadgeId = badgeId,
            Desp = view.iptDesc.Value,
            AllowJoin = (int)joinType,
        };
        Ask<UpdateGuildReply>(request, reply =>
        {
            // On a refusal or a missing reply the dialog stays open with its input, and since Ask
            // has ended the loading by then, the player can try again.
            if (reply is not { ErrCode: ErrorCode.Ok })
            {
                GameUtils.Prompt(RefusalOf(reply?.ErrCode));
                return;
            }

            CloseDialog();
            done(null);
        });
    }
}

[Layout("Main_Guild_Info_Dialog")]
public sealed class GuildInfoView : MainLoadingView
{
    public required Text txtTitle;
    public required Button btnClose;

    /// <summary>For a new guild. One that stands has its name for good.</summary>
    public required TextField iptGuildName;
    public required Text guildName;

    /// <summary>What a name consists of, until it is wrong.</summary>
    public required Node guildNameHint;
    public required Text guildNameWarning;
    public required Image portrait;
    public required Button reviseButton;
    public required Text joinType;
    public required Button preButton;
    public required Button nextButton;
    public required TextField iptDesc;
    public required Text descWarning;
    public required Text descLimitation;
    public required Button createButton;

    /// <summary>What the button says: the price of a new guild, or that it saves.</summary>
    public required Node nodeCreate, nodeUpdate;
    public required Text gemNum;
}
