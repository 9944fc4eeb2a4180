/*
 * Runs the hero page of the menu. Init wires buttons and events, OnPageStateChanged prepares or
 * resets the state when the page comes and goes, and Refresh draws model, power, places and bag
 * from it. showsTalents and newBadge steer what is seen, so the methods that the buttons call set
 * them first and then ask for Redraw. The places seen open live in local storage and lag behind
 * the real unlocks until the page's animation has finished. Wearing and taking off arrive as
 * events and run inside PowerTips.Tell.
 */
using Varrowmede.Battle.Entity;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Heroes;
using Varrowmede.Meta.Intro;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Meta.Gear;

/// <summary>
/// The home page of the chosen hero: what he wears, how strong that makes him, and the bag. His talents, whose place in the
/// menu it takes, open within it.
/// </summary>
public sealed class HeroPage : MainDialogPageBase<HeroPageView>
{
    private const float DotInterval = 0.1f;
    /// <summary>
    /// INCLUDE_WEARED is not among them: what is worn has its place in the slots.
    /// </summary>
    private const BagFilter Shown = BagFilter.TYPE_EQUIPMENT | BagFilter.TYPE_ALLOY | BagFilter.TYPE_COMMON;

    private bool showsTalents;

    /// <summary>A badge that waits for the player to say which of two it replaces.</summary>
    private GameItem? newBadge;

    public override MainPageType PageType => MainPageType.TALENT;

    public override ResBar ResBarMask => ResBar.ResBarGem;

    private static UserData Player => UserData.Current;

    /// <summary>
    /// Serves as the id of a map terrain row, from which ToWorkbench reads chapter and floor.
    /// </summary>
    private static int WorkbenchFloor => KTableUtil.GameConfig.EquipmentQualityUnlockChapterLevel;

    /// <summary>The places that the player has seen open.</summary>
    private static HashSet<EquipmentPos> SeenOpen
    {
        // Kept as enum names parted by blanks, so the names of EquipmentPos are part of the saved
        // data: Enum.Parse throws on a name it doesn't know. Empty entries are dropped before they
        // reach it.
        get => [.. KLocalStorage.GetString(LSKey.EQUIPMENT_UNLOCK).Split(' ').Where(name => name != "").Select(Enum.Parse<EquipmentPos>)];
        set => KLocalStorage.SetString(LSKey.EQUIPMENT_UNLOCK, string.Join(' ', value));
    }

    /// <summary>The places in the order of the view's slots.</summary>
    private static IEnumerable<EquipmentPos> Places => Enum.GetValues<EquipmentPos>()[(int)EquipmentPos.WEAPON..(int)EquipmentPos.BADGE];

    /// <summary>
    /// What the player's progress opens now, whether or not he has seen it. Places stops before
    /// BADGE itself, since a range leaves out its end.
    /// </summary>
    private static IEnumerable<EquipmentPos> OpenPlaces => Places.Where(pos => Player.Equipment.IsEquipmentPosUnlocked(pos, out _));

    public override ResBarStyle GetResBarStyle(ResBar rb) =>
        rb == ResBar.ResBarGem ? ResBarStyle.BuyPrompt | ResBarStyle.ClickResponse : base.GetResBarStyle(rb);

    /// <summary>What is worn at a place, for lessons.</summary>
    public BagItemIcon? GetEquipmentSlotIcon(EquipmentPos pos) =>
        SlotOf(pos).worn is { Node.ActiveSelf: true } icon ? icon : null;

    /// <summary>A piece in the bag, for lessons.</summary>
    public BagItemIcon? GetEquipmentIconByBagId(int bagId) => view.scrollAdapter.GetEquipmentIconByBagId(bagId);

    public override void Init(MenuDialog parent)
    {
        base.Init(parent);
        // The tab sits at the number of PageType, and gets the hero's icon and name here.
        parent.view.tabButtons[(int)PageType].Rename("ui/icon-tab-hero", "TID_UI_TAB_HERO");
        var events = GetEventComp();
        events.Listen<GameEvents.WearOrTakeOffEquipment>(OnWearOrTakeOff);
        // A wish to hide becomes null, which ends the question.
        events.Listen<GameEvents.OnChangeBadgeArrowVisible>(wish => AskWhichBadge(wish.IsShow ? wish.NewItem : null));
        events.Listen<GameEvents.OnBagItemSelected>(OnBagTapped);
        events.Listen<GameEvents.ShowPowerTips>(change =>
        {
            // Only a gain through equipment is celebrated: from 500 to 520 the hero cheers, from
            // 520 to 500 he doesn't.
            if (change.isWearOrTakeOffEquipment && change.newPower > change.oldPower)
                view.uiModel.Celebrate();
        });
        events.Listen<UserDataEvents.OnTalentUpgradedEvent>(sent =>
            view.uiModel.Celebrate(TalentGains.Title(KTableManager.GetTalentByID(sent.talentId))));
        GameUtils.AddListener(view.btnDetail, () => new MainCharacterPropertyInfoDialog().Open());
        GameUtils.AddListener(view.btnHero, () => new MainHeroDialog().Open());
        GameUtils.AddListener(view.btnWorkbench, ToWorkbench);
        GameUtils.AddListener(view.btnTalent, () =>
        {
            ShowTalents(true);
            GetEventComp().Send(GameEvents.OnTalentBtnClicked.Create());
        });
        GameUtils.AddListener(view.btnBack, () => ShowTalents(false));
        GameUtils.AddListener(view.whichBadge, () => AskWhichBadge(null));
        GameUtils.AddListener(view.badgeArrowBtns[0], () => ReplaceBadge(EquipmentPos.BADGE1));
        GameUtils.AddListener(view.badgeArrowBtns[1], () => ReplaceBadge(EquipmentPos.BADGE2));
        // Runs once at once and then on the menu's timer, so ShowDot has to ask for itself whether
        // this page is active.
        menuDialog.timerRunner.Schedule(DotInterval, _ => ShowDot(), callOnInit: true);
    }

    public override void OnPageStateChanged(bool active, IToMenuInfo? args)
    {
        base.OnPageStateChanged(active, args);
        if (active)
        {
            TipsHelper.Instance.OnHeroPageActive();

            // While a step of the talent lesson runs, the page opens on the talents, otherwise on
            // the equipment.
            showsTalents = IntroManager.Instance.RunningStep?.Group == (int)IntroGroupName.TALENT;
            // With nothing stored yet, the places already open count as seen, so that they play no
            // unlock clip.
            if (SeenOpen.Count == 0)
                SeenOpen = [.. OpenPlaces];
            return;
        }

        TipsHelper.Instance.OnHeroPageDeactive();
        (showsTalents, newBadge) = (false, null);
    }

    public override void OnPageStateChangedAnimationFinished()
    {
        // Compare first, store afterwards. If only WEAPON was seen and BADGE1 is open too, the
        // clip plays at BADGE1 and then both are stored; storing first would leave no difference
        // to play.
        foreach (var pos in OpenPlaces.Except(SeenOpen))
            SlotOf(pos).Node.Get<ClipPlayer>()!.Play("unlock");
        SeenOpen = [.. OpenPlaces];
        // Popups are asked for only while no other dialog lies over the menu.
        if (menuDialog.IsTopDialog)
            GetEventComp().Send(GameEvents.TriggerPopup.Create(PopupCondition.BAG_IN, initArgs));
    }

    protected override void Refresh()
    {
        if (KTableManager.GetHeroByID(Player.HeroId) is not { } hero)
            return;

        // A crafted weapon goes before the one that the hero starts with.
        var weapon = Player.Workshop.GetCraftedWeapon()?.WeaponId ?? hero.InitWeapon;
        view.uiModel.LoadModel(
            hero, showsTalents ? HeroModelDisplayMode.UI_DARK : HeroModelDisplayMode.UI_BRIGHT, CreatureFactory.ModelOf(Player), weapon);
        view.txtPower.Follow(Player.GetPlayerPower());
        view.power.SetActive(!showsTalents);
        view.equipmentNode.SetActive(!showsTalents);
        view.talentRoot.SetActive(showsTalents);
        // What follows fills equipmentNode's side of the page, which is hidden now;
        // ShowTalents(false) redraws and gets there.
        if (showsTalents)
            return;

        // Drawn by what was seen, not by what is open, so a new place still looks locked until its
        // unlock clip is due.
        foreach (var pos in Places)
            SlotOf(pos).Show(pos, isOpen: SeenOpen.Contains(pos));
        // Has to come after the loop, where Show sets the same icon from the worn equipment.
        SlotOf(EquipmentPos.WEAPON).ShowWeapon(weapon);
        view.whichBadge.Node.SetActive(newBadge != null);
        view.btnHeroHint.SetActive(KTableManager.GetHero().Entries.Any(MainHeroDialog.CanBuy));
        view.btnWorkbenchLock.SetActive(!Player.Equipment.WorkbenchModuleUnlocked());
        view.workbenchNewTips.SetActive(TipsHelper.Instance.ShowEhanceTip && Player.Equipment.WorkbenchModuleUnlocked());
        view.scrollAdapter.ReloadData(BagAdapter.Mode.WORKSHOP, BagOrder.QUALITY, Shown);
        // The count is that of the list just loaded, so this stays behind ReloadData.
        view.equipEmpty.SetActive(view.scrollAdapter.GetBagShowdCount() == 0);
    }

    /// <summary>
    /// The slots begin with the weapon, so the distance from WEAPON is the index: 0 for the weapon
    /// itself, 1 for the place after it.
    /// </summary>
    private EquipmentSlot SlotOf(EquipmentPos pos) => view.slots[pos - EquipmentPos.WEAPON];

    private void ShowDot()
    {
        var tips = TipsHelper.Instance;
        // Being on the page settles the tip, so it is cleared before the dot is worked out from
        // it. A worn piece that can gain a level keeps the dot lit even here.
        if (IsActivePage)
            tips.ClearMenuHeroBtnTip();
        menuDialog.view.tabButtons[(int)PageType].tabButtonsTips.SetActive(
            tips.ShowMenuHeroBtnBtnTip || Player.Equipment.WearingEquipmentCan(EquipmentOperation.LEVEL_UP));
    }

    private void ShowTalents(bool isShown)
    {
        showsTalents = isShown;
        KAudio.Instance.PlaySound("talent_open_01");
        Redraw();
        view.talentRoot.Get<ClipPlayer>()?.Play("appear");
    }

    /// <summary>
    /// Locked, it names the chapter and floor that open the workbench; without a terrain row for
    /// that floor the tap does nothing.
    /// </summary>
    private void ToWorkbench()
    {
        if (Player.Equipment.WorkbenchModuleUnlocked())
            GetEventComp().Send(GameEvents.ShowWorkbench.Create());
        else if (KTableManager.GetMapTerrainByID(WorkbenchFloor) is { } floor)
            GameUtils.Prompt(
                "TID_UI_EQUIPMENT_QUALITY_LOCKED_TIPS",
                GameUtils.Localization(KTableManager.GetChapterByID(floor.ChapterId)?.ChapterName ?? ""),
                floor.Floor);
    }

    private void OnBagTapped(GameEvents.OnBagItemSelected tap)
    {
        // Other bag lists can send the same event, so only taps from this page's own list open the
        // detail.
        if (tap.owner == view.scrollAdapter.Owner)
            GetEventComp().Send(GameEvents.ShowItemDetail.Create(GameEvents.ShowItemDetail.Mode.EQUIP_UNWEAR, tap.data));
    }

    private void OnWearOrTakeOff(GameEvents.WearOrTakeOffEquipment wish) => PowerTips.Tell(
        this, () => wish.Wear ? Wear(wish.Item, wish.AppointedPos) : TakeOff(wish.Item), isWorn: true);

    /// <summary>
    /// True only when the piece was put on. A locked place tells its level; other refusals pass
    /// without a prompt.
    /// </summary>
    private bool Wear(GameItem item, EquipmentPos appointedPos)
    {
        var result = Player.Equipment.Wear(item, appointedPos);
        if (result.Is(WearResultCode.OK))
            KAudio.Instance.PlaySound("item_equip_01");
        else if (result.Is(WearResultCode.NOT_UNLOCK))
            GameUtils.Prompt("TID_CODE_EQUIPSLOT_UNLOCK_INFO", result.Info.UnlockLv);
        return result.Is(WearResultCode.OK);
    }

    private bool TakeOff(GameItem item)
    {
        var isOff = Player.Equipment.TakeOff(item, out _);
        if (isOff)
            KAudio.Instance.PlaySound("item_equip_02");
        else
            GameUtils.Prompt("TID_CODE_UNEQUIP_DENY_INFO");
        return isOff;
    }

    /// <summary>
    /// A badge brings up the question, null takes it away; Refresh reads the field to show
    /// whichBadge.
    /// </summary>
    private void AskWhichBadge(GameItem? badge)
    {
        newBadge = badge;
        Redraw();
    }

    /// <summary>
    /// Takes the same path as the event, with the place fixed. The question ends afterwards even if
    /// Wear refuses.
    /// </summary>
    private void ReplaceBadge(EquipmentPos pos)
    {
        if (newBadge is { } badge)
            OnWearOrTakeOff(new GameEvents.WearOrTakeOffEquipment(Wear: true, badge, pos));
        AskWhichBadge(null);
    }
}

[Layout("pages/HeroPage")]
public sealed class HeroPageView : DialogViewBase
{
    public required HeroDrawerUI uiModel;

    /// <summary>Only what is worn counts for it, so it goes while the talents are there.</summary>
    public required Node power;
    public required AnimatedChangeLabel txtPower;
    public required PowerTips powerTips;

    /// <summary>All but the hero and his talents.</summary>
    public required Node equipmentNode;

    /// <summary>Weapon, coat, gloves, belt, charm and two badges.</summary>
    public required List<EquipmentSlot> slots;
    public required Button btnDetail;
    public required Button btnTalent;
    public required Button btnHero;

    /// <summary>The gems suffice for another hero.</summary>
    public required Node btnHeroHint;
    public required Button btnWorkbench;
    public required Node btnWorkbenchLock;
    public required Node workbenchNewTips;
    public required BagAdapter scrollAdapter;
    public required Node equipEmpty;

    /// <summary>Lies over the page while the player is asked which badge goes. A tap beside them keeps both.</summary>
    public required Button whichBadge;
    /// <summary>
    /// In the order of the places: the first replaces BADGE1, the second BADGE2.
    /// </summary>
    public required List<Button> badgeArrowBtns;
    public required Node talentRoot;
    public required TalentList talents;
    public required Button btnBack;
}
