/*
 * Exercises timed work in the town: forging, studying and the daily events. Each test prepares the
 * player's stores first, then acts through a dialog or the player's methods and compares stores,
 * levels and producer states. Repeated presses check that one order is paid and delivered once.
 * The event tests move the server time or fill the iron store, since the day and the free room
 * decide what may happen.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Game.Tests.Battle;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Town.Works;
using Varrowmede.Player;
using Varrowmede.Player.Town;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Meta;

/// <summary>The forge and the study of the town, as a player uses them.</summary>
public sealed class TownWorkTests : IDisposable
{
    /// <summary>
    /// Index of the slot among those found in the forge dialog, not an item id, so it depends on
    /// the order of the slots.
    /// </summary>
    private const int Gloves = 2;

    private readonly GameFixture game = GameFixture.Start(open: OpenParts.Town);

    private static UserData Player => UserData.Current;

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_pair_of_mitts_is_forged_hurried_and_fetched_for_one_price()
    {
        var forge = Player.GetBuildingByType(BuildingType.BUILDING_FORGE)[0].Id;
        Player.AddItem(Currency.IRON, 200, "test");
        // Read after the gift, so the price of 60 is measured from what the store really holds.
        var iron = Player.GetIron();
        new MainForgeOptionsDialog(forge).Open();
        game.Tick(1);
        OnScreen.Press(Top.FindAll<ForgeSlotView>()[Gloves].Node.Get<Button>()!);
        OnScreen.Press("forgeBtn", times: 3);
        Assert.Equal((iron - 60, 1), (Player.GetIron(), Player.GetProduceInfo(forge).total));

        game.Tick(1);
        OnScreen.Press("btnAccelerate");
        game.Tick(0.5);
        // The question names the price of 3 gems, and the second choice accepts it, which leaves
        // 97.
        Assert.Contains("3", OnScreen.Question);
        OnScreen.Choose(1);
        game.Tick(1);
        Assert.Equal((97, ProducerState.Finished), (Player.GetGem(), Player.GetProduceInfo(forge).State));

        OnScreen.Press("collectBtn", times: 2);
        game.Tick(1);
        Assert.Equal(Dialog.Common_Item_Claim_Dialog, OnScreen.Dialogs.Last());
        Assert.Single(Player.GetBag(BagFilter.TYPE_EQUIPMENT));
        Assert.Equal(ProducerState.Idle, Player.GetProduceInfo(forge).State);
    }

    [Fact]
    public void What_was_studied_takes_effect_by_itself_and_shows_in_a_battle()
    {
        Player.BuildingAdd(9, 3, BuildingType.BUILDING_WORKSHOP, "test", BuildingStatus.Normal, out var study);
        // Adds just the difference to 100, whatever the player began with, so the 80 parts left
        // further down prove a single payment of 20 for three presses.
        Player.AddItem(Currency.PART, 100 - Player.GetItemCountByItemId(Currency.PART), "test");
        new WorkshopDialog(study!.Id).Open();
        game.Tick(1);
        Assert.Equal(1, Player.GetTechLevel(TechType.COIN_RAISE));

        OnScreen.Press(Top.FindAll<WorkshopTechItemView>().Find(card => card.Tech == TechType.PUB_HP_RAISE)!.Node.Get<Button>()!);
        OnScreen.Press("actionButton", times: 3);
        // Paying does not raise the level yet. It becomes 1 when the work ends, and nobody has to
        // fetch it: after one tick the study is idle again.
        Assert.Equal((80, 0), (Player.GetItemCountByItemId(Currency.PART), Player.GetTechLevel(TechType.PUB_HP_RAISE)));
        Player.SpeedUpProduce(study.Id);
        game.Tick(1);
        Assert.Equal((1, ProducerState.Idle), (Player.GetTechLevel(TechType.PUB_HP_RAISE), Player.GetProduceInfo(study.Id).State));

        const int CheeseSandwich = 401;
        var scene = game.StartRun();
        var life = scene.Player!.Life!;
        // Lowered first so that there is room to heal. The sandwich restores 30% of the maximum,
        // and the study adds a tenth to that: about 330 of 1000.
        life.CurrentHp = 100;
        scene.AddSkill(CheeseSandwich, recordHistroy: true, isRestore: false);
        Assert.Equal((int)(life.MaxHp * 0.3f * 1.1f), life.CurrentHp - 100);
    }

    [Fact]
    public void Every_day_of_two_months_brings_one_event()
    {
        // Finishes the last room of each chapter in this mode before the days are counted, as the
        // test expects the whole event table to turn up.
        foreach (var chapter in KTableManager.GetChapter().GetChaptersByMode(GameMode.Roguelike))
            Player.OnMainlineBattleFinished(succ: true, KTableManager.GetMapRoom().Entries.Last(room => room.ChapterId == chapter.Id));
        var seen = new List<int>();
        for (var day = 0; day < 60; day++)
        {
            Assert.True(Player.TownEvents.GetCitadelDaily(out var id, out _), $"nothing happens on day {day}");
            // An event may come again, but not while it is among the last ones that the history
            // remembers.
            Assert.DoesNotContain(id, seen.TakeLast(KTableUtil.MaxCitadelDailyHistoryCount));
            // The store is emptied because an event that brings iron would not finish without room
            // for it.
            Player.CostItem(Currency.IRON, Player.GetIron(), "test");
            // Even days take the first answer and odd days the second. Once answered, nothing more
            // comes until the clock is moved on by a day.
            Assert.Single(Player.TownEvents.CitadelDailyFinish(id, day % 2)!);
            Assert.False(Player.TownEvents.GetCitadelDaily(out _, out _));
            seen.Add(id);
            TimeUtils.SyncTime(TimeUtils.ServerTimestamp + (24 * 3600));
        }

        // The first three events come in a fixed order. Over the 60 days each row of the table
        // must have occurred at least once.
        Assert.Equal([1, 2, 3], seen.Take(3));
        Assert.Equal(KTableManager.GetDailyEvent().Entries.Count, seen.Distinct().Count());
    }

    /// <summary>Iron beyond the store is lost, so a visitor who brings some waits for room.</summary>
    [Fact]
    public void Visitor_with_iron_stays_until_the_store_has_room_for_it()
    {
        var constable = KTableManager.GetDailyEventByID(7)!;
        // Queues this event and makes it the running one, so the test does not depend on which
        // event the day would bring.
        Player.TownEvents.TryPushOnceCitadelDaily(constable.Id);
        Assert.True(Player.TownEvents.ActivateNextCitadelDaily());
        Player.AddItem(Currency.IRON, Player.GetCurrencyRemainCapacity(Currency.IRON), "test");
        var full = Player.GetIron();
        new MainDailyEventDialog(constable).Open();
        game.Tick(1);
        OnScreen.Press(Top.FindAll<Button>().First(button => button.Label?.Value == GameUtils.Localization(constable.EventResolve[0])));
        game.Tick(1);
        Assert.Equal((Dialog.Main_Daily_Event_Dialog, true), (OnScreen.Dialogs.Last(), Player.TownEvents.TryGetRunningCitadelDaily(out _, out _)));

        // Frees exactly as much room as the reward needs, so the store must be full again after
        // the same answer is given a second time.
        Player.CostItem(Currency.IRON, constable.RewardNum[0], "test");
        OnScreen.Press(Top.FindAll<Button>().First(button => button.Label?.Value == GameUtils.Localization(constable.EventResolve[0])));
        game.Tick(1);
        Assert.Equal((full, false), (Player.GetIron(), Player.TownEvents.TryGetRunningCitadelDaily(out _, out _)));
    }

    private static Node Top => KUIManager.Instance.GetTop()!.Node;
}
