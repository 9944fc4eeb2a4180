/*
 * Builds the world the player tests share: a host of its own, small tables and a logged-in player
 * with account u1. The constructor enters the host, starts the clock, loads the tables and logs
 * in, in that order, since login reads the tables. Tests then reach the player through Player,
 * move time with Pass, and use Save and Login to send a record through storage and back. Many
 * expected values in the tests are computed from these tables, so changing a number here can break
 * tests in several classes.
 */
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;

namespace Varrowmede.Game.Tests.Player;

/// <summary>A player in a small world whose numbers are easy to reckon with.</summary>
public sealed class PlayerFixture : IDisposable
{
    /// <summary>
    /// Ten nails fill a slot, so the bag of three slots holds thirty.
    /// </summary>
    public const int Nail = 3001;
    public const int Vest = 6001;

    private readonly Host host = new();
    /// <summary>
    /// Keeps the host entered until Dispose.
    /// </summary>
    private readonly Host.Scope scope;

    public PlayerFixture()
    {
        // Comes first, so that the clock, the tables and the storage below are set up with this
        // host entered.
        scope = host.Enter();
        TimeUtils.Init();
        Load<KTableItem>("""
            id    type      quality  sub_id  stacknum
            1     CURRENCY  0        0       0
            2     CURRENCY  0        0       0
            3     CURRENCY  0        0       0
            4     CURRENCY  0        0       0
            5     CURRENCY  0        0       0
            8     CURRENCY  0        0       0
            11    CURRENCY  0        0       0
            13    CURRENCY  0        0       0
            3001  MATERIAL  1        0       10
            5101  WEAPON    1        101     0
            5102  WEAPON    1        102     0
            5901  NOTHING   0        0       0
            5902  EQUIPMENT 1        901     0
            6001  EQUIPMENT 1        902     0
            6011  EQUIPMENT 2        902     0
            6021  EQUIPMENT 1        903     0
            """);
        Load<KTableEquipment>("""
            id  pos   refine_level_1 quality_up_cost_coin2 quality_up_cost_item_id2 quality_up_cost_item_num2
            902 ARMOR 2              100                    3001                      2
            903 BADGE 2              0                      0                         0
            """);
        Load<KTableEquipmentLevelUp>("id armor_cost_coin\n1 0\n2 30\n3 50");
        Load<KTableEquipmentQualityUp>("id refine_cost_coin refine_cost_item_id refine_cost_item_num\n1 0 0 0\n2 10 3001 1");
        Load<KTableForgingWorkshop>("""
            id weapon_id create_item_1 create_weight_1 wake_item_num recycle_item
            1  5101      0             0               3             2
            2  5102      3001          10              2             2
            """);
        // Some tests rest on limits here: one building at a time, three pieces in a forge order,
        // 1000 iron in the store, and 20 energy that grows by one in 300 seconds. The day starts
        // at hour 5.
        LoadRow<KTableGameConfig>("""
            energy_max 20, energy_recovery_time 300, initial_gem_num 100, bag_max_num 3, base_storage_iron 1000,
            reset_time 5, build_num_max 1, enter_energy 5, buy_energy_num 30, buy_energy_price_1 20,
            buy_energy_price_2 30, buy_energy_price_5 120, revive_cost_gem 20, buy_coin_price 30,
            buy_iron_price 30, buy_build_time_price 0.01, empty_weapon_item 5901, empty_armor_item 5902,
            intro_iron_collect_num 10, max_forge_storage 3, forge_basic_time 60, dismantle_level_ratio 0.5
            """);
        LoadRow<KTableGameConfigRl>(
            "default_hero 1, demo2_compensate 50, demo2_compensate_modulus 2, create_weapon_diamond 10");
        // The unlock_floor of a chapter is its own last floor; playing that floor opens the next
        // chapter.
        Load<KTableChapter>("""
            id   type hour_coin_num unlock_floor
            1    1000 0             0
            2001 0    1000          200102
            2002 0    1000          200202
            3001 1    0             0
            """);
        Load<KTableMapTerrain>("id chapter_id\n200101 2001\n200102 2001\n200201 2002\n200202 2002");
        // Rooms 1 to 4 stand for the four floors in order, so tests can name a floor by a small
        // number.
        Load<KTableMapRoom>("id terrain_id\n1 200101\n2 200102\n3 200201\n4 200202");
        // Hero 2 costs 300 gems and has more health and attack than hero 1, which the test of
        // player power relies on.
        Load<KTableHero>("""
            id max_hp attack critical critical_multiplier init_weapon unlock_param talent_1 talent_2
            1  600    50     0.05     2                   5101        0            11       10
            2  660    58     0.05     2                   5101        300          12       10
            """);
        // A row's cost is the price of reaching its level: talent 1102 takes 50 gems from someone
        // who has 1101.
        Load<KTableTalent>("""
            id   talent_group talent_level upgrade_cost
            1101 11           1            30
            1102 11           2            50
            1001 10           1            40
            """);
        Load<KTableBuildingBase>("""
            id upgrade_time unlock_area building_iron_num equipment_level_limit
            1  0            1           1                 3
            2  600          2           2                 5
            """);
        // A row holds the price and time of reaching its level, then the output at that level.
        // Level 2 costs 20 of item 4 (gems) and 600 seconds, and there is no level 3.
        Load<KTableBuildingIron>("""
            id upgrade_cost_item_id1 upgrade_cost_item_num1 upgrade_time produce_speed produce_max
            1  0                     0                      60           60            100
            2  4                     20                     600          120           200
            """);
        Load<KTableBuildingForge>("id unlock_benefit_type unlock_benefit_param\n1 1 1");
        // One piece takes 2 of item 2 (iron) and 100 seconds.
        Load<KTableRecipe>("id quality result cost_item_id1 cost_item_num1 cost_time\n1 1 1 2 2 100");
        Load<KTableDropMenu>("id random_type drop_1 weight_1\n1 ALL_PICK 1 1");
        Load<KTableDropList>("""
            id random_type item_id_1 num_1 weight_1
            1  ALL_PICK    6001      1     1
            2  ALL_PICK    3001      2     1
            """);
        LoadRow<KTableEvent>(
            "type DailyChallenge, chapter 2001, period_type daily, free_chance 1, paid_chance 2, paid_cost_gem 50");
        // Runs after the last table is loaded and before the login that uses them.
        KTableManager.Instance.AfterTablesLoaded();
        KLocalStorage.Init("test");
        Login();
    }

    public UserData Player => host.Service<UserData>();

    /// <summary>Logs in as a new player, or with a stored record.</summary>
    public UserData Login(PBUserData? record = null, ulong seqId = 0)
    {
        // The account is the same at each login, so a stored record returns to the player who
        // saved it.
        var reply = new LoginReplyV2 { Account = new Account { Id = "u1" } };
        // Without a record the reply has no file and the player starts new. With one, the version
        // map names this device.
        if (record != null)
            reply.File = new FileV2 { Data = record, SeqId = seqId, VerMap = { [KPlatformUtils.GetAndroidId()] = 7 } };
        Assert.True(Player.Merge(reply));
        return Player;
    }

    /// <summary>What a save would send now.</summary>
    public FileV2 Save()
    {
        var file = new FileV2();
        Player.FillData(file);
        return file;
    }

    /// <summary>
    /// Moves the server time forward without waiting. The time counts from the current server time,
    /// so calls add up.
    /// </summary>
    public void Pass(int seconds) => TimeUtils.SyncTime(TimeUtils.ServerTimestamp + seconds);

    public void Dispose()
    {
        // The host is disposed while it is still entered; leaving the scope comes last.
        host.Dispose();
        scope.Dispose();
    }

    /// <summary>Fills a table with columns that are separated by blanks.</summary>
    private static void Load<T>(string rows)
        where T : KTableInterface => KTableManager.Find<T>().LoadTable(string.Join('\n',
            rows.Split('\n').Select(row => string.Join('\t', row.Split(' ', StringSplitOptions.RemoveEmptyEntries)))));

    /// <summary>Fills a table with row 1, written as names and values.</summary>
    private static void LoadRow<T>(string cells)
        where T : KTableInterface
    {
        // Commas part the pairs and one blank parts name from value, so "energy_max 20, reset_time
        // 5" becomes the header "id energy_max reset_time" and the row "1 20 5". Trimming allows
        // line breaks after a comma; a second blank inside a pair would leave the value empty.
        var pairs = $"id 1, {cells}".Split(',').Select(cell => cell.Trim().Split(' ')).ToList();
        Load<T>(string.Join(' ', pairs.Select(pair => pair[0])) + "\n" + string.Join(' ', pairs.Select(pair => pair[1])));
    }
}
