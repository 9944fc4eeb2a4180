using System.Numerics;
using Varrowmede.Battle;
using Varrowmede.Battle.Drops;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Npc;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Screen;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Intro;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Tools;

/// <summary>How a run went and ended: where, after how long, and what the player has more than before.</summary>
/// <param name="Deals">What the characters on the way took and gave.</param>
/// <param name="Floors">Those on which he fought.</param>
public sealed record RunReport(
    bool IsWon, int Floor, float Minutes, RunPace Pace, IReadOnlyDictionary<string, int> Rewards, IReadOnlyList<Deal> Deals,
    IReadOnlyList<FloorTry> Floors);

/// <summary>
/// Plays whole runs as a player does: with the stick and the buttons, from the home screen and back to it. It never looks
/// away for long, so a screen that leads nowhere ends in a <see cref="TimeoutException"/>. With every run he plays better.
/// </summary>
/// <param name="isThrifty">Never pays gems to get up again.</param>
/// <param name="advance">Lets a tick pass in its own way, such as in a window.</param>
/// <param name="runsPlayed">What he has learnt before.</param>
public sealed class RunBot(bool isThrifty = false, Action? advance = null, int runsPlayed = 0)
{
    /// <summary>Seconds between two decisions.</summary>
    public const float Interval = 0.1f;

    private const float BetweenTaps = 0.5f;

    /// <summary>After so many runs he has learnt half of what he can.</summary>
    private const float HalfOfLearning = 4;

    private const float LongestRun = 3600;
    private const float LongestStandstill = 120;

    private static readonly (Key Key, Vector2 Way)[] Stick =
        [(Key.W, Vector2.UnitY), (Key.S, -Vector2.UnitY), (Key.D, Vector2.UnitX), (Key.A, -Vector2.UnitX)];

    /// <summary>What leads out of the game or costs something.</summary>
    private static readonly string[] Avoided = ["btnQuit", "btnRv", "btnAd", "btnShare", "btnHome", "btnRed", "btnPurchase"];

    private readonly Host host = Host.Current;
    private readonly HashSet<Key> held = [];
    private readonly RunPace pace = new();
    private readonly GuestBook guests = new();
    private List<FloorTry> floors = [];
    private int runsPlayed = runsPlayed;
    private RunPilot? pilot;
    private BattleScene? scene;
    private GameClearInfo? result;
    private double nextDecision;
    private double nextTap;
    private (string Place, double Since) standstill = ("", 0);

    private static UserData Player => UserData.Current;

    /// <summary>Plays the newest chapter once. The player stands on the home screen, also afterwards.</summary>
    /// <param name="place">Begins this chapter or level instead, whether it is open yet or not.</param>
    public RunReport Play(int place = 0)
    {
        if (place != 0)
            host.Service<KEventManager>().Send(BattleOf(place));

        var before = ThingsOf(Player);
        var end = host.Time.Now + LongestRun;
        var ear = host.Service<KEventManager>().Listen<BattleEvents.BeforeBattleExit>(Remember, host.Root);
        (result, floors) = (null, []);
        while (result == null || !IsAtHome)
        {
            if (host.Time.Now > end)
                throw new TimeoutException($"the run has no end: {standstill.Place}");
            Step();
        }

        host.Service<KEventManager>().RemoveListener(ear);
        runsPlayed++;
        foreach (var floor in floors)
            floor.IsPassed = result.IsWon || floor != floors[^1];
        var data = result.Data;
        return new RunReport(
            result.IsWon,
            data.RoomEntry.LevelProgress,
            data.Statistics.ChapterPlayTime / 60,
            pace,
            ThingsOf(Player).Where(thing => thing.Value > before.GetValueOrDefault(thing.Key))
                .ToDictionary(
                    thing => GameUtils.Localization(KTableManager.GetItemByID(thing.Key)!.Title),
                    thing => thing.Value - before.GetValueOrDefault(thing.Key)),
            guests.Deals,
            floors);
    }

    /// <summary>Plays on for one tick, wherever the player is.</summary>
    public void Step()
    {
        Decide();
        if (advance == null)
            host.Tick();
        else
            advance();
    }

    /// <summary>The order to begin a chapter or level, whether it is open yet or not.</summary>
    public static GameEvents.StartBattle BattleOf(int place)
    {
        var level = KTableManager.GetChapterLevelByID(place);
        var chapter = KTableManager.GetChapterByID(level?.ChapterId ?? place)
            ?? throw new ArgumentException($"there is no chapter or level {place}.");
        if (chapter.GameMode == GameMode.ChapterMaster || !BattleUtils.NeedRecordExInfos(chapter.GameMode))
            return GameEvents.StartBattle.Create(chapter.GameMode, chapter.Id);

        var row = KTableManager.GetEvent().Entries.FirstOrDefault(row => row.GetRelatedChapterEntry() == chapter);
        var record = Player.GetBattleRecordExById(row?.Id ?? 0);
        record.ProgressId = level?.LevelProgress ?? record.ProgressId;
        return GameEvents.StartBattle.SimpleEvent(chapter.GameMode, record);
    }

    /// <summary>Whoever plays a later chapter has been through those before it, and is offered what they have opened.</summary>
    public static void WinAllBefore(int chapter)
    {
        var bosses = KTableManager.GetMapRoom().Entries.Where(room => room.RoomType == RoomType.BOSS);
        foreach (var boss in bosses.Where(boss => boss.GameMode == GameMode.Roguelike && boss.ChapterId < chapter))
            Player.OnMainlineBattleFinished(succ: true, boss);
    }

    private static bool IsAtHome => KUIManager.Instance.GetTop() is { DialogName: Dialog.Main_Dialog };

    /// <summary>Whatever a run can bring home.</summary>
    private static Dictionary<int, int> ThingsOf(UserData player) => KTableManager.GetItem().Entries
        .Where(item => item.Id == Currency.GEM || item.Type is ItemType.MATERIAL or ItemType.BLUEPRINT)
        .ToDictionary(item => item.Id, item => player.GetItemCountByItemId(item.Id));

    private void Remember(BattleEvents.BeforeBattleExit exit) => result = exit.Info;

    private void Decide()
    {
        if (host.Time.Now < nextDecision)
            return;

        nextDecision = host.Time.Now + Interval;
        if (KUIManager.Instance.GetTop() is not { } top)
            return;

        // the battle stands still until the server has saved, which takes real time
        if (top is GameDialog { Scene.PauseUpdate: true })
        {
            standstill = (standstill.Place, host.Time.Now);
            return;
        }

        Watch(top);
        if (scene is { IsAlive: true } && result == null)
            pace.Count(Interval, scene, top);
        if (scene is BattleSceneRL { IsAlive: true, Monsters.Count: > 0, BattleGameDataRoguelike: { } run }
            && run.GetCurrentRoom().IsMonsterRoom && floors.LastOrDefault()?.Floor != run.CurrentLayerIndex)
            floors.Add(FloorTry.Of(run));
        guests.Watch(scene);
        if (top is GameDialog { Scene: { } running })
        {
            PlayOn(running);
            return;
        }

        Walk(Vector2.Zero);
        if (host.Time.Now < nextTap)
            return;

        if (top is MainIntroDialog lesson)
            Tap(lesson.Target?.Node ?? lesson.Node);
        else
            TapSomething(top);
    }

    private void PlayOn(BattleScene running)
    {
        if (scene != running)
            (scene, pilot) = (running, RunPilot.For(running, runsPlayed / (runsPlayed + HalfOfLearning)));
        Walk(pilot!.Steer());
        if (pilot.WantsDash)
            Press(Key.Space);
        if (host.Time.Now < nextTap)
            return;

        var buttons = ButtonsOf(KUIManager.Instance.GetTop()!);
        if (buttons.Find(IsOfferInRoom) is { } offer)
        {
            if (offer.Node.Name != "pickUpWeaponBtn" || WantsWeapon(running))
                Tap(offer.Node);
            pilot.MarkVisited();
        }
        else if (HasBetterWeapon(running) && buttons.Find(button => button.Node.Name == "exchangeWeaponBtn") is { } exchange)
        {
            Tap(exchange.Node);
        }
    }

    /// <summary>He shoots better than he fences, and trusts in what is well made.</summary>
    private static (bool IsShooting, int Quality) WorthOf(int weapon) =>
        (KTableUtil.GetWeaponByItemId(weapon)?.Type != WeaponType.MELEE, KTableManager.GetItemByID(weapon)?.Quality ?? 0);

    private static bool HasBetterWeapon(BattleScene running) =>
        running is BattleSceneRL { AllMonsterDied: true, BattleGameDataRoguelike: { } run }
        && run.GetWeapons().Any(weapon => IsBetter(weapon.ItemId, run));

    /// <summary>One with which he would rather fight lies here, or he has a pocket left for it.</summary>
    private static bool WantsWeapon(BattleScene running) =>
        running is not BattleSceneRL { BattleGameDataRoguelike: { } run }
        || run.HasPocket
        || running.ThisLvObjectRoot.FindAll<AutoResponseEffect>().Exists(thing => thing.IsWeapon && IsBetter(thing.ItemEntry.Id, run));

    private static bool IsBetter(int weapon, BattleGameDataRL run) => WorthOf(weapon).CompareTo(WorthOf(run.GetWeapons()[^1].ItemId)) > 0;

    private static bool IsOfferInRoom(Button button) => button.Node.Name is "npcInteractiveBtn" or "pickUpWeaponBtn";

    private void Walk(Vector2 way)
    {
        foreach (var (key, side) in Stick)
        {
            var isHeld = Vector2.Dot(way, side) > 0.38f;
            if (isHeld && held.Add(key))
                host.Input.Press(key);
            else if (!isHeld && held.Remove(key))
                host.Input.Release(key);
        }
    }

    /// <summary>
    /// Presses the button that starts a run where there is one, else any that the dialog offers, or Enter. He takes no task that
    /// comes with a handicap.
    /// </summary>
    private void TapSomething(KGameDialogBase dialog)
    {
        // a lesson may have left him on another page of the home screen
        if (dialog is MenuDialog { currentPageType: not MainPageType.BATTLE })
        {
            Strike(Key.Back);
            return;
        }

        var buttons = ButtonsOf(dialog);
        if (dialog is MapTaskDialog { Task: { Row.ExtraLimit: not 0, Info.Stage: BattleTaskState.OFFERED } }
            && buttons.Find(button => button.Node.Name == "btnClose") is { } refusal)
        {
            Tap(refusal.Node);
            return;
        }

        if (dialog.DialogName == Dialog.Main_Dialog)
            buttons.RemoveAll(button => button.Node.Name != "btnPlay" && button.Node.Parent?.Name != "btnPlay");
        // each detail leads to others: whoever follows them never comes back
        if (dialog.DialogName == Dialog.Main_Common_Detail_Dialog)
            buttons.RemoveAll(button => button.Node.Name != "btnConfirm");
        var choice = GameUtils.Rng.Next(buttons.Count + 1);
        if (choice < buttons.Count)
            Tap(buttons[choice].Node);
        else
            Strike(Key.Enter);
    }

    private void Strike(Key key)
    {
        Press(key);
        nextTap = host.Time.Now + BetweenTaps;
    }

    private void Press(Key key)
    {
        host.Input.Press(key);
        host.Input.Release(key);
    }

    private List<Button> ButtonsOf(KGameDialogBase dialog) =>
        dialog.Node.FindAll<Button>().FindAll(button => button.CanInteract && !Avoided.Contains(button.Node.Name)
            && !(isThrifty && button.Node.Name is "gemButton" or "reviveBtn"));

    private void Tap(Node node)
    {
        host.Input.Tap(node);
        nextTap = host.Time.Now + BetweenTaps;
    }

    /// <summary>Notices when nothing changes any more.</summary>
    private void Watch(KGameDialogBase top)
    {
        var place = $"{top.DialogName} {scene?.BattleGameData.RoomEntry.Id} {scene?.Phase} "
            + $"{scene?.Monsters.Count} {scene?.Monsters.Sum(monster => monster.Life?.CurrentHp)} {scene?.PlayerHp}";
        if (place != standstill.Place)
            standstill = (place, host.Time.Now);
        else if (host.Time.Now - standstill.Since > LongestStandstill)
        {
            var monsters = string.Join(' ', scene?.Monsters.Select(Describe) ?? []);
            throw new TimeoutException(
                $"nothing has happened for {LongestStandstill} s: {place}, the hero at {scene?.Player?.Position}, {monsters}");
        }
    }

    private static string Describe(Creature monster) =>
        $"{(monster.Property as MonsterProperty)?.ConfigEntry.Id} {monster.BattleObjectState} "
        + $"with {monster.Life?.CurrentHp} at {monster.Position}";
}
