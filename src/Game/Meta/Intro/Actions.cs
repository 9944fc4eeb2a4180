using System.Collections;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Meta.Heroes;
using Varrowmede.Meta.Shop;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Intro;

/// <summary>Lets the first lesson begin. That ends the step.</summary>
public sealed class IntroStartBeginnerBattle : StepAction
{
    public override bool Start()
    {
        Lessons.StartRoutine(StartBattle());
        return true;
    }

    private IEnumerator StartBattle()
    {
        yield return null;
        try
        {
            var chapter = KTableManager.GetChapter().GetFirstChapter(GameMode.Beginner)!.Id;
            Lessons.GetEventComp().Send(GameEvents.StartBattle.Create(GameMode.Beginner, chapter));
        }
        catch (Exception error)
        {
            // whatever is wrong with the lesson, the game is open
            Lessons.Host.Log.Error("intro", error);
            Lessons.OnOpengingIntroFinished();
            Lessons.GetEventComp().Send(GameEvents.ShowMenu.FromInfo(
                new LoginToMenuInfo(), GameEvents.ShowMenu.OnFinished.VIDEO_POP, clearDialog: false));
        }

        Lessons.EndStep(Step, endGroup: false);
    }
}

/// <summary>Lays a weapon on a cell of the room. That ends the step.</summary>
public sealed class CreateWeapon : StepAction
{
    public required int WeaponId { get; init; }

    /// <summary>Column and row, from the near left corner.</summary>
    public required int[] Coordinate { get; init; }

    public override bool Start()
    {
        Lessons.GetEventComp().Send(BattleEvents.CreateWeapon.Create(new Cell(Coordinate[0], Coordinate[1]), WeaponId));
        Lessons.EndStep(Step, endGroup: false);
        return true;
    }
}

/// <summary>The battle waits for the player.</summary>
public sealed class DoPauseBattle : StepAction
{
    public override bool Start()
    {
        Pause(true);
        return true;
    }

    public override void End() => Pause(false);

    private static void Pause(bool value) => Lessons.GetEventComp().Send(BattleEvents.Pause.Create(PauseType.INTRO, value));
}

/// <summary>From here on the lesson counts as taken, though it goes on.</summary>
public sealed class DoSaveStep : StepAction
{
    public override bool Start()
    {
        Lessons.SaveGroup(Step.Group);
        return true;
    }
}

/// <summary>Nobody is shown the way to a page on which he is.</summary>
public sealed class DoSkipToPage : StepAction
{
    public required MainPageType Page { get; init; }

    public override bool Start()
    {
        if (MenuDialog.GetCurrent()?.CurrentPage?.PageType != Page)
            return true;

        Lessons.EndStep(Step, endGroup: false);
        return false;
    }
}

/// <summary>A talk about what the forge has made.</summary>
public sealed class DoCollectForgeEquipment : DoTalk;

/// <summary>Pieces of equipment that a lesson has given or seen, by the numbers that it kept.</summary>
internal static class PresentedItems
{
    /// <summary>The piece, if the player still has it.</summary>
    public static GameItem? Find(SaveValues key)
    {
        var player = UserData.Current;
        return player.IntroSaveValue((int)key, out var bagId) ? player.Equipment.GetItemByBagId(bagId) : null;
    }
}

/// <summary>Gives two pieces of equipment, of which one will be taken apart for the other. Nobody gets them twice.</summary>
public sealed class DoPresentItemForQualityUp : StepAction
{
    public required int Item1 { get; init; }

    public required int Item2 { get; init; }

    private static UserData Player => UserData.Current;

    public override bool Start()
    {
        if (Player.IntroSaveValue((int)SaveValues.QUALITY_UP_PRESENT_ITEM_1, out _) ? StillThere() : Give())
            return true;

        Lessons.EndStep(Step, endGroup: true);
        return false;
    }

    private bool StillThere() => PresentedItems.Find(SaveValues.QUALITY_UP_PRESENT_ITEM_1)?.ItemId == Item1
        && PresentedItems.Find(SaveValues.QUALITY_UP_PRESENT_ITEM_2)?.ItemId == Item2;

    private bool Give()
    {
        List<int> bagIds = [];
        Player.PresentIntroItem([New(Item1), New(Item2)], bagIds);
        if (bagIds.Count != 2)
            return false;

        Player.AddIntroSaveValue((int)SaveValues.QUALITY_UP_PRESENT_ITEM_1, bagIds[0]);
        Player.AddIntroSaveValue((int)SaveValues.QUALITY_UP_PRESENT_ITEM_2, bagIds[1]);
        return true;
    }

    private static GameItem New(int item) => GameItem.NewNonStackable(item, lv: 1, bagId: 0, refineDropId: 0, randomSeed: 0);
}

/// <summary>Gives what the next quality of the first of these pieces costs.</summary>
public sealed class DoSendQuailtyUpRes : StepAction
{
    public override bool Start()
    {
        if (PresentedItems.Find(SaveValues.QUALITY_UP_PRESENT_ITEM_1) is { } piece)
        {
            UserData.Current.Equipment.PresentEquipmentQualityUpCosts(piece.BagId);
            return true;
        }

        Lessons.EndStep(Step, endGroup: true);
        return false;
    }
}

/// <summary>Speaks of the free turn of the lottery, which is only to be had in the shop.</summary>
public sealed class DoHighlightFreeDrawLottery : DoTalk
{
    public override bool Start()
    {
        if (MenuDialog.GetCurrentPage<MainShopPage>() is { } shop)
        {
            shop.PrepareLotteryForIntro(true);
            return base.Start();
        }

        Lessons.EndStep(Step, endGroup: false);
        return false;
    }

    public override void End()
    {
        // something else may have led away from the shop, where turns must cost something again
        (MenuDialog.GetCurrent()?.GetPage(MainPageType.SHOP) as MainShopPage)?.PrepareLotteryForIntro(false);
        base.End();
    }
}

/// <summary>Points at a hero whom the player has not chosen.</summary>
public sealed class DoSelectOtherCharacter : DoTalk
{
    public override List<IntroTargetObject> GetHighlights() =>
        KUIManager.Instance.FindDialog<MainHeroDialog>()?.FindDeactiveHero() is { } hero
            ? [new IntroTargetObject(hero.Node, IsTarget: true)]
            : [];
}
