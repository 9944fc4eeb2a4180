using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Shop;
using Varrowmede.Net;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Progression;

/// <summary>The home page on which the player lands: he picks a chapter and starts a run.</summary>
public sealed class MainPreparePage : MainDialogPageBase<MainPrepareView>
{
    private const string LockReason = "prepare popup";
    private const float ArrivalPause = 0.1f;

    private int selectedChapter;

    public override MainPageType PageType => MainPageType.BATTLE;

    public override ResBar ResBarMask => ResBar.ResBarGem | ResBar.ResBarEnergy;

    public GameMode CurrentMode { get; private set; } = GameMode.Roguelike;

    public MainPrepareView View => view;

    private static UserData Player => KGameRuntime.Instance.UserData;

    private static int EnterEnergy => KTableUtil.GameConfig.EnterEnergy;

    public override ResBarStyle GetResBarStyle(ResBar rb) => ResBarStyle.BuyPrompt | ResBarStyle.ClickResponse;

    public override void Init(MenuDialog parent)
    {
        base.Init(parent);
        view.adapter.Init(this, CurrentMode);
        GameUtils.AddListener(view.btnPlay.button, Play);
        menuDialog.timerRunner.Schedule(1, _ => UpdateBattleBtnEffect(), callOnInit: true);
    }

    public override void OnPageStateChangedAnimationStart() =>
        SwitchMode(GameMode.Roguelike, ValidChapterId(GameMode.Roguelike, KLocalStorage.GetInt(LSKey.LAST_NORMAL_CHAPTER)));

    public override void OnPageStateChangedAnimationFinished() => StartRoutine(view.adapter.TryPlayUnlockAnim(TriggerPopUp));

    /// <summary>A chapter has come to rest in the middle.</summary>
    public void OnSelectChapter(int chapter)
    {
        selectedChapter = chapter;
        ShowDots();
        var isLocked = ChapterListAdapter.ChapterItemLockVisible(CurrentMode, chapter);
        view.txtLocked.Node.SetActive(isLocked);
        if (isLocked)
            ShowWhyLocked(chapter);

        view.btnPlay.Node.SetActive(!isLocked);
        view.btnPlay.content!.Value = Currency.ShowCurrencyCount(EnterEnergy);
    }

    public void OnBeginDrag()
    {
        view.txtLocked.Node.SetActive(false);
        view.btnPlay.Node.SetActive(false);
    }

    private static int ValidChapterId(GameMode mode, int id)
    {
        var chapters = KTableManager.GetChapter();
        return Math.Clamp(id, chapters.GetFirstChapter(mode)?.Id ?? 0, chapters.GetFinalChapter(mode)?.Id ?? 0);
    }

    /// <summary>The tab glows by how much energy there is.</summary>
    private void UpdateBattleBtnEffect()
    {
        var energy = Player.GetEnergy(out var max, out _);
        var effects = menuDialog.BattleEffects;
        effects[0].SetActive(energy < 1);
        effects[1].SetActive(energy > 0 && energy < max);
        effects[2].SetActive(energy >= max);
    }

    private void SwitchMode(GameMode mode, int targetChapter)
    {
        CurrentMode = mode;
        PlayAnimation("Main_prepare_change_normal");
        view.adapter.InitItems(targetChapter);
        OnSelectChapter(targetChapter);
    }

    private void ShowDots() => GameUtils.CreateWithTemplate(
        KTableManager.GetChapter().GetChaptersByMode(CurrentMode), view.dot, view.dots,
        (chapter, dot, _) => dot.Show(chapter.Id == selectedChapter));

    /// <summary>Names the floor of the chapter before that opens this one.</summary>
    private void ShowWhyLocked(int chapter)
    {
        var before = KTableManager.GetChapterByID(chapter - 1);
        var floor = KTableManager.GetMapTerrainByID(before?.UnlockFloor ?? 0);
        KLocalizeLabel.SetText(
            view.txtLocked, "TID_CODE_CHAPTER_LOCKED_TIPS", GameUtils.Localization(before?.ChapterName ?? ""), floor?.Floor ?? 0);
    }

    private void Play()
    {
        switch (OtaManager.Instance.QueryOtaStateByChapterId(selectedChapter).State)
        {
            case OtaState.PENDING or OtaState.FAILED:
                OtaManager.Instance.MoveToFront(selectedChapter);
                break;
            case OtaState.OK when Player.GetEnergy() < EnterEnergy:
                MainBuyEnergyDialog.ShowBuyEnergyDialog();
                break;
            case OtaState.OK:
                EnterBattle();
                break;
        }
    }

    private void EnterBattle()
    {
        if (KTableManager.GetChapterByID(selectedChapter)?.GameMode != CurrentMode)
            return;

        Player.TryBeginFight(CurrentMode, selectedChapter, useTicket: false, _ =>
        {
            GetEventComp().Send(GameEvents.StartBattle.Create(CurrentMode, selectedChapter));
            KLocalStorage.SetInt(LSKey.LAST_NORMAL_CHAPTER, selectedChapter);
            KLocalStorage.SetInt(LSKey.LAST_PALYED_BATTLE_MODE, (int)CurrentMode);
        });
    }

    /// <summary>Lets dialogs open by themselves, unless the player has opened one meanwhile.</summary>
    private void TriggerPopUp()
    {
        // what a run has brought home flies to its counters
        if (initArgs is GameClearInfo)
            Player.PlayPendingAnim(GameUtils.ScreenCentre);
        if (!menuDialog.IsTopDialog)
            return;

        if (initArgs is LoginToMenuInfo)
        {
            GetEventComp().Send(GameEvents.LockMenuTouch.Create(true, LockReason));
            this.Delay(ArrivalPause, () =>
            {
                GetEventComp().Send(GameEvents.LockMenuTouch.Create(false, LockReason));
                GetEventComp().Send(GameEvents.TriggerPopup.Create(PopupCondition.ENTER_GAME, null));
            });
            return;
        }

        // whoever comes neither from the login nor by a tab has just fought
        var occasion = initArgs != null ? PopupCondition.COMPLETE_FIGHT : PopupCondition.PREPARE_IN;
        GetEventComp().Send(GameEvents.TriggerPopup.Create(occasion, initArgs));
    }
}

[Layout("pages/MainPreparePage")]
public sealed class MainPrepareView : DialogViewBase
{
    public required Node bgRoot;

    /// <summary>One thing in the landscape that is a picture.</summary>
    public required Node decorationItem;
    public required ChapterListAdapter adapter;
    public required Node dots;
    public required Toggle dot;
    public required Text txtLocked;
    public required ComplexButtonBinder btnPlay;
}
