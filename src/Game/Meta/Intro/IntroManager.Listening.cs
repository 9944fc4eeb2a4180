/*
 * Ties game events to the lessons. ListenEvents registers listeners that hand each event to
 * TryStartStep or TryEndStep with the one kind of trigger that may answer it, and these look
 * through the wired parts of the waiting or running step. Ending a step sends OnIntroStepFinished
 * a moment later, which comes back here and can begin the next one. Separate listeners store the
 * situations that conditions such as CheckIntroValue ask for.
 */
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Scene;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Intro;

/// <content>Which events lessons hear, and what they mean to them.</content>
public sealed partial class IntroManager
{
    public void ListenEvents()
    {
        RegisterStartTrigger<GameEvents.OnOpeningVideoFinished, IntroTriggerOpening>();
        RegisterStartTrigger<BattleEvents.OnEnterBeginnerBattleLevel, IntroTriggerBeginnerLvStart>();
        RegisterStartTrigger<BattleEvents.OnCanPickWeapon, IntroTriggerOnCanPickWeapon>();
        RegisterStartTrigger<BattleEvents.OnOpenGate, OnGateOpened>();
        RegisterStartTrigger<GameEvents.OnIntroStepFinished, OnStepFinished>();
        // One kind of trigger hears all four moments of a dialog, and its Matches decides which of
        // them counts. The lesson's own dialog cannot begin a step this way, since RunningStep is
        // set before it opens.
        RegisterStartTrigger<KUIEvents.DialogWillPush, OnDialogChanged>();
        RegisterStartTrigger<KUIEvents.DialogPushFinish, OnDialogChanged>();
        RegisterStartTrigger<KUIEvents.DialogWillPop, OnDialogChanged>();
        RegisterStartTrigger<KUIEvents.DialogPopFinish, OnDialogChanged>();
        RegisterStartTrigger<GameEvents.PopIntro, OnPageChanged>((popup, isStarted) => popup.SetPopStatus(isStarted));
        RegisterStartTrigger<GameEvents.BuildingUpgradeStateChanged, OnBuildingUpgradeFinished>();

        RegisterEndTrigger<GameEvents.OnClickIntroTarget, OnClickTarget>();
        // Two kinds of trigger share this event. Whichever matches first clears RunningStep, so
        // the other then finds nothing to end.
        RegisterEndTrigger<GameEvents.OnPointerUpIntroTarget, OnPointerUpTarget>();
        RegisterEndTrigger<GameEvents.OnPointerUpIntroTarget, OnPointerUpTargetDelay>();
        RegisterEndTrigger<GameEvents.OnClickIntroMask, OnClickMask>();
        RegisterEndTrigger<GameEvents.OnProduceStartOrComplete, OnForgeFinished>();

        // the last to listen hears first, and must not take the occasion from a step that is about to begin
        var events = GetEventComp();
        // While a step runs, TryStartStep returns before it calls onExec, so the popup would get
        // no answer without this.
        events.Listen<GameEvents.PopIntro>(popup =>
        {
            if (IntroRunning)
                popup.SetPopStatus(true);
        });
        events.Listen<GameEvents.BattleLoadingFinished>(battle =>
        {
            if (battle.data is BattleGameDataBeginner)
                VideoDialog.Pop();
        });
        // Registered after the start triggers and so heard before them: a condition checked on the
        // same DialogWillPush already finds the situation stored.
        ListenToHistory();
    }

    /// <summary>
    /// The constraint on TTrigger lets only a trigger that hears TEvent be paired with it; a wrong
    /// pair does not compile.
    /// </summary>
    private void RegisterStartTrigger<TEvent, TTrigger>(Action<TEvent, bool>? onExec = null)
        where TEvent : KGameEventWithoutPriority
        where TTrigger : Trigger, IHears<TEvent> =>
        GetEventComp().Listen<TEvent>(heard => TryStartStep<TEvent, TTrigger>(heard, onExec));

    private void RegisterEndTrigger<TEvent, TTrigger>()
        where TEvent : KGameEventWithoutPriority
        where TTrigger : Trigger, IHears<TEvent> =>
        GetEventComp().Listen<TEvent>(TryEndStep<TEvent, TTrigger>);

    /// <summary>Remembers which situations the player has met: some lessons ask for them.</summary>
    private void ListenToHistory()
    {
        var events = GetEventComp();
        events.Listen<GameEvents.OnMenuPageWillChange>(change => Remember(SaveStates.HERO_PAGE_OPENED, change.to == MainPageType.HERO));
        events.Listen<KUIEvents.DialogWillPush>(push =>
            Remember(SaveStates.CHAPTER_RWD_OPEND, push.dialog.DialogName == Dialog.Main_Chapter_Reward_Dialog));
        events.Listen<GameEvents.OnMasterBtnClicked>(() => Remember(SaveStates.MASTER_BTN_CLICKED));
        events.Listen<GameEvents.OnTalentBtnClicked>(() => Remember(SaveStates.TALENT_BTN_CLICKED));
        events.Listen<GameEvents.OnEquipmentDetailBtnClicked>(() => Remember(SaveStates.EQUIPMENT_DETAIL_BTN_CLICKED));
        // Stored as soon as production starts, not when the piece is finished.
        events.Listen<GameEvents.OnForgeStartProduce>(() => Remember(SaveStates.FORGE_SUCCEED));
        events.Listen<GameEvents.OnWorkshopStartProduce>(() => Remember(SaveStates.WORKSHOP_UPGRADE_SUCCEED));
        events.Listen<GameEvents.EnterBattle>(battle =>
            Remember(SaveStates.BATTLE_PLAYED, battle.data.GameMode != GameMode.Beginner));
        // A dash in the beginner battle, or in a room without monsters, leaves no trace.
        events.Listen<BattleEvents.TryGetChargeImmueTimeLength>(dash => Remember(
            SaveStates.DASHED, dash.timer.Owner.Battle.BattleGameData is BattleGameDataRL run && run.GetCurrentRoom().IsMonsterRoom));
        events.Listen<GameEvents.OnForgeBuild>(() => Remember(SaveStates.FORGE_BUILT));
    }

    /// <summary>
    /// Only ever adds: a false isMet does not take back what is stored, and a repeated event stores
    /// nothing twice.
    /// </summary>
    private void Remember(SaveStates state, bool isMet = true)
    {
        if (isMet && !Player.IntroSaveState((int)state))
            Player.AddIntroSaveState((int)state);
    }
}
