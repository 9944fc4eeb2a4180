/*
 * Walks through the lessons a new player gets at home and checks what they leave behind:
 * buildings, equipment, gems and the mark that a lesson is finished. Open starts a game with
 * lessons but without the opening, TakeLesson makes a lesson begin by arriving at the citadel, and
 * Answer obeys it until it is marked as finished. Other tests prepare the record by hand and send
 * the popup event, to see which lesson follows or that none does.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine.Storage;
using Varrowmede.Engine.Ui;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Gear;
using Varrowmede.Meta.Intro;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Meta;

public sealed class HomeLessonTests
{
    /// <summary>
    /// Lesson ids as the player's record keeps them; IsIntroFinished and FinishIntro take them.
    /// </summary>
    private const int Talents = 3;
    private const int FirstTurn = 4;
    private const int FirstBuilding = 7;
    private const int FirstCoat = 8;
    private const int PutItOn = 9;
    private const int AtWorkbench = 10;

    [Fact]
    public void Whoever_does_what_he_is_told_has_a_building_and_wears_a_coat()
    {
        using var game = Open(OpenParts.Town | OpenParts.Gear);
        var player = UserData.Current;
        var iron = player.GetIron();

        TakeLesson(game, FirstBuilding);
        Assert.Equal((1, BuildingStatus.Normal), (player.GetBuildingByPosition(6).Level, player.GetBuildingByPosition(6).Status));
        // The building must not cost the player any iron in the end.
        Assert.Equal(iron, player.GetIron());

        TakeLesson(game, FirstCoat);
        Assert.Single(player.GetBag(BagFilter.TYPE_EQUIPMENT));
        // The lesson may change the price of speeding up only while it runs, so no handler may be
        // left afterwards.
        Assert.Equal((100, null), (player.GetGem(), player.SpeedUpCostHandler));

        TakeLesson(game, PutItOn);
        Assert.NotNull(player.Equipment.GetWearedEquipment(EquipmentPos.ARMOR));

        var pieces = player.GetBag(BagFilter.TYPE_EQUIPMENT).Count;
        // This lesson is started by opening the workbench, not by arriving at the citadel, hence
        // Answer without TakeLesson.
        new MainWorkbenchDialog().Open();
        Answer(game, AtWorkbench);
        Assert.Equal(pieces + 1, player.GetBag(BagFilter.TYPE_EQUIPMENT).Count);
    }

    /// <summary>As after a restart in the middle of the lesson.</summary>
    [Theory]
    [InlineData(BuildingStatus.Upgrading)]
    [InlineData(BuildingStatus.Normal)]
    public void Whoever_has_built_the_orchard_already_is_not_kept_by_the_lesson_nor_paid_again(BuildingStatus orchard)
    {
        using var game = Open(OpenParts.Town);
        var player = UserData.Current;
        // Stands at place 6, where the lesson would build, still at level 0 and under way. For the
        // Normal case it is completed before the lesson begins.
        player.BuildingAdd(6, 0, BuildingType.BUILDING_PART, "test", BuildingStatus.Upgrading, out var made);
        if (orchard == BuildingStatus.Normal)
            player.FinishBuildingUpgrade(made!.Id);

        TakeLesson(game, FirstBuilding);
        Assert.Equal((1, null), (made!.Level, player.SpeedUpCostHandler));
        // Something is produced only if the lesson itself had to complete the building. An orchard
        // that was ready before gets nothing more.
        Assert.Equal(orchard == BuildingStatus.Upgrading, player.GetProduceInfo(made.Id).produced > 0);
    }

    [Fact]
    public void The_first_turn_of_the_lottery_is_free_and_no_blank()
    {
        using var game = Open(OpenParts.None);
        var player = UserData.Current;
        // The chapter, the login reward and the talents' lesson are settled first, so that the
        // event brings up the lottery's lesson.
        player.OnMainlineBattleFinished(succ: true, KTableManager.GetMapRoom().Entries.Last(room => room.ChapterId == 2001));
        player.LoginReward.GetLoginReward([]);
        player.FinishIntro(Talents);
        KGameRuntime.Instance.GetEventComp().Send(GameEvents.TriggerPopup.Create(PopupCondition.COMPLETE_FIGHT, null));
        Answer(game, FirstTurn);
        // The prize is fixed for this turn: one piece of the current hero's FirstChestWeapon. The
        // wait for the next free turn has begun as well.
        Assert.Equal(1, player.GetItemCountByItemId(KTableManager.GetHeroByID(player.HeroId)!.FirstChestWeapon));
        Assert.True(player.Lottery.GetFreeLotteryLeftTime() > 0);
    }

    [Fact]
    public void A_tap_that_only_reads_on_buys_nothing()
    {
        using var game = Open(OpenParts.None);
        var player = UserData.Current;
        // He needs enough gems to buy, or an unwanted purchase could not show.
        player.AddItem(Currency.GEM, 1000, "test");
        var gems = player.GetGem();
        KGameRuntime.Instance.GetEventComp().Send(GameEvents.TriggerPopup.Create(PopupCondition.COMPLETE_FIGHT, null));
        game.Tick(3);
        OnScreen.ObeyLesson();
        game.Tick(3);
        // This tap lands on the real unlock button while the lesson is still up. It has to end the
        // lesson without reaching the button.
        game.Host.Input.Tap(MenuDialog.GetCurrent()!.Node.FindAll<Button>().Find(button => button.Node.Name == "btnUnlock")!.Node);
        game.Tick(1);
        Assert.Equal((gems, true), (player.GetGem(), player.IsIntroFinished(Talents)));
    }

    [Fact]
    public void Nobody_is_taught_what_he_has_done_already()
    {
        using var game = Open(OpenParts.Town | OpenParts.Gear);
        var player = UserData.Current;
        player.OnMainlineBattleFinished(succ: true, KTableManager.GetMapRoom().Entries.Last(room => room.ChapterId == 2001));
        player.LoginReward.GetLoginReward([]);
        // The deeds behind four lessons are done straight on the record: wearing a piece, turning
        // the lottery and learning a talent. No building is made, so that lesson is marked by hand
        // and left out of the last check.
        player.Equipment.ReplaceEquipment(2121, 3, "test");
        player.Lottery.ChangeBasicTimesCount(2121, 3);
        player.AddItem(Currency.GEM, 1000, "test", 0);
        player.TalentLearnOrUpgradeByGroupId(player.GetSelectedTalentGroupId(), 0);
        player.FinishIntro(FirstBuilding);

        // The fight's end and the arrival at the citadel both start lessons in other tests; here
        // neither may.
        KGameRuntime.Instance.GetEventComp().Send(GameEvents.TriggerPopup.Create(PopupCondition.COMPLETE_FIGHT, null));
        KUIManager.Instance.ClearDialogsTillLevel(1);
        MenuDialog.GetCurrent()!.ToPage(MainPageType.CITADEL);
        game.Tick(2);
        Assert.False(IntroManager.Instance.IntroRunning);
        Assert.All([Talents, FirstTurn, FirstCoat, PutItOn], lesson => Assert.True(player.IsIntroFinished(lesson)));
    }

    private static GameFixture Open(OpenParts parts)
    {
        var game = new GameFixture(hasLessons: true, open: parts);
        // Has to be set before the game is ticked until ready, so that the opening counts as seen.
        game.Host.Service<Preferences>().Set(IntroManager.KEY_OPENING, 1);
        game.TickUntil(() => KGameRuntime.Instance.IsReady);
        game.Tick(1);
        return game;
    }

    private static void TakeLesson(GameFixture game, int lesson)
    {
        KUIManager.Instance.ClearDialogsTillLevel(1);
        // Leaving for another page first makes the citadel a new arrival, even if it was open
        // already.
        MenuDialog.GetCurrent()!.ToPage(MainPageType.BATTLE);
        game.Tick(2);
        MenuDialog.GetCurrent()!.ToPage(MainPageType.CITADEL);
        Answer(game, lesson);
    }

    private static void Answer(GameFixture game, int lesson)
    {
        // Twelve answers at most, so a lesson that is stuck fails at the check below instead of
        // looping forever.
        for (var answers = 0; answers < 12 && !UserData.Current.IsIntroFinished(lesson); answers++)
        {
            game.Tick(3);
            OnScreen.ObeyLesson();
        }

        game.Tick(2);
        Assert.True(UserData.Current.IsIntroFinished(lesson));
    }
}
