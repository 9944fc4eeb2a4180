/*
 * Takes a battle from request to open screen. The events registered here lead to ToBattle, either
 * directly or through TryRestore, which first asks the player whether to go on with a saved run.
 * ToBattle records the entry and starts a preload routine, whose callback, OpenScreen, shows the
 * battle and marks it as running. LastGameClearInfo carries the result back: the exit event or the
 * settling of a saved run fills it, and TellWhereRewardsAre empties it. Preloaded resources are
 * held until the home menu has finished showing.
 */
using System.Globalization;
using Varrowmede.Ability;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Screen;
using Varrowmede.Battle.Terrain;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Meta.Items;
using Varrowmede.Net;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Tools.Editor;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene;

/// <summary>Opens every battle, and offers to go on with one that was interrupted.</summary>
public sealed class BattleLogic : KLogicBase
{
    private const int LettersOfId = 10;

    private readonly BattleResHolder resHolder = new();

    /// <summary>How the last battle ended, until somebody has looked after its rewards.</summary>
    public GameClearInfo? LastGameClearInfo { get; set; }

    /// <summary>
    /// Read anew at each use, so a change of the current user is followed.
    /// </summary>
    private static UserData Player => UserData.Current;

    /// <summary>Skills get ready beside the home screen, so that the first room doesn't wait for them.</summary>
    public override void OnGameStart() => Host.Service<SkillLibrary>().Prepare();

    /// <summary>Enters a battle that is paid for.</summary>
    public void ToBattle(BattleGameData data, bool restore)
    {
        if (!restore)
            CountEntry(data);
        // Must come after CountEntry, because it reports the count and the battle id written
        // there: with 2 entries stored, a new battle stores 3 and reports 3.
        Track(data);
        if (data.ShowLoading)
            GetEventComp().Send(GameEvents.ShowGameLoading.Create(enter: true, data.Chapter.ChapterName));
        KAudio.Instance.PrepareBGM(MusicOf(data));
        // The routine waits at least one tick before it calls back, so ToBattle returns before the
        // screen is open.
        StartRoutine(resHolder.Preload(data, () => OpenScreen(data, restore)));
    }

    /// <summary>Offers to go on with the saved battle. False when there is none that can go on.</summary>
    public bool TryRestore(object occasion)
    {
        switch (BattleSnapshot.Restore(occasion, out var data))
        {
            case BattleSnapshot.RestoreResult.OK:
                break;
            case BattleSnapshot.RestoreResult.BATTLE_OVER:
                return BringHome(data!, "TID_CODE_LAST_RUN_DESC");
            // The pattern also turns away null data. That case and the two excluded modes fall to
            // the default branch, which clears the save and shows nothing.
            case BattleSnapshot.RestoreResult.LOAD_FAILED when data is { GameMode: not (GameMode.TryEquipment or GameMode.Beginner) }:
                // The plain message comes only when BringHome had no rewards to show, so the
                // player doesn't get both.
                return BringHome(data, "TID_CODE_LAST_RUN_CLOSED") || KCommonMessageDialog.Tell("TID_CODE_LAST_RUN_CLOSED") != null;
            // The save is left alone here, unlike in the default branch, so that the right
            // occasion can still find it.
            case BattleSnapshot.RestoreResult.OTHER_OCCASION:
                return false;
            default:
                // an ending stays: the server may not have heard of its result yet
                BattleSnapshot.ClearSave();
                return false;
        }

        // Neither the mask nor the back key closes the box, since the saved run must be either
        // continued or given up.
        KCommonMessageDialog.Create(
            null, "TID_CODE_REPLAY_TITLE", canCloseByMask: false, canCloseByBackKey: false, Answer, overlay: false,
            ColoredButton.Create(ButtonName.BTN_RED, "TID_CODE_QUIT"),
            ColoredButton.Create(ButtonName.BTN_GREEN, "TID_UI_CONTINUE"))?.IsGreenSafe = true;
        return true;

        // Runs when a button is pressed, after TryRestore has already returned true.
        void Answer(ButtonName pressed, KCommonMessageDialog box)
        {
            var goesOn = pressed == ButtonName.BTN_GREEN;
            Tracking.Restore(goesOn, data!.RoomEntry.Id.ToString(CultureInfo.InvariantCulture));
            box.CloseDialog();
            if (goesOn)
                ToBattle(data, restore: true);
            else
                data.GiveUp();
        }
    }

    protected override void registerEvents()
    {
        base.registerEvents();
        var events = GetEventComp();
        events.Listen<GameEvents.StartBattle>(start => ToBattle(start.data, restore: false));
        // Passing restore as true skips CountEntry, so a test neither raises the chapter's count
        // nor gets a new battle id.
        events.Listen<GameEvents.TestBattleMap>(test => ToBattle(test.gameData, restore: true));
        events.Listen<GameEvents.ShowEditor>(ToEditor);
        events.Listen<GameEvents.DebugRestore>(occasion => TryRestore(occasion));
        events.Listen<GameEvents.EventTryRestoreDungeonBattle>(occasion => TryRestore(occasion));
        events.Listen<GameEvents.PopBattleRestore>(popup => popup.SetPopStatus(TryRestore(popup)));
        events.Listen<GameEvents.PopBagFullWhenExitBattle>(TellWhereRewardsAre);
        events.Listen<GameEvents.ShowMenuFinish>(resHolder.Free);
        // ToMenu sends this before it asks for the menu, so the result is already in place by
        // then.
        events.Listen<BattleEvents.BeforeBattleExit>(exit => LastGameClearInfo = exit.Info);
    }

    private void ToEditor()
    {
        KUIManager.Instance.ClearAllDialogs();
        new BattleDialogEditor().Open();
        GetEventComp().Send(GameEvents.HideGameLoading.CreatebyReason(nameof(ToEditor)));
    }

    /// <summary>
    /// Records a battle that is over without a result, or whose event is. True when there is something to show.
    /// </summary>
    private bool BringHome(BattleGameData data, string description)
    {
        LastGameClearInfo = Player.WithFlyAnim(GameUtils.ScreenCentre, _ => data.Settle(data.IsWon), manualPlay: true);
        // Without a result, with rewards that aren't kept or with an empty list, no dialog opens
        // and the answer is false.
        return LastGameClearInfo is { KeepsRewards: true, Rewards.Count: > 0 } && ItemClaimDialog.Show(
            LastGameClearInfo.Rewards, "TID_CODE_LAST_RUN_TITLE", description, playPendingAnim: true) != null;
    }

    private static void CountEntry(BattleGameData data)
    {
        var chapter = KeyOf(data);
        KLocalStorage.SetInt(LSKey.ENTER_CHAPTER, chapter, KLocalStorage.GetInt(LSKey.ENTER_CHAPTER, chapter) + 1);
        (data.Statistics.ChapterMonsterTotalNum, data.Statistics.ChapterPlayTime) = (0, 0);
        Player.BattleUuid = KPlatformUtils.GenUUID(LettersOfId);

        // it was saved when it was made, still without a name
        data.Save(data.LastSavePoint);
    }

    /// <summary>
    /// Preparing and playing both ask here, so the track that was prepared is the one that plays.
    /// </summary>
    private static string MusicOf(BattleGameData data) => TerrainTemplate.Load(data.MapResources).Music;

    private static void Track(BattleGameData data) => Tracking.EnterChapter(
        data.Statistics.ReviveCount,
        data.ChapterId,
        Player.HeroId,
        data.GetEquipments()[EquipmentPos.WEAPON].ItemId,
        Player.GetGem(),
        KLocalStorage.GetInt(LSKey.ENTER_CHAPTER, KeyOf(data)),
        Player.BattleUuid);

    /// <summary>
    /// Serves as a storage key, so it must read the same under every language setting.
    /// </summary>
    private static string KeyOf(BattleGameData data) => data.ChapterId.ToString(CultureInfo.InvariantCulture);

    private void TellWhereRewardsAre(GameEvents.PopBagFullWhenExitBattle popup)
    {
        if (LastGameClearInfo == null)
            return;

        // Cleared before the mail is checked, so one result leads to at most one message, even if
        // the popup is asked for again.
        LastGameClearInfo = null;
        // A missing mail logic yields null, which counts as no mail.
        if (KGameRuntime.Instance.GetLogic<MailLogic>()?.ContainMailWithType(SendMailType.BATTLE) != true)
            return;

        popup.SetPopStatus(true);
        KCommonMessageDialog.Tell("TID_CODE_BAG_FULL_TIPS");
    }

    private void OpenScreen(BattleGameData data, bool restore)
    {
        // Preload picks its layout by the same type test; change both together, or the wrong
        // screen is read ahead.
        if (data is BattleGameDataRL)
            KUIManager.Instance.ClearAllAndPushDialog<GameDialogRL>(Dialog.Game_DialogRL, screen => screen.Init(data, restore));
        else
            KUIManager.Instance.ClearAllAndPushDialog<GameDialogChapter>(Dialog.Game_Dialog, screen => screen.Init(data, restore));
        GetEventComp().Send(GameEvents.EnterBattle.Create(data));
        KAudio.Instance.StopBGM();
        KAudio.Instance.ResetBattleControl();
        KAudio.Instance.PlayBGM(MusicOf(data), KTableUtil.GameConfig.BattleBgmVolume);
        // Stays true until FinishBattle or ToMenu resets it.
        KGlobalValues.InBattle = true;
        ChapterStatistics.Instance.GetUserStatisticsById(data.ChapterId);
    }
}
