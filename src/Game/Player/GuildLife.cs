using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Tools;
using Varrowmede.Util;

namespace Varrowmede.Player;

/// <summary>Whether the player may ask his guild for help now.</summary>
public enum CanSendReq
{
    OK,

    /// <summary>He asked not long ago.</summary>
    IN_CD,

    /// <summary>Today he asked another guild.</summary>
    CHANGE_GUILD,

    /// <summary>He has got all the help of today.</summary>
    FULL,

    /// <summary>The server has not told yet.</summary>
    NOT_INIT,
}

/// <summary>
/// The player's own side of life in a guild: what founding one costs, the help that he asks for and gives, and what he did in
/// its cellars. Who is in which guild only the server knows.
/// </summary>
public sealed partial class GuildLife(UserData player) : UserData.Topic(player)
{
    public long LastHelpReqTs => Help.GuildHelpReqTs;

    private static KTableGameConfig.Entry Config => KTableUtil.GameConfig;

    private GuildHelp Help => Record.GuildHelpInfos;

    /// <summary>Pays for a guild that the server has founded.</summary>
    public CostOperation CreateGuild()
    {
        var result = CanCreateGuild();
        if (result.Is(CostOperation.Result.OK))
            Player.CostItem(Currency.GEM, Config.GuildCreateCost, "Create guild.", NewGroup);
        return result;
    }

    public CostOperation CanCreateGuild() => Player.CheckCost(Currency.GEM, Config.GuildCreateCost);

    public bool NotSendGuildHelpReqToday() => !Player.NotReset(Help.GuildHelpReqTs);

    public bool SentGuildHelpReqTodayButNotFull() =>
        !NotSendGuildHelpReqToday() && Help.GuildHelperInfos.Count < Config.GuildHelpUnitNum;

    /// <param name="cdPassed">Seconds since the request of today.</param>
    public CanSendReq CanSendGuildHelp(string guildId, out long cdPassed)
    {
        cdPassed = 0;
        if (NotSendGuildHelpReqToday())
            return CanSendReq.OK;
        if (guildId != Help.GuildHelpGuildId)
            return CanSendReq.CHANGE_GUILD;
        if (Help.GuildHelpFull)
            return CanSendReq.FULL;

        cdPassed = UserData.ServerTs - Help.GuildHelpReqTs;
        return cdPassed < Config.GuildHelpCd ? CanSendReq.IN_CD : CanSendReq.OK;
    }

    /// <summary>Once a day a new request; after that the same one again.</summary>
    public CreateSupportRequest GenGuildHelpReq(string guildId) => NotSendGuildHelpReqToday()
        ? new CreateSupportRequest { GuildId = guildId, IsForceCreate = true }
        : new CreateSupportRequest { GuildId = guildId, SupportId = Help.GuildHelpSupportId };

    public void OnSendGuildHelpReq(GuildSupportStatus status)
    {
        // a full request of another day must not close the new one
        if (NotSendGuildHelpReqToday())
            Help.GuildHelpFull = false;
        Help.GuildHelpReqTs = UserData.ServerTs;
        Help.GuildHelpGuildId = status.GuildId;
        Help.GuildHelpSupportId = status.SupportId;
        MarkDirty();
    }

    public void OnGuildHelpFull(string guildId)
    {
        if (guildId != Help.GuildHelpGuildId || NotSendGuildHelpReqToday() || Help.GuildHelpFull)
            return;

        Help.GuildHelpFull = true;
        MarkDirty();
    }

    public bool IsSupportMe(long supportId) => !NotSendGuildHelpReqToday() && supportId == Help.GuildHelpSupportId;

    /// <summary>Whose help of today the player has claimed, the latest first. Older ones are forgotten.</summary>
    public List<GuildMemberInfoSimpleClient> GetGuildHelpInfos()
    {
        var helpers = Help.GuildHelperInfos;
        for (var i = helpers.Count - 1; i >= 0; i--)
        {
            if (!Player.NotReset(helpers[i].CreateTime))
                helpers.RemoveAt(i);
        }

        return [.. helpers.Reverse()];
    }

    /// <summary>
    /// Say it in the tick in which the energy of awards comes: the server keeps them until a saved record names them, so that
    /// nothing is lost or given twice, whenever the program ends.
    /// </summary>
    public void NoteClaimedAwards(IEnumerable<string> ids)
    {
        Help.ClaimedAwards.AddRange(ids);
        MarkDirty();
    }

    /// <summary>The awards that are still to be had.</summary>
    public IEnumerable<SupportAwardInfo> Unclaimed(IReadOnlyCollection<SupportAwardInfo> awards) =>
        UserData.Unclaimed(awards, award => award.AwardId, Help.ClaimedAwards);

    /// <summary>Claims the help of members: energy for each.</summary>
    /// <param name="loots">Gets what it is.</param>
    public void GetGuildHelp(IReadOnlyCollection<GuildMemberInfoSimpleClient> members, List<GameItem> loots)
    {
        Help.GuildHelperInfos.AddRange(members);
        loots.AddRange(members.Select(_ => Portion()));
        Player.AddItems(loots, "GetGuildHelp");
        MarkDirty();
    }

    /// <summary>Sends the energy of so many helpers as a mail.</summary>
    public void GetGuildHelp(int count) =>
        Player.CreateItemMail(Enumerable.Range(0, count).Select(_ => Portion()), SendMailType.GUILD_HELP);

    /// <summary>Whether helping is still worth coins today.</summary>
    public bool CanGetGuildHelpRwd() =>
        !Player.NotReset(Help.GuildHelpRwdTs) || Help.GuildHelpRwdCount < Config.GuildHelpMaxTimes;

    /// <summary>Thanks the player for his help, if he has asked <see cref="CanGetGuildHelpRwd"/>.</summary>
    /// <param name="loots">Gets the coins.</param>
    public void GetGuildHelpRwd(List<GameItem> loots)
    {
        if (!Player.NotReset(Help.GuildHelpRwdTs))
            Help.GuildHelpRwdCount = 0;
        Help.GuildHelpRwdTs = UserData.ServerTs;
        Help.GuildHelpRwdCount++;
        MarkDirty();

        var spread = Config.GuildHelpCoinRange;
        var amount = (int)MathF.Floor(Player.CalcCurrencyOutputPerHour(Currency.COIN) * Config.GuildHelpCoinBase)
            + (spread > 0 ? GameUtils.Rng.Next(-spread, spread) : 0);
        if (amount <= 0)
            return;

        Player.AddItem(Currency.COIN, amount, "GetGuildHelpRwd", NewGroup);
        loots.Add(new GameItem(Currency.COIN, amount));
    }

    /// <summary>Opens a request again that counts as full.</summary>
    [DebugToolFunc("guild/help open again")]
    public void Fix() => Help.GuildHelpFull = false;

    [DebugToolFunc("guild/help record")]
    public void DumpGuildHelpInfo() => Host.Current.Log.Info("guild", KProto.FormatEnumAsInt(Help));

    private static GameItem Portion() => new(Currency.ENERGY, Config.GuildHelpUnitEnergy);
}
