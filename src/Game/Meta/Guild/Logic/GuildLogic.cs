using System.Globalization;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Guild.Logic;

/// <summary>
/// The player's guild as this game knows it: which one it is, who its members are, what they say and what help they ask for.
/// The guild's screens read from here and ask here.
/// </summary>
public sealed partial class GuildLogic : KLogicBase
{
    /// <summary>Seconds that the server has when no dialog waits.</summary>
    private const int Timeout = 5;

    /// <summary>The row of <c>event</c> that is the guild's cellars.</summary>
    public const int ActivityEvent = 1;

    private readonly Dictionary<string, GuildMemberInfoSimple> memberCache = [];

    /// <summary>How often somebody has looked after the player's guild: of several answers the last one counts.</summary>
    private int checks;

    /// <summary>What goes on in the cellars, and what the members did there: as the guild dialog last found it.</summary>
    public GuildActivityInfo? currentActivity { get; set; }

    public GuildFile? guildFile { get; set; }

    public bool HasGuild => chat.Wanted != "";

    /// <summary>The player's guild, as the server last said; empty without one.</summary>
    public string GuildId => chat.Wanted;

    /// <summary>Who leads it.</summary>
    public string CurrentGuildCap { get; set; } = "";

    private static UserData Player => UserData.Current;

    private string Avatar => Player.UserPortrait.ToString(CultureInfo.InvariantCulture);

    /// <summary>Name and portrait of somebody who is or was in the guild; null when nobody has told them.</summary>
    public GuildMemberInfoSimple? GetGuildMemberInfo(string userId) => memberCache.GetValueOrDefault(userId);

    public void UpdateMemberCache(GuildInfoSimple guild)
    {
        CurrentGuildCap = guild.GetLeader()?.UserId ?? CurrentGuildCap;
        foreach (var member in guild.MemberInfo)
            Remember(member.UserId, member.NickName, member.Avatar);
    }

    /// <summary>Keeps on this device which guild the player is in.</summary>
    /// <param name="isCheckGuild">The player does not look: what he last saw stays as it was.</param>
    public void SaveGuildInfoBrief(bool isCheckGuild, string guildId, string name, string role, long joinTime)
    {
        var brief = KProto.FormatEnumAsInt(new GuildInfoBrief { GuildId = guildId, Name = name, Role = role, JoinTime = joinTime });
        if (!isCheckGuild)
            KLocalStorage.SetString(LSKey.GUILD_LAST_INFO_BRIEF, brief);
        KLocalStorage.SetString(LSKey.GUILD_CURRENT_INFO_BRIEF, brief);
    }

    /// <summary>The guild that the player last saw himself in; null when there is none.</summary>
    public GuildInfoBrief? LoadLastBrief()
    {
        var stored = KLocalStorage.GetString(LSKey.GUILD_LAST_INFO_BRIEF);
        try
        {
            return stored == "" ? null : KProto.Parse<GuildInfoBrief>(stored);
        }
        catch (Exception error)
        {
            Host.Log.Warn("guild", $"the stored guild can't be read: {error.Message}");
            return null;
        }
    }

    /// <summary>Asks which guild the player is in, and turns the chat to it.</summary>
    public void CheckGuildState(Action<bool, CheckGuildReply?> callback, KGameDialogBase? owner) =>
        GuildRequest.RequestWithDialog<CheckGuildReply>(new CheckGuildRequest(), owner, (isSuccess, reply) =>
        {
            if (reply != null)
            {
                TurnChatTo(reply.GuildId);
                SendReports();
            }

            callback(isSuccess, reply);
        }, Timeout);

    /// <summary>Leaves the guild, or sends a member away.</summary>
    public void LeaveGuild(Action<bool, LeaveGuildReply?> callback, string memberId, KGameDialogBase? owner)
    {
        var request = new LeaveGuildRequest { GuildId = GuildId, MemberId = memberId };
        GuildRequest.RequestWithDialog<LeaveGuildReply>(request, owner, (isSuccess, reply) =>
        {
            if (isSuccess && memberId == Player.UserId)
                TurnChatTo("");
            callback(isSuccess, reply);
            if (isSuccess)
                GetEventComp().Send(new GameEvents.LeaveGuild());
        }, Timeout);
    }

    public void GetGuildActivity(Action<bool, GetGuildActivityInfoReply?> callback, KGameDialogBase? owner) =>
        GuildRequest.RequestWithDialog(new GetGuildActivityInfoRequest(), owner, callback, Timeout);

    /// <summary>The cellars among a guild's activities, or null.</summary>
    public static GuildActivityInfo? FindCellars(GetGuildActivityInfoReply? activities)
    {
        var mode = KTableManager.GetEventByID(ActivityEvent)?.Type.ToString();
        return activities?.Info.FirstOrDefault(activity => activity.Type == mode);
    }

    /// <summary>Whether an activity goes on now.</summary>
    public bool IsActivityValid(GuildActivityInfo? activity) =>
        activity != null && activity.StartTime < TimeUtils.ServerTimestamp && TimeUtils.ServerTimestamp < activity.StopTime;

    /// <summary>What the members did in one season of an activity.</summary>
    public void GetGuildFile(
        string guildId, int activityId, string activityPeriod, Action<bool, GetGuildFileReply?>? callback, KGameDialogBase? owner) =>
        GuildRequest.RequestWithDialog(
            new GetGuildFileRequest { GuildId = guildId, GuildFileId = $"{activityId}_{activityPeriod}_" }, owner,
            callback ?? ((_, _) => { }), Timeout);

    public override void OnGameStart()
    {
        base.OnGameStart();
        UpdateSelfMemberInfo();
        StartRoutine(KeepChat());
    }

    protected override void registerEvents()
    {
        var events = GetEventComp();
        events.Listen<GameEvents.LoginFinished>(() =>
        {
            // it may be another account, and the home screen asks for its guild
            isAskingForHelp = false;
            TurnChatTo("");
            UploadSelfGuildInfo();

            // the others see how strong he is and when he was last here, as his saved record tells
            Player.MarkDirty();
        });
        events.Listen<GameEvents.ShowMenuFinish>(CheckGuild);
        events.Listen<GameEvents.UpdateUserInfo>(() =>
        {
            UploadSelfGuildInfo();
            chat.Reconnect();
        });
        events.Listen<GameEvents.CheckGuild>(CheckGuild);
        events.Listen<GameEvents.SendGuildChatMsg>(wish =>
        {
            if (!chat.Say(wish.Msg))
                TakeBack(wish.Msg, "TID_TIPS_GUILD_SEVER_ERROR");
        });
        events.Listen<GameEvents.SendGuildHelpReq>(SendHelpReq);
        events.Listen<GameEvents.SendGuildHelp>(wish => SendHelp(wish.HelpId));
        events.Listen<GameEvents.LoadHelpResult>(() => LoadHelpResult());
        events.Listen<GameEvents.CollectHelp>(wish => CollectHelp(wish));
        events.Listen<GameEvents.GuildRequestEvent>(OnGuildRequestEvent);
    }

    protected override void OnDestroy()
    {
        chat.Dispose();
        base.OnDestroy();
    }

    private void Remember(string userId, string nickName, string avatar) =>
        memberCache[userId] = new GuildMemberInfoSimple { UserId = userId, NickName = nickName, Avatar = avatar };

    private void UpdateSelfMemberInfo() => Remember(Player.UserId, Player.UserNameOrUserId, Avatar);

    /// <summary>Lets the others know what the player is called now. He may have no guild yet.</summary>
    private void UploadSelfGuildInfo()
    {
        UpdateSelfMemberInfo();
        GuildRequest.Send<UpdateMemberInfoReply>(
            new UpdateMemberInfoRequest { NickName = Player.UserNameOrUserId, Avatar = Avatar }, null, _ => { }, Timeout);
    }

    private void CheckGuild()
    {
        var number = ++checks;
        CheckGuildState((_, reply) =>
        {
            if (reply != null && number == checks)
                TellNews(reply);
        }, null);
    }

    private void TellNews(CheckGuildReply reply)
    {
        if (reply.GuildId == "")
        {
            SaveGuildInfoBrief(isCheckGuild: true, "", "", "", 0);
            return;
        }

        var data = reply.Data?.Fields;
        var role = data?.GetValueOrDefault("role")?.StringValue ?? "";
        var joinTime = (long)(data?.GetValueOrDefault("joinTime")?.NumberValue ?? 0);
        SaveGuildInfoBrief(isCheckGuild: true, reply.GuildId, data?.GetValueOrDefault("guildName")?.StringValue ?? "", role, 0);
        if (FindNews(LoadLastBrief(), reply.GuildId, role, joinTime) is { } news)
            GetEventComp().Send(new GameEvents.ShowGuildBubble(news));
        var number = checks;
        GetGuildActivity((_, activities) =>
        {
            if (number == checks)
                CheckActivity(reply.GuildId, activities);
        }, null);
    }

    private static GameEvents.ShowGuildBubble.Reason? FindNews(GuildInfoBrief? last, string guildId, string role, long joinTime) =>
        last == null || (last.GuildId != guildId && last.JoinTime < joinTime) ? GameEvents.ShowGuildBubble.Reason.JOIN_GUILD
        : last.GuildId == guildId && last.Role == GuildInfoSimple.GUILD_ROLE_MEMBER && role == GuildInfoSimple.GUILD_ROLE_LEADER
            ? GameEvents.ShowGuildBubble.Reason.NEW_CAP
            : null;

    private void CheckActivity(string guildId, GetGuildActivityInfoReply? activities)
    {
        if (FindCellars(activities) is not { } activity)
            return;

        if (IsActivityValid(activity))
        {
            var clicked = KLocalStorage.GetLong(LSKey.GUILD_BUBBLE_CLICKED_TIME_HAS_ACTIVITY);
            if (!DateUtils.IsSameDay(TimeUtils.ServerTimestamp, clicked))
                GetEventComp().Send(new GameEvents.ShowGuildBubble(GameEvents.ShowGuildBubble.Reason.HAS_ACTIVITY));
            if (!KGlobalValues.InBattle)
                GetEventComp().Send(GameEvents.EventTryRestoreDungeonBattle.Create(guildId, activity));
        }

        Player.Guild.RefreshActivityInfo(guildId, activity.Id, activity.Period);
    }
}
