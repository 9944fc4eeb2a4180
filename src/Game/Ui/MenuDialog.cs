using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Net;
using Varrowmede.Player;
using Varrowmede.Util;
using static Varrowmede.Runtime.Events.GameEvents;

namespace Varrowmede.Ui;

/// <summary>The home screen: pages side by side, of which one is seen, and a tab for each.</summary>
public sealed partial class MenuDialog : KGameDialogBase<MenuView>
{
    /// <summary>Timers of the menu and its pages. They end with it.</summary>
    public KoraTimerRunner timerRunner => Node.GetOrAdd<KoraTimerRunner>();

    /// <summary>Pages mark their tabs here.</summary>
    public new MenuView view => base.view;

    /// <summary>A page is there to be seen.</summary>
    public bool IsDisplayed { get; private set; }

    public bool IsTopDialog => KUIManager.Instance.GetTop() == this;

    /// <summary>The current page declares its counters when it is shown.</summary>
    public override bool ChangeResBarOnPushDialog => false;

    public override ResBar ResBarMask =>
        view.mainUIRoot.ActiveSelf && CurrentPage is { } page ? page.ResBarMask : ResBar.ResNone;

    /// <summary>Energy grows by itself.</summary>
    protected override float RefreshInterval => 1;

    /// <summary>The menu, if there is one.</summary>
    public static MenuDialog? GetCurrent() => KUIManager.Instance.FindDialog<MenuDialog>();

    /// <summary>Builds the pages and tabs.</summary>
    public void Init()
    {
        for (var type = MainPageType.SHOP; type < MainPageType.COUNT; type++)
            AddPage(type);
        if (ProjectConfig.IsOpen(OpenParts.Town))
            AddPage(MainPageType.CITADEL);
    }

    /// <summary>Opens the page that somebody was brought here for.</summary>
    public void Show(IToMenuInfo? args)
    {
        ToPage(args?.ShowPage ?? MainPageType.BATTLE, animSwitch: false, args);
        if (CurrentPage == null)
            ToPage(MainPageType.BATTLE, animSwitch: false, args);
        if (IsDisplayed)
        {
            Host.Log.Error("MenuDialog", "DisplayDialog has been invoked");
            return;
        }

        IsDisplayed = true;

        // the page may have opened a dialog already, which has counters of its own or none
        if (IsTopDialog)
            GetEventComp().Send(ShowResBarAnim.Create(this, ResBarMask));
    }

    public override ResBarStyle GetResBarStyle(ResBar rb) => CurrentPage?.GetResBarStyle(rb) ?? ResBarStyle.Ignore;

    public override Action? GetResBarOverrideClickedHandle(ResBar rb) =>
        CurrentPage?.GetResBarOverrideClickedHandle(rb);

    public override Rect MatchIpxOrReturnTarget() => Node.Rect!;

    public override void OnPush() => CurrentPage?.OnPushPage();

    public override void OnPop() => CurrentPage?.OnPopPage();

    public override void OnLoseTop() => CurrentPage?.OnLostPageTop();

    public override void OnBecomeTop()
    {
        if (IsDisplayed)
            CurrentPage?.OnBecomePageTop();
    }

    /// <summary>Goes back to the battle page, and from there out of the game.</summary>
    public override void OnBackKey()
    {
        if (Node.Get<Group>() is { Interactable: false } || CurrentPage?.OnBackKey() == true)
            return;

        if (currentPageType != MainPageType.BATTLE)
            ToPage(MainPageType.BATTLE);
        else
            GetEventComp().Send(GameAskForQuit.Create());
    }

    /// <summary>Most of what a page offers has a price, so it hears Enter alone, and says itself what that does.</summary>
    public override void OnConfirmKey()
    {
        if (Host.Input.WentDown(Key.Enter))
            CurrentPage?.OnConfirmKey();
    }

    public override void DestroyDialog()
    {
        foreach (var page in pages)
            page.DestroyDialog();
        base.DestroyDialog();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        var events = GetEventComp();
        events.Listen<SwitchMenuPage>(wish => ToPage(wish.pageType));
        events.Listen<GotoDialog>(wish => GoToPage(wish.DialogType));
        events.Listen<HideUIRoot>(wish => view.UIRoot.SetActive(wish.hide));
        events.Listen<BuildingMoveMode>(OnBuildingMoveMode);
        events.Listen<LockMenuTouch>(wish => SetTouchEnabled(!wish.isLocked));
        GameUtils.AddListener(view.btnSetting, events.Send<GameSetting>);
        GameUtils.AddListener(view.btnHero, () => ToPage(MainPageType.TALENT));
    }

    /// <summary>Shows who plays, how far his talent has come, how much energy he has, and whether the settings have news.</summary>
    protected override void Refresh()
    {
        var player = UserData.Current;
        var talent = KTableManager.GetTalentByID(player.GetTalentStateByGroupId(player.SelectedTalentGroupId).TalentId);
        view.imgPortrait.Address = KTableManager.GetHeroByID(player.HeroId)?.PictureNormal ?? "";
        view.imgTalent.Address = talent?.TalentIcon ?? "";
        view.txtLevel.Value = $"{talent?.TalentLevel ?? 1}";
        view.settingTips.SetActive(KLoginLogic.ShouldShowSocialBindHint(KLoginLogic.SocialBindHintType.SETTING_BTN));

        var energy = player.GetEnergy(out var max, out _);
        view.btnBattleEffects[0].SetActive(energy < 1);
        view.btnBattleEffects[1].SetActive(energy > 0 && energy < max);
        view.btnBattleEffects[2].SetActive(energy >= max);

        for (var i = 0; i < pages.Count; i++)
            view.tabButtons[i].lockedMark.SetActive(!pages[i].CanBecomeActivePage(byClick: false));
    }

    private void AddPage(MainPageType type)
    {
        var (page, tab) = (CreatePage(type), view.tabButtons[pages.Count]);
        pages.Add(page);
        tab.Node.SetActive(true);
        tab.tabButtonsTips.SetActive(false);
        GameUtils.AddListener(tab.btn, () => ToPage(type));
        page.Init(this);
        page.Node.SetActive(false);
    }

    /// <summary>While a building is moved, nothing of the menu is in its way.</summary>
    private void OnBuildingMoveMode(BuildingMoveMode sent)
    {
        view.mainUIRoot.SetActive(!sent.moveMode);
        GetEventComp().Send(ShowResBarAnim.Create(this, ResBarMask));
    }
}

[Layout("Main_Dialog")]
public sealed class MenuView : DialogViewBase
{
    public required Node mainUIRoot;
    public required Node pageRoot;

    /// <summary>All that lies above the pages.</summary>
    public required Node UIRoot;

    public required List<MenuTabButton> tabButtons;

    /// <summary>How the battle tab looks without energy, with some, and with all of it.</summary>
    public required List<Node> btnBattleEffects;

    public required Button btnSetting;

    /// <summary>The red dot of the settings.</summary>
    public required Node settingTips;
    public required Button btnHero;
    public required Image imgPortrait;
    public required Image imgTalent;
    public required Text txtLevel;
}

/// <summary>A tab of the home menu.</summary>
public sealed class MenuTabButton : View
{
    /// <summary>Shown while another page is current.</summary>
    public required MenuTabFace normalRoot;

    public required MenuTabFace selectedRoot;

    /// <summary>The red dot.</summary>
    public required Node tabButtonsTips;

    public required Node lockedMark;

    public Button btn => Node.Get<Button>()!;

    /// <summary>For a page that is not what the layout takes it for.</summary>
    public void Rename(string icon, string name)
    {
        foreach (var face in (ReadOnlySpan<MenuTabFace>)[normalRoot, selectedRoot])
        {
            face.imgIcon.Address = icon;
            KLocalizeLabel.SetText(face.txtName, name);
        }
    }
}

public sealed class MenuTabFace : View
{
    public required Image imgIcon;
    public required Text txtName;
}
