/*
 * Lets the player lay materials from the bag round an anvil, make a weapon of them for gems, and
 * then fight or break the weapon up. Taps reach OnSelect, which changes the materials array;
 * Refresh draws the forge or the waiting weapon from that array and the player's record. The array
 * is only a plan, because laying an item out does not take it from the bag, so it is checked
 * against the bag before it is drawn or crafted. While the hammer swings, isAtWork holds the
 * drawing back and the menu is locked; StopWork ends both.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Meta.Items;
using Varrowmede.Meta.Shop;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Crafting;

/// <summary>
/// The home page where materials become a weapon. While one waits for the next run, the page shows that in place of the
/// anvil.
/// </summary>
public sealed class MainWorkshopPage : MainDialogPageBase<MainWorkshopView>
{
    private const string ANIM_PAGE_IN = "Main_Forging_Workshop_Page_open";
    private const string ANIM_PROCESS = "ui_Main_Forging_Workshop_Page_dec";
    private const string LockReason = "craft";

    /// <summary>The lesson about weapons. Until it is over, a dot leads here.</summary>
    private const int Lesson = 2;

    /// <summary>What lies in the places round the anvil, one each. It is still in the bag.</summary>
    private GameItem?[] materials = [];

    /// <summary>The hammer swings: the picture waits for the end.</summary>
    private bool isAtWork;

    public override MainPageType PageType => MainPageType.WORKSHOP;

    public override ResBar ResBarMask => ResBar.ResBarGem;

    private static UserData Player => UserData.Current;

    private static int UnlockFloor => KTableUtil.GameConfigRl.ForgingWorkshopUnlockFloor;

    /// <summary>
    /// The page type serves as the index of the tab, so the order of the tab buttons must follow
    /// the numbers of MainPageType.
    /// </summary>
    private Node Dot => menuDialog.view.tabButtons[(int)PageType].tabButtonsTips;

    /// <summary>
    /// Ids without the empty places. An item laid out twice stands here twice, which matters when
    /// missing materials are counted.
    /// </summary>
    private List<int> LaidOut => [.. materials.OfType<GameItem>().Select(item => item.ItemId)];

    private bool blueprintSelected => materials.Any(item => RowOf(item) is { Type: ItemType.BLUEPRINT });

    /// <summary>
    /// Only a click explains why the page is closed; other callers, such as Init, ask silently. The
    /// unlock floor is the id of a terrain row, from which the message takes chapter and floor.
    /// </summary>
    public override bool CanBecomeActivePage(bool byClick)
    {
        var isOpen = Player.IsChapterLevelReached(UnlockFloor);
        if (!isOpen && byClick && KTableManager.GetMapTerrainByID(UnlockFloor) is { } floor)
            GameUtils.Prompt(
                "TID_CODE_CHAPTER_LOCKED_TIPS",
                GameUtils.Localization(KTableManager.GetChapterByID(floor.ChapterId)?.ChapterName ?? ""),
                floor.Floor);
        return isOpen;
    }

    public override void Init(MenuDialog parent)
    {
        base.Init(parent);
        GetEventComp().Listen<GameEvents.OnBagItemSelected>(OnSelect);
        materials = new GameItem?[view.materials.Count];
        // Marks a row once all its copies are laid out. One blueprint on the anvil marks every
        // blueprint, since a plan follows one weapon.
        view.bagAdapter.IsSelected = (_, row) => IsUsedUp(row) || (row.Type == ItemType.BLUEPRINT && blueprintSelected);
        GameUtils.AddListener(view.btnCraft.button, Craft);
        GameUtils.AddListener(view.btnDecompose, AskToDecompose);
        GameUtils.AddListener(view.btnFight, Fight);
        GameUtils.AddListener(view.btnHelp, () => MainCommonHelpDialog.Show(Dialog.Main_Forging_Help_Dialog));
        Dot.SetActive(!Player.IsIntroFinished(Lesson) && CanBecomeActivePage(byClick: false));
    }

    /// <summary>
    /// Leaving in the middle of a swing must go through StopWork, or the menu would stay locked and
    /// Refresh would go on returning early.
    /// </summary>
    public override void OnPageStateChanged(bool active, IToMenuInfo? args)
    {
        base.OnPageStateChanged(active, args);
        if (active)
            Dot.SetActive(false);
        else if (isAtWork)
            StopWork();
    }

    /// <summary>
    /// Holds the opening clip at its first moment while the page comes in; it is played when the
    /// page has arrived.
    /// </summary>
    public override void OnPageStateChangedAnimationStart() => view.animPage.Sample(ANIM_PAGE_IN, 0);

    public override void OnPageStateChangedAnimationFinished()
    {
        if (menuDialog.IsTopDialog)
            GetEventComp().Send(GameEvents.TriggerPopup.Create(PopupCondition.WORKSHOP_IN, initArgs));
        view.animPage.Play(ANIM_PAGE_IN);
    }

    protected override void Refresh()
    {
        // The record may already hold the new weapon while the hammer still swings; drawing now
        // would give the result away. Work draws again at the end.
        if (isAtWork)
            return;

        // Must come first, as everything below reads the materials.
        DropWhatIsGone();
        var weapon = Player.Workshop.GetCraftedWeapon();
        view.craftNode.SetActive(weapon == null);
        view.resultNode.SetActive(weapon != null);
        if (weapon == null)
            ShowForge();
        else
            ShowResult(weapon.WeaponId);

        // what is used up keeps its place, or the next tap would take something else
        var wanted = FindUnfinished()?.Materials.ToList() ?? [.. Workshop.NearestWeapons(LaidOut).SelectMany(near => near.CreateItem)];
        view.bagAdapter.IsUseful = row => wanted.Count == 0 || wanted.Contains(row.Id);
        // Shows what is left after laying out, but at least 1: of 3 held with 2 laid out 1 is
        // shown, and with all 3 laid out 0 is raised to 1. IsSelected tells such a used-up row
        // apart.
        view.bagAdapter.ReloadData(
            BagAdapter.Mode.WORKSHOP, BagOrder.QUALITY, BagFilter.TYPE_WORKSHOP, processor: (row, _, count) =>
                Math.Max(1, count - CountLaidOut(row)));
        view.bagEmptyMark.SetActive(view.bagAdapter.GetBagShowdCount() == 0);
    }

    private static KTableItem.Entry? RowOf(GameItem? item) => item == null ? null : KTableManager.GetItemByID(item.ItemId);

    private int CountLaidOut(KTableItem.Entry row) => materials.Count(item => item?.ItemId == row.Id);

    private bool IsUsedUp(KTableItem.Entry row) => CountLaidOut(row) >= Player.GetItemCountByItemId(row.Id);

    /// <summary>The record may have been replaced, or its materials spent elsewhere, since they were laid out.</summary>
    private void DropWhatIsGone()
    {
        var held = new Dictionary<int, int>();
        for (var i = 0; i < materials.Length; i++)
        {
            if (materials[i] is not { } item)
                continue;

            // The bag is asked once for each item, and the places then draw on that number in
            // turn.
            held.TryAdd(item.ItemId, Player.GetItemCountByItemId(item.ItemId));
            // With 2 in the bag and 3 laid out, the places see 2, 1 and 0, so the third is emptied
            // and the first two stay.
            if (held[item.ItemId]-- <= 0)
                materials[i] = null;
        }
    }

    private void ShowForge()
    {
        for (var i = 0; i < materials.Length; i++)
        {
            var slot = view.materials[i];
            slot.Node.SetActive(materials[i] != null);
            view.slotBgs[i].SetActive(materials[i] == null);
            if (RowOf(materials[i]) is not { } row)
                continue;

            slot.AsWorkshopSlot(materials[i]!, row);
            // OnSelect recognises the tapped place by this owner.
            slot.Owner = slot.Node.Id;
        }

        var isEmpty = LaidOut.Count == 0;
        view.txtTitle.Value = isEmpty ? GameUtils.Localization("TID_CODE_FORGING_INFO_TITLE") : Foretell();
        view.craftHint.SetActive(isEmpty);
        view.btnCraft.Node.SetActive(!isEmpty);
        // Depends on the blueprint alone. With too few gems the button still works, and Craft
        // leads to the gem shop.
        view.btnCraft.button.Interactable = FindUnfinished() == null;
        view.btnCraft.ShowPrice(KTableUtil.GameConfigRl.CreateWeaponDiamond, Player.Workshop.CanCraft().LackCount == 0);
    }

    /// <summary>
    /// Says what the materials would become: a blueprint's missing ones first, then the number of
    /// possible weapons, then the single one left. Craft uses the first case as its refusal. Not
    /// meant for an empty anvil, which has its own title.
    /// </summary>
    private string Foretell()
    {
        if (FindUnfinished() is { } planned)
            return GameUtils.Localization(
                "TID_UI_FORGING_LACKS", planned.CountMissing(LaidOut),
                string.Join(' ', planned.Materials.Select(id => $"<sprite={KTableManager.GetItemByID(id)!.Icon}>")));

        var weapons = Workshop.PossibleWeapons(LaidOut);
        if (weapons.Count > 1)
            return GameUtils.Localization("TID_UI_FORGING_ONE_OF", weapons.Count);

        // the first weapon comes also when the materials fit none
        var name = GameUtils.Localization(KTableManager.GetItemByID(weapons[0].WeaponId)?.Title ?? "");
        // The name is that of the weapon that would come now, while the count is what the nearest
        // weapon still lacks; without a nearest one, the same weapon gives both.
        return weapons[0].CountMissing(LaidOut) == 0
            ? GameUtils.Localization("TID_UI_FORGING_WAKES", name)
            : GameUtils.Localization("TID_UI_FORGING_ONLY", Workshop.NearestWeapons(LaidOut).FirstOrDefault(weapons[0]).CountMissing(LaidOut), name);
    }

    /// <summary>The weapon whose blueprint lies there without enough of its materials. It would be lost for nothing.</summary>
    private KTableForgingWorkshop.Entry? FindUnfinished() => materials.Select(RowOf)
        .Where(row => row is { Type: ItemType.BLUEPRINT })
        .Select(row => KTableManager.GetForgingWorkshop().WeaponOf(row!))
        .FirstOrDefault(weapon => weapon != null && !Workshop.PossibleWeapons(LaidOut).Contains(weapon));

    private void ShowResult(int weaponId)
    {
        view.txtTitle.Value = GameUtils.Localization("TID_UI_FORGING_SERVES_ONCE");
        if (KTableManager.GetItemByID(weaponId) is not { } row)
            return;

        view.imgResult.UpdateIcon(ItemIconCom.STANDARD_NO_FRAME, row, new GameItem(weaponId, 1), ItemIconAction.SHOW_DETAIL);
        view.txtResultName.Value = GameUtils.Localization(row.Title);
        view.txtResultDesc.Value = GameUtils.Localization(row.Desc);
        // The item's SubId is the key of its weapon type, whose row holds the numbers.
        if (KTableManager.GetWeaponTypeByID(row.SubId) is { } weapon)
            view.numbers.Show(weapon);
    }

    /// <summary>
    /// Bag and anvil send the same event, told apart by the owner. While a weapon waits nothing can
    /// be laid out, and only a tap in the bag is answered with the reason.
    /// </summary>
    private void OnSelect(GameEvents.OnBagItemSelected tap)
    {
        var isFromBag = tap.owner == view.bagAdapter.Owner;
        if (Player.Workshop.GetCraftedWeapon() != null)
        {
            if (isFromBag)
                GameUtils.Prompt("TID_UI_FORGING_HELP_TIPS_1");
            return;
        }

        if (tap.selecting)
            return;

        // A tap in the bag takes the first empty place, one on the anvil its own. With A, nothing,
        // B laid out, the next item goes to index 1. A result of -1 means a full anvil, or an
        // owner that is no place here.
        var place = isFromBag
            ? Array.IndexOf(materials, null)
            : view.materials.FindIndex(slot => slot.Owner == tap.owner);
        // One unit is laid out at a time, whatever the stack holds. Emptying a place does not move
        // the others.
        if (place >= 0)
            materials[place] = isFromBag ? new GameItem(tap.data.ItemId, 1) : null;
        else if (isFromBag)
            GameUtils.Prompt("TID_CODE_FORGING_FULL");
        Redraw();
    }

    private void Craft()
    {
        // The bag may have changed since the last drawing, so the plan and its blueprint are
        // checked again, whatever the button showed.
        DropWhatIsGone();
        if (FindUnfinished() != null)
        {
            GameUtils.Prompt(Foretell());
            return;
        }

        var result = Player.Workshop.Craft(materials);
        if (result.Is(CraftResultCode.COST_NOT_ENOUGH))
        {
            MainShopGemDialog.Show("", Tracking.IapSlot.CLICK_TOP_INFO, GemShopStyle.CloseByMask);
            return;
        }

        // The record has changed by now; only the picture waits. The places are cleared at the end
        // of the swing.
        if (result.Is(CraftResultCode.OK))
            Work(() => Array.Clear(materials));
    }

    /// <summary>Lets the hammer swing, and shows what has come of it.</summary>
    private void Work(Action done)
    {
        isAtWork = true;
        GetEventComp().Send(GameEvents.LockMenuTouch.Create(true, LockReason));
        view.animProcess.Play(ANIM_PROCESS, () =>
        {
            // The order matters: Refresh returns early while isAtWork is set, and done must change
            // the state before it is drawn.
            StopWork();
            done();
            Redraw();
        });
    }

    private void StopWork()
    {
        isAtWork = false;
        view.animProcess.Stop();
        GetEventComp().Send(GameEvents.LockMenuTouch.Create(false, LockReason));
    }

    private void AskToDecompose() => KCommonMessageDialog.Create(
        null, "TID_CODE_FORGE_RECYCLE", canCloseByMask: true, canCloseByBackKey: true, (answer, box) =>
        {
            // Here the swing comes first and the weapon is broken up at its end, whereas Craft
            // changes the record before the swing.
            if (answer == ButtonName.BTN_GREEN)
                Work(Decompose);
            box.CloseDialog();
        }, overlay: false, new ColoredButton(ButtonName.BTN_GREEN, "TID_CODE_AGREE"), new ColoredButton(ButtonName.BTN_RED, "TID_UI_CANCEL"));

    /// <summary>
    /// The workshop fills remains, which the claim dialog then shows. A full storage still shows
    /// them, with a notice on top; only EXCEPTION shows nothing.
    /// </summary>
    private void Decompose()
    {
        List<GameItem> remains = [];
        var result = Player.WithFlyAnim(
            GameUtils.ScreenCentre, player => player.Workshop.DecomposeCraftedWeapon(remains), manualPlay: true);
        if (result != PickRewardResultCode.EXCEPTION)
            ItemClaimDialog.Show(remains, "TID_UI_ITEM_CLAIM_TITLE", "", playPendingAnim: true);
        if (result == PickRewardResultCode.STORAGE_FULL)
            KCommonMessageDialog.Tell("TID_CODE_BAG_FULL_TIPS", overlay: true);
    }

    private void Fight() => GetEventComp().Send(GameEvents.GotoDialog.Create(GameEvents.GotoDialogType.NormalLevel));
}
