/*
 * Checks the player's side of guild life: founding, asking for help and giving it, dungeon gifts
 * and the bond to a guild for a season. The constructor loads small tables after the fixture
 * exists, and the expected numbers come from their rows. Time moves through world.Pass, and
 * seasons change through the tags "w1" and "w2" handed to the guild methods. Most tests work on
 * the one activity, Cellars, whose record carries both the collected gifts and the guild a player
 * belongs to.
 */
using Varrowmede.Data;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;

namespace Varrowmede.Game.Tests.Player;

public sealed class GuildLifeTests : IDisposable
{
    private const int Cellars = 1;

    private readonly PlayerFixture world = new();

    public GuildLifeTests()
    {
        // The second string must begin with a space, as it continues the header row. The tests
        // rely on 60 gems for founding, 2 energy per helper, a pause of 3600 seconds and one help
        // reward a day.
        Load(
            "game_config",
            "id reset_time bag_max_num energy_max guild_create_cost guild_help_unit_num guild_help_unit_energy guild_help_max_times guild_help_cd"
            + " guild_help_coin_base\n1 5 3 20 60 3 2 1 3600 0.05");
        Load("guild_dungeon_reward", "id score level_drop\n1 100 1\n2 200 1\n9 900 1");
        Load("guild_dungeon_event", "id event_type event_param_a\n5 2 1.5");
    }

    private GuildLife Guild => world.Player.Guild;

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Of 100 gems the first founding takes 60. The second finds 40, reports a lack of 20 and
    /// leaves the 40 untouched.
    /// </summary>
    [Fact]
    public void Founding_costs_gems_or_nothing_happens()
    {
        Assert.True(Guild.CreateGuild().Is(CostOperation.Result.OK));
        Assert.Equal(20, Guild.CreateGuild().CostNotEnoughInfo.LackCount);
        Assert.Equal(40, world.Player.GetGem());
    }

    [Fact]
    public void One_asks_once_a_day_and_again_after_a_pause()
    {
        Assert.True(Guild.GenGuildHelpReq("g").IsForceCreate);
        // The first request must create a new help entry. Once the server's id 7 is noted, later
        // requests refer to that id.
        Guild.OnSendGuildHelpReq(new GuildSupportStatus { GuildId = "g", SupportId = 7 });
        Assert.Equal(7, Guild.GenGuildHelpReq("g").SupportId);

        world.Pass(1800);
        // Half of the 3600 seconds is over, so asking is still blocked; after the second half it
        // is open again for the same guild. For another guild the result is CHANGE_GUILD until a
        // new day begins.
        Assert.Equal((CanSendReq.IN_CD, 1800), (Guild.CanSendGuildHelp("g", out var passed), passed));
        world.Pass(1800);
        Assert.Equal(CanSendReq.OK, Guild.CanSendGuildHelp("g", out _));
        Assert.Equal(CanSendReq.CHANGE_GUILD, Guild.CanSendGuildHelp("other", out _));
        Guild.OnGuildHelpFull("g");
        Assert.Equal(CanSendReq.FULL, Guild.CanSendGuildHelp("g", out _));

        // A day clears both the full mark and the bond to the first guild. Sending then starts a
        // new pause.
        world.Pass(24 * 3600);
        Assert.Equal(CanSendReq.OK, Guild.CanSendGuildHelp("other", out _));
        Guild.OnSendGuildHelpReq(new GuildSupportStatus { GuildId = "g", SupportId = 8 });
        Assert.Equal(CanSendReq.IN_CD, Guild.CanSendGuildHelp("g", out _));
    }

    [Fact]
    public void Help_brings_energy_to_who_asked_and_coins_to_who_helped()
    {
        var before = world.Player.GetItemCountByItemId(Currency.ENERGY);
        var yesterday = UserData.ServerTs - (24 * 3600);
        Guild.GetGuildHelp(
            [new() { NickName = "Wick", CreateTime = yesterday }, new() { NickName = "Pella", CreateTime = UserData.ServerTs }], []);
        // Two helpers bring 2 energy each, so 4 in all, yesterday's included. The list of helpers,
        // however, keeps just those of today.
        Assert.Equal(before + 4, world.Player.GetItemCountByItemId(Currency.ENERGY));
        Assert.Equal(["Pella"], Guild.GetGuildHelpInfos().Select(helper => helper.NickName));

        var coins = new List<GameItem>();
        world.Player.OnMainlineBattleFinished(true, KTableManager.GetMapRoomByID(1)!);
        Guild.GetGuildHelpRwd(coins);
        Assert.Equal([new GameItem(Currency.COIN, 50)], coins);
        Assert.False(Guild.CanGetGuildHelpRwd());
        world.Pass(24 * 3600);
        Assert.True(Guild.CanGetGuildHelpRwd());
    }

    /// <summary>
    /// A score of 250 reaches the gifts at 100 and 200 but not the one at 900. So after collecting,
    /// the return value stays false because a gift is left, while isCollectable turns false because
    /// none is within reach.
    /// </summary>
    [Fact]
    public void Each_gift_of_the_guild_is_taken_once_in_a_season()
    {
        Guild.TryDeclareActivityInfo("g", Cellars, "w1");
        Assert.False(Guild.AllDungeonRewardIsCollected(Cellars, 250, out var isCollectable));
        Assert.True(isCollectable);

        var gifts = new List<GameItem>();
        Guild.CollectAllDungeonScoreReward(Cellars, 250, gifts);
        Assert.Equal(2, gifts.Sum(gift => gift.Count));
        Assert.False(Guild.AllDungeonRewardIsCollected(Cellars, 250, out isCollectable));
        Assert.False(isCollectable);
        Assert.False(Guild.CollectDungeonScoreReward(Cellars, KTableManager.GetGuildDungeonRewardByID(2)));
        // This method gets no score and grants gift 9 although 250 is below 900; checking the
        // score is up to the caller. It refuses just what was collected before.
        Assert.True(Guild.CollectDungeonScoreReward(Cellars, KTableManager.GetGuildDungeonRewardByID(9)));
        Assert.True(Guild.AllDungeonRewardIsCollected(Cellars, 250, out _));

        // The new season tag empties the record, so the same score opens the gifts again.
        Guild.RefreshActivityInfo("g", Cellars, "w2");
        Guild.AllDungeonRewardIsCollected(Cellars, 250, out isCollectable);
        Assert.True(isCollectable);
    }

    [Fact]
    public void Only_who_has_fought_for_a_guild_belongs_to_it_for_the_season()
    {
        // Asking for the owner also declares "second" as the guild, so the call can change what it
        // reports. Before a battle the latest declaration wins; after AddTodayDungeonPoint the
        // guild fought for is kept.
        string Owner() => Guild.TryDeclareActivityInfo("second", Cellars, "w1").BelongGuildId;

        Guild.TryDeclareActivityInfo("first", Cellars, "w1");
        Assert.Equal("second", Owner());
        Guild.TryDeclareActivityInfo("first", Cellars, "w1");
        Guild.AddTodayDungeonPoint(new BattleSerializedDataDungeon { StartArgs = new BattleEnterArgsDungeon { ActivityId = Cellars } });
        Assert.Equal("first", Owner());

        // a battle that ends in the next season begins it, with all gifts
        Guild.CollectDungeonScoreReward(Cellars, KTableManager.GetGuildDungeonRewardByID(1));
        Guild.SaveGuildActivityInfoAfterBattle("first", Cellars, "w2");
        Assert.False(Guild.GetDungeonRewardRecord(Cellars).Get(1));
    }

    [Fact]
    public void Card_raises_what_a_battle_has_brought()
    {
        var battle = new BattleSerializedDataDungeon { EventId = 5, StartArgs = new BattleEnterArgsDungeon { ActivityId = Cellars } };
        // The event row with 1.5 raises the nails from 3 to 4.5, cut to 4, while the coins stay at
        // 3.
        Guild.AddDungeonClearReward(
            battle, [new GameItem(PlayerFixture.Nail, 3), new GameItem(Currency.COIN, 3)], out var isFull);
        Assert.False(isFull);
        Assert.Equal(4, world.Player.GetItemCountByItemId(PlayerFixture.Nail));
        Assert.Equal(3, world.Player.GetCoin());
    }

    private static void Load(string table, string rows) =>
        KTableManager.Instance.LoadOneTable(table, rows.Replace(' ', '\t'));
}
