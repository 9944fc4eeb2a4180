/*
 * Checks how a player's record is loaded at login, changed in play and written out as a list of
 * commands. The tests share one fixture, whose Save returns the file with the record and its
 * commands, and whose Login feeds a record back in, often the one just saved. Login works on the
 * very record it is given, so several tests inspect that object afterwards to see what was
 * repaired or converted. The last tests need no player: they build commands from field paths and
 * compare their text.
 */
using Varrowmede.Data;
using Varrowmede.Player;
using Varrowmede.Player.Saving;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;

namespace Varrowmede.Game.Tests.Player;

public sealed class SavingTests : IDisposable
{
    private readonly PlayerFixture world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void A_new_player_has_his_start_and_sends_it_once()
    {
        var first = world.Save();
        Assert.Equal(("u1", 1, 5), (first.UserId, first.Data.HeroId, first.Data.Citadel.Buildings.Count));
        Assert.Equal(20, world.Player.GetEnergy());
        var gems = Assert.Single(first.Cmds.Commands);
        // The starting 100 gems go out as the first command, numbered 1.
        Assert.Equal(("stackableItems.4.count", "100", 1ul), (gems.Field, gems.Value, gems.SeqId));

        // A save without changes still carries one placeholder command, and that uses up a
        // sequence number too.
        var nothingNew = Assert.Single(world.Save().Cmds.Commands);
        Assert.Equal(("0", "placeholder", 2ul), (nothingNew.Value, nothingNew.ActionReason, nothingNew.SeqId));
    }

    [Fact]
    public void A_stored_record_goes_on_where_it_was()
    {
        var stored = world.Save().Data;
        stored.StackableItems[4].Count = 7;
        // The stored number is the last one used, so the next command must be 42.
        world.Login(stored, seqId: 41);
        Assert.Equal(7, world.Player.GetGem());

        world.Player.AddItem(Currency.GEM, 3, "test");
        var file = world.Save();
        Assert.Equal(42ul, Assert.Single(file.Cmds.Commands).SeqId);
        Assert.True(Assert.Single(file.VerMap).Value > 7);
        // This change comes after the save and must not reach the file already made: it keeps 7 +
        // 3 = 10 gems, which shows that its data is not the live record.
        world.Player.AddItem(Currency.GEM, 1, "test");
        Assert.Equal(10, file.Data.StackableItems[4].Count);
    }

    [Fact]
    public void A_broken_reply_changes_nothing()
    {
        var before = world.Player.GetGem();
        // The first reply lacks an account and the second lacks the record. Merge has to refuse
        // both before it takes over anything, so even the user id "u2" of the second must not
        // stick.
        Assert.False(world.Player.Merge(new LoginReplyV2 { File = new FileV2 { Data = new PBUserData() } }));
        Assert.False(world.Player.Merge(new LoginReplyV2 { Account = new Account { Id = "u2" }, File = new FileV2() }));
        Assert.Equal((before, "u1"), (world.Player.GetGem(), world.Player.UserId));
    }

    [Fact]
    public void Only_what_is_worth_it_is_logged_but_every_change_marks_the_record()
    {
        // Sends the commands of the new player first, so that the later save holds only what this
        // test adds.
        world.Save();
        var marks = 0;
        world.Player.OnDataDirty += () => marks++;
        int[] items = [Currency.GEM, Currency.POINT, PlayerFixture.Nail, PlayerFixture.Vest];
        foreach (var id in items)
            world.Player.AddItem(id, 1, "test");

        Assert.Equal(4, marks);
        var logged = world.Save().Cmds.Commands.Select(command => command.Field);
        // Gems and nails are logged. Points and the vest raise OnDataDirty as well but leave no
        // command.
        Assert.Equal(["stackableItems.4.count", "stackableItems.3001.count"], logged);
    }

    [Fact]
    public void A_record_is_repaired_unless_the_tables_are_missing()
    {
        var stored = world.Save().Data;
        stored.StackableItems[999999] = new GameItemInternal { ItemId = 999999, Count = 5 };
        stored.NonStackableItems[8] = new GameItemInternal { ItemId = PlayerFixture.Vest + 1 };
        stored.NonStackableItems[9] = new GameItemInternal { ItemId = 77 };

        // Loading only a header leaves the item table without rows. Every id would then look
        // unknown, so the repair must hold back or it would wipe the inventory.
        KTableManager.GetItem().LoadTable("id");
        // Login alters the record it gets, so the first pass runs on a copy and the damaged one
        // stays as it is for the second.
        var kept = stored.Clone();
        world.Login(kept);
        Assert.Equal((3, 2), (kept.StackableItems.Count, kept.NonStackableItems.Count));

        // A new fixture is needed because the item table was emptied above.
        using var again = new PlayerFixture();
        again.Login(stored);
        Assert.False(stored.StackableItems.ContainsKey(999999));
        // Of the two odd entries one is left, and it carries the id of the vest itself: Vest + 1
        // is brought back to Vest, while 77 is dropped.
        Assert.Equal(PlayerFixture.Vest, Assert.Single(stored.NonStackableItems).Value.ItemId);
    }

    [Fact]
    public void A_record_of_the_old_game_begins_anew_with_its_things()
    {
        var old = new PBUserData
        {
            DataVersion = 3,
            HeroId = 2,
            FinishedIntros = { 1 },
            StackableItems = { [4] = new GameItemInternal { ItemId = 4, Count = 10 } },
            BattleRecords = { [0] = new BattleRecord { ChapterReached = 2002 } },
        };
        world.Login(old);
        // The old record is converted in place: version 3 becomes 4, the hero goes back to 1, and
        // the 10 gems end as 60.
        Assert.Equal((4, 1, 60), (old.DataVersion, old.HeroId, old.StackableItems[4].Count));
        Assert.Empty(old.FinishedIntros);
        // Chapter 2002 in the old record counts as a record of 2001 after the conversion.
        Assert.Equal(2001, world.Player.GetChapterRecord(GameMode.Roguelike));
        Assert.Equal(1, world.Player.MainBuildingLevel);
    }

    [Fact]
    public void An_old_battle_record_becomes_one_for_each_chapter()
    {
        var old = new BattleRecord { ChapterReached = 2002, LevelProgress = 2, PlayedLevelProgress = 1 };
        var record = new PBUserData { DataVersion = 4, BattleRecords = { [0] = old } };
        world.Login(record);
        // The single old record named only chapter 2002, yet 2001 gets its own entry with the same
        // level progress.
        Assert.Equal((2, 2), (record.BattleRecordsRl[2001].LevelProgress, record.BattleRecordsRl[2002].LevelProgress));
        Assert.Equal(2002, world.Player.GetChapterRecord(GameMode.Roguelike));
        Assert.Empty(record.BattleRecords);
    }

    [Fact]
    public void A_date_far_ahead_costs_no_letter_but_ended_ones_do_not_pile_up()
    {
        // The second round starts with the letter left by the first, so 61 letters are there
        // before the clock jumps; after login 50 remain. A lone letter survives the same jump.
        foreach (var (sent, kept) in new[] { (1, 1), (60, 50) })
        {
            for (var i = 0; i < sent; i++)
                world.Player.CreateItemMail([new GameItem(Currency.COIN, 5)], SendMailType.BATTLE);
            world.Pass(400 * (int)TimeSpan.SecondsPerDay);
            world.Login(world.Save().Data);
            Assert.Equal(kept, world.Player.GetLocalMail().Count);
        }
    }

    /// <summary>
    /// Pairs a command with the text that the theory below makes of it: action, path, key in
    /// quotes, value and value type. Paths use the names of the JSON form, so UpdateAnnouncementId
    /// appears as uaid. Map keys follow a dot and list positions stand in brackets. Changing one
    /// element of a collection leaves the path at the collection and puts the key or index in
    /// KeyName. A deleted entry has an empty value if it is a message or string, but 0 if it is a
    /// number.
    /// </summary>
    public static TheoryData<FileCmd, string> Commands()
    {
        var record = FieldPath.Record;
        var buildings = record["Citadel"]["Buildings"];
        var waiting = record["Citadel"]["Daily"]["Waiting"];
        return new()
        {
            { buildings.Key(12)["Level"].Increase(-1, ""), "Incr citadel.buildings.12.level '' -1 Integer" },
            { record["UpdateAnnouncementId"].Update(5, ""), "Update uaid '' 5 Integer" },
            { record["LocalMail"].Index(3)["RemoteMail"].Update(true, ""), "Update localMail[3].remoteMail '' True Boolean" },
            { record["Iaps"].Key("pack.a")["Ts"].Update(1.5, ""), "Update iaps.pack.a.ts '' 1.500 Double" },
            {
                buildings.UpdateValueByKey(7, new BuildingData { Id = 7, Status = BuildingStatus.Upgrading }, ""),
                """Update citadel.buildings '7' { "status": 1, "id": 7 } Object"""
            },
            { buildings.DeleteValueByKey(7, ""), "Delete citadel.buildings '7'  Object" },
            { waiting.DeleteValueByIndex(2, ""), "Delete citadel.daily.waiting '2' 0 Integer" },
            { waiting.Update(new[] { 1, 2 }, ""), "Update citadel.daily.waiting '' [1,2] Array" },
            { waiting.Delete(""), "Delete citadel.daily.waiting '' [] Array" },
            { record["UserName"].Delete(""), "Delete userName ''  String" },
            {
                FieldPath.Of(Varrowmede.Protocol.Tester.TestCase.Descriptor)["StPos"].Key(7)["Data"].Key(2)["Z"].Update(1.5, ""),
                "Update stPos.7.data.2.z '' 1.500 Double"
            },
        };
    }

    [Theory]
    [MemberData(nameof(Commands))]
    public void A_command_says_where_and_what(FileCmd command, string expected) => Assert.Equal(
        expected, $"{command.Action} {command.Field} '{command.KeyName}' {command.Value} {command.ValueType}");

    [Fact]
    public void A_path_can_only_name_what_the_record_has()
    {
        // A map needs a key before a field of its values can be named.
        Assert.Throws<ArgumentException>(() => FieldPath.Record["StackableItems"]["Count"]);
        // HeroId is a single number and takes no key.
        Assert.Throws<ArgumentException>(() => FieldPath.Record["HeroId"].Key(1));
        Assert.Throws<ArgumentException>(() => FieldPath.Record["Heroes"]);
    }
}
