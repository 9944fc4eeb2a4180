using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Scene.Modes;
using Varrowmede.Data;
using Varrowmede.Meta.Guild;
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
public sealed partial class MainPreparePage : MainDialogPageBase<MainPrepareView>
{
    private const string LockReason = "prepare popup";
    private const float ArrivalPause = 0.1f;

    private int selectedChapter;

    /// <summary>When the player was greeted last: it happens once a day.</summary>
    private long greeted = UserData.ServerTs;

    public override MainPageType PageType => MainPageType.BATTLE;

    public override ResBar ResBarMask => ResBar.ResBarGem | ResBar.ResBarEnergy;

    public GameMode CurrentMode { get; private set; } = GameMode.Roguelike;

    public MainPrepareView View => view;

    private static UserData Player => UserData.Current;

    private static int EnterEnergy => KTableUtil.GameConfig.EnterEnergy;

    private bool IsLocked => ChapterListAdapter.ChapterItemLockVisible(CurrentMode, selectedChapter);

    /// <summary>Asked before a battle of an event: a hero may go as he stands.</summary>
    public static void CheckEquipment(Action? canEnterHandle) => canEnterHandle?.Invoke();

    public override ResBarStyle GetResBarStyle(ResBar rb) => ResBarStyle.BuyPrompt | ResBarStyle.ClickResponse;

    public override void Init(MenuDialog parent)
    {
        base.Init(parent);
        view.adapter.Init(this);
        GameUtils.AddListener(view.btnPlay.button, Play);
        view.guildDoor.Node.SetActive(ProjectConfig.IsOpen(OpenParts.Guild));
        view.guildHelp.Node.SetActive(ProjectConfig.IsOpen(OpenParts.Guild));
        ListenToMasterButtons();
        menuDialog.timerRunner.Schedule(0, ScheduleMasterModeTicket, callOnInit: true);
        menuDialog.timerRunner.Schedule(1, _ => GreetNewDay());
    }

    public override void OnPageStateChangedAnimationStart() => SwitchMode(
        GameMode.Roguelike, ValidChapterId(GameMode.Roguelike, KLocalStorage.GetInt(LSKey.LAST_NORMAL_CHAPTER)),
        withAnimation: false);

    public override void OnPageStateChangedAnimationFinished()
    {
        if (initArgs is GameClearInfo { Data: BattleGameDataDungeon })
            new GuildDialog(GuildDialog.Tab.Activity).Open();

        // what a run has brought home flies to its counters first: who leaves at once would never see them move
        if (initArgs is GameClearInfo)
            Player.PlayPendingAnim(GameUtils.ScreenCentre);
        StartRoutine(view.adapter.TryPlayUnlockAnim(TriggerPopUp));
    }

    /// <summary>Shows the chapters of a mode, with one of them in the middle.</summary>
    public void SwitchMode(GameMode mode, int targetChapter, bool withAnimation)
    {
        CurrentMode = mode;
        if (mode == GameMode.ChapterMaster)
            GetEventComp().Send(GameEvents.OnMasterBtnClicked.Create());

        UpdateModeHints();
        UpdateSwitchButtonSprite(withAnimation);
        PlayAnimation(mode == GameMode.Roguelike ? "Main_prepare_change_normal" : "Main_prepare_change_master");
        ShowModeTips();
        view.adapter.InitItems(targetChapter);
        OnSelectChapter(targetChapter);
    }

    /// <summary>A chapter has come to rest in the middle.</summary>
    public void OnSelectChapter(int chapter)
    {
        selectedChapter = view.btnChapterReward.ChapterId = chapter;
        ShowDots();

        view.txtLocked.Node.SetActive(IsLocked);
        if (IsLocked)
            ShowWhyLocked();

        UpdatePlayAndBuyTimeBtn();
    }

    public override void OnConfirmKey()
    {
        if (view.btnPlay.button.CanInteract)
            view.btnPlay.button.Click();
    }

    public void OnBeginDrag()
    {
        view.txtLocked.Node.SetActive(false);
        view.btnPlay.Node.SetActive(false);
        HideMasterButtons();
    }

    public void OnEndDrag() => UpdateSwitchButtonSprite(withAnimation: false);

    /// <summary>Tells what the workshop has made for the next run.</summary>
    protected override void Refresh()
    {
        var weapon = Player.Workshop.GetCraftedWeapon();
        view.readyWeapon.SetActive(weapon != null);
        if (KTableManager.GetItemByID(weapon?.WeaponId ?? 0) is not { } row)
            return;

        view.imgReadyWeapon.Address = row.Icon;
        view.txtReadyWeapon.Value = GameUtils.Localization("TID_UI_WEAPON_READY", GameUtils.Localization(row.Title));
    }

    private static int ValidChapterId(GameMode mode, int id)
    {
        var chapters = KTableManager.GetChapter();
        return Math.Clamp(id, chapters.GetFirstChapter(mode)?.Id ?? 0, chapters.GetFinalChapter(mode)?.Id ?? 0);
    }

    private void ShowDots() => GameUtils.CreateWithTemplate(
        KTableManager.GetChapter().GetChaptersByMode(CurrentMode), view.dot, view.dots,
        (chapter, dot, _) => dot.Show(chapter.Id == selectedChapter));

    /// <summary>Names the floor of the chapter before that opens this one.</summary>
    private void ShowWhyLocked()
    {
        if (CurrentMode != GameMode.Roguelike)
        {
            KLocalizeLabel.SetText(view.txtLocked, "TID_CODE_MASTER_CHAPTER_LOCKED");
            return;
        }

        var before = KTableManager.GetChapterByID(selectedChapter - 1);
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
            case OtaState.OK when CostsEnergy && Player.GetEnergy() < EnterEnergy:
                MainBuyEnergyDialog.ShowBuyEnergyDialog();
                break;
            case OtaState.OK when CurrentMode == GameMode.Roguelike:
                EnterBattle(useTicket: false);
                break;
            case OtaState.OK when UserData.GetMasterModeTicketInfo() is { } ticket:
                EnterMasterMode(ticket);
                break;
        }
    }

    /// <param name="useTicket">Whether gems have been paid in place of the energy.</param>
    private void EnterBattle(bool useTicket)
    {
        if (KTableManager.GetChapterByID(selectedChapter)?.GameMode != CurrentMode)
            return;

        Player.TryBeginFight(CurrentMode, selectedChapter, useTicket, _ =>
        {
            GetEventComp().Send(GameEvents.StartBattle.Create(CurrentMode, selectedChapter));
            KLocalStorage.SetInt(
                CurrentMode == GameMode.Roguelike ? LSKey.LAST_NORMAL_CHAPTER : LSKey.LAST_MASTER_CHAPTER, selectedChapter);
            KLocalStorage.SetInt(LSKey.LAST_PALYED_BATTLE_MODE, (int)CurrentMode);
        });
    }

    /// <summary>Whoever stays up over the end of a day gets what awaits others when they come in the morning.</summary>
    private void GreetNewDay()
    {
        if (!Player.DailyMission.IsOfToday || Player.NotReset(greeted)
            || !IsActivePage || !menuDialog.IsTopDialog || menuDialog.PageSwitching
            || KUIManager.Instance is not { HearsKeys: true, PromptLayer.RewardsFly: false })
            return;

        greeted = UserData.ServerTs;
        GameUtils.Prompt("TID_UI_NEW_DAY");
        GetEventComp().Send(GameEvents.TriggerPopup.Create(PopupCondition.ENTER_GAME, null));
    }

    /// <summary>Lets dialogs open by themselves, unless the player has opened one meanwhile.</summary>
    private void TriggerPopUp()
    {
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
