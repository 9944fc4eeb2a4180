using System.Collections;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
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
