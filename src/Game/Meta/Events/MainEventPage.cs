/*
 * Shows a card for each event mode and, for the tower and the boss rush, a notice in its place
 * while it is shut. Refresh runs on an interval and asks the event table and the player's state
 * anew, so cards come and go without the page being reopened. CanBecomeActivePage keeps the player
 * out while nothing is open, and OnPageStateChangedAnimationFinished handles the return from a
 * battle before it asks for popups.
 */
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Events;

/// <summary>The home page of the battles that are open for a day or a week: a card for each way to play.</summary>
public sealed class MainEventPage : MainDialogPageBase<MainEventView>
{
    public override MainPageType PageType => MainPageType.EVENT;

    public override ResBar ResBarMask => ResBar.ResBarGem | ResBar.ResBarEnergy;

    /// <summary>The time left, and events that open and close meanwhile.</summary>
    protected override float RefreshInterval => 1;

    private static UserData Player => UserData.Current;

    public override ResBarStyle GetResBarStyle(ResBar rb) => ResBarStyle.BuyPrompt | ResBarStyle.ClickResponse;

    public override bool CanBecomeActivePage(bool byClick)
    {
        var events = KTableManager.GetEvent().LocalEventEntries;
        var isOpen = events.Any(row => Player.IsEventOpen(row.Id, UserData.ServerTs));
        // Only a click earns the hint, which names the lowest chapter among the events: chapters
        // 5, 3 and 8 give 3. DefaultIfEmpty keeps Min from throwing on an empty table.
        if (!isOpen && byClick && KTableManager.GetChapterByID(events.Select(row => row.Chapter).DefaultIfEmpty().Min()) is { } first)
        {
            GameUtils.Prompt("TID_CODE_EVENT_UNLOCK_TIPS", GameUtils.Localization(first.ChapterName));
        }

        return isOpen;
    }

    public override void OnPageStateChangedAnimationFinished()
    {
        if (initArgs is GameClearInfo info)
            WelcomeBack(info.Data.GameMode);
        // This is asked after WelcomeBack, which may just have opened the tower dialog.
        if (menuDialog.IsTopDialog)
            GetEventComp().Send(GameEvents.TriggerPopup.Create(PopupCondition.EVENT_IN, initArgs));
    }

    protected override void Refresh()
    {
        Show(view.itemDailyChallenge, GameMode.DailyChallenge);
        Show(view.itemMonsterTower, GameMode.Tower);
        Show(view.itemBossRush, GameMode.BossRush);
        // The notices read whether their cards are active, so the cards have to be shown first.
        view.towerAway.Show(GameMode.Tower, isOpen: view.itemMonsterTower.Node.ActiveSelf);
        view.bossesAway.Show(GameMode.BossRush, isOpen: view.itemBossRush.Node.ActiveSelf);
    }

    /// <summary>
    /// If several rows of a mode are open at once, the last in the table wins.
    /// </summary>
    private static KTableEvent.Entry? FindOpen(GameMode mode) =>
        KTableManager.GetEvent().FindByMode(mode).LastOrDefault(row => Player.IsEventOpen(row.Id, UserData.ServerTs));

    /// <summary>What a battle has brought home flies to its counters, and climbers are back in the tower.</summary>
    private static void WelcomeBack(GameMode mode)
    {
        // The tower dialog opens only if a tower is still open; the pending rewards are played for
        // each mode.
        if (mode == GameMode.Tower && FindOpen(mode) is { } tower)
            new MainMonsterTowerDialog(tower).Open();
        Player.PlayPendingAnim(GameUtils.ScreenCentre);
    }

    private static void Show(MainEventItemViewBase card, GameMode mode)
    {
        var row = FindOpen(mode);
        card.Node.SetActive(row != null);
        if (row != null && Player.CheckEventState(row.Id) is { } record)
            card.Show(row, record);
    }
}

[Layout("pages/MainEventPage")]
public sealed class MainEventView : DialogViewBase
{
    public required EventChallengeItemView itemDailyChallenge;
    public required EventMonsterTowerItemView itemMonsterTower;
    public required EventChallengeItemView itemBossRush;
    public required EventShutView towerAway;
    public required EventShutView bossesAway;
}
