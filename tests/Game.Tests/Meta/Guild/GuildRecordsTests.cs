/*
 * Checks what the client makes of guild records: the limits it shows, and the texts and flags it
 * reads from loosely typed Struct fields. The limits are compared with the server's own constants;
 * every other test builds a message by hand and asks its helper methods, so no guild or server
 * request is involved. A fresh game is started for each test and disposed after it.
 */
using Google.Protobuf.WellKnownTypes;
using Varrowmede.Data;
using Varrowmede.Meta.Guild.Logic;
using Varrowmede.Player;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Server.Guilds;

namespace Varrowmede.Game.Tests.Meta.Guild;

public sealed class GuildRecordsTests : IDisposable
{
    private readonly GameFixture game = GameFixture.Start();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Limits_of_the_server_are_those_that_players_see()
    {
        // The limits exist twice, as constants of the server and as a row of the game's tables.
        // Changing one alone fails here.
        var config = KTableUtil.GameConfig;
        Assert.Equal(
            (GuildLimits.Members, GuildLimits.ShortestName, GuildLimits.LongestName, GuildLimits.LongestDescription),
            (config.GuildMemberMaxmum, config.GuildNameMinimum, config.GuildNameMaxmum, config.GuildDescMaxmum));
        Assert.Equal(
            (GuildLimits.LongestLine, GuildLimits.HelpersOfRequest, GuildLimits.HelpPause),
            (config.ChatWordNumLimit, config.GuildHelpUnitNum, config.GuildHelpCd));
    }

    [Fact]
    public void Member_was_last_there_so_long_ago()
    {
        (int Seconds, string Text)[] cases =
        [
            (-30, "Just now"), (59, "Just now"), (60, "This hour"), (3599, "This hour"), (3600, "1 h ago"), (86399, "23 h ago"),
            (86400, "1 d ago"), (2 * 86400, "2 d ago"),
        ];
        // The cases sit on both sides of each step: 59 and 60 seconds, 3599 and 3600, 86399 and
        // 86400. Hours are cut, not rounded, so 86399 seconds give 23. A moment in the future, as
        // with -30, counts as now.
        foreach (var (seconds, text) in cases)
        {
            var synced = new Struct { Fields = { ["ss"] = Value.ForNumber(TimeUtils.ServerTimestamp - seconds) } };
            var member = new GuildMemberInfo { Info = new Struct { Fields = { ["syncData"] = Value.ForStruct(synced) } } };
            // The seconds stand in both tuples only so that a failure names its case.
            Assert.Equal((seconds, text), (seconds, member.GetLastLogin()));
        }

        // Without synced data each getter must fall back to a default instead of failing.
        var unknown = new GuildMemberInfo { Avatar = "abc" };
        Assert.Equal(("Just now", 0, "Post house 1"), (unknown.GetLastLogin(), unknown.GetPower(), unknown.GetMainBuildingLevel()));
        Assert.Equal("ui/portrait-marlo", unknown.GetPortrait());
    }

    [Fact]
    public void Line_tells_of_help_and_of_the_guild()
    {
        var line = new GuildChatInfo();
        line.GetHelpInfo(out var isSuccess);
        Assert.True(isSuccess);

        line.Extra = new Struct { Fields = { ["sysType"] = Value.ForNumber(2.005) } };
        line.GetHelpInfo(out isSuccess);
        Assert.False(isSuccess);
        Assert.Equal(" has left", line.SystemMsg);

        // Three billion doesn't fit an int, so helpId is expected to stop at int.MaxValue. Being
        // in helper_list isn't enough for isHelped; it turns true once is_supported is there, even
        // as false.
        line.Extra.Fields["support_id"] = Value.ForNumber(3_000_000_000);
        line.Extra.Fields["helper_list"] = Value.ForList(Value.ForString(UserData.Current.UserId));
        var info = line.GetHelpInfo(out isSuccess);
        Assert.Equal((true, int.MaxValue, false), (isSuccess, info.helpId, info.isHelped));
        line.Extra.Fields["is_supported"] = Value.ForBool(false);
        Assert.True(line.GetHelpInfo(out _).isHelped);
    }

    [Fact]
    public void Guild_finds_its_leader_as_soon_as_it_has_one()
    {
        // The role "Leader" differs from GUILD_ROLE_LEADER, so nobody leads yet. That first answer
        // must not be kept, or "b" would not be found after joining.
        var guild = new GuildInfoSimple { MaxMemberCount = 30, MemberInfo = { new GuildMemberInfo { UserId = "a", Role = "Leader" } } };
        Assert.False(guild.IsLeader("a"));
        guild.MemberInfo.Add(new GuildMemberInfo { UserId = "b", Role = GuildInfoSimple.GUILD_ROLE_LEADER });
        Assert.True(guild.IsLeader("b"));
        Assert.Equal("2/30", guild.GetMemberCount());
    }
}
