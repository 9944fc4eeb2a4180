/*
 * Runs the detail page of one piece of equipment, where the mode decides whether buttons appear
 * and what they ask for. Refresh looks the piece up again and redraws card, buttons and panel
 * height. A press, a held button and the confirm key all end in Raise, which does the upgrade
 * itself, while wearing and dismantling are only sent as events before or after the dialog closes.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Gear;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Meta.Items;

/// <summary>Shows a piece of equipment. One that the player owns can be raised, worn and taken apart here.</summary>
public sealed class MainEquipmentDetailDialog(GameEvents.ShowItemDetail.Mode mode, GameItem item)
    : KGameDialogBase<MainEquipmentDetailView>
{
    /// <summary>Who has raised a piece once may go on by holding the button.</summary>
    private const int LevelUpSeen = 8;
    private const float UPDATE_INTERVAL_TIME = 0.5f;

    private GameItem bagItem = item;
    private bool isLongPress;
    private float updateInterval;

    /// <summary>Nothing can be taken apart in the next dialog, or in this one, until it closes.</summary>
    public static bool hideDismantleBtn
    {
        get => Host.Current.Service<Wishes>().HideDismantle;
        set => Host.Current.Service<Wishes>().HideDismantle = value;
    }

    /// <summary>What is only shown costs nothing.</summary>
    public override ResBar ResBarMask => IsOwned ? ResBar.ResBarGem | ResBar.ResBarCoin : ResBar.ResByParent;

    private static UserData Player => UserData.Current;

    private bool IsOwned => mode != GameEvents.ShowItemDetail.Mode.DISPLAY_ONLY;

    /// <summary>
    /// Null if the item has no equipment row; the price then counts as 0 and the piece not as a
    /// badge.
    /// </summary>
    private KTableEquipment.Entry? Piece => KTableUtil.GetEquipmentByItemId(bagItem.ItemId);

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.btnOperate, Operate);
        GameUtils.AddListener(view.btnDismantle, Dismantle);
        GameUtils.AddListener(view.btnImprove, () => new EquipmentImproveDialog(bagItem.BagId).Open());
        GameUtils.AddListener(view.btnGrey, () => GameUtils.Prompt("TID_CODE_EQP_LEVEL_LIMIT_CONDITION"));
        // Listens for press and release instead of a click, since holding must be noticed. Sliding
        // off the button ends the hold just as letting go does.
        var touch = EventTriggerListener.AddEventTrigger(view.btnUpgrade.Node);
        touch.onPointerDown = _ => LevelUp();
        touch.onPointerUp = touch.onPointerExit = _ => isLongPress = false;
    }

    /// <summary>The button hears presses alone, since it can be held.</summary>
    public override void OnConfirmKey()
    {
        if (view.btnUpgrade.button.CanInteract && AnswersKey(view.btnUpgrade.button))
            Raise(isHeld: false);
    }

    public override void DestroyDialog()
    {
        // The flag lives in a shared service and outlasts this dialog, so without the reset the
        // next piece would lack its dismantle button too.
        hideDismantleBtn = false;
        base.DestroyDialog();
    }

    protected override void OnUpdate()
    {
        // Time adds up only during a hold, because the first operand cuts the test short. With
        // steps of 0.2 the sum runs 0.2, 0.4, 0.6, so the third update raises, and the surplus is
        // dropped.
        if (!isLongPress || (updateInterval += Clock.Step) < UPDATE_INTERVAL_TIME)
            return;

        updateInterval = 0;
        Raise(isHeld: true);
    }

    protected override void Refresh()
    {
        // Keeps the item at hand if the bag has none with this id, so the card can still be drawn.
        bagItem = Player.Equipment.GetItemByBagId(bagItem.BagId) ?? bagItem;
        KLocalizeLabel.SetText(view.txtTitle, IsOwned ? "TID_UI_EQUIPMENT_LVUP_DETAIL" : "TID_UI_ITEM_DETAIL");
        view.card.Show(bagItem, withGain: IsOwned);
        view.buttons.SetActive(IsOwned);
        if (IsOwned)
            ShowButtons();
        // Must come last, as the height is taken from the body after card and buttons are set.
        view.FitPanel();
    }

    private void ShowButtons()
    {
        var isWorn = mode == GameEvents.ShowItemDetail.Mode.EQUIP_WEARED;
        KLocalizeLabel.SetText(view.btnOperate.Label!, isWorn ? "TID_UI_EQUIPMENT_UNEQUIP_BTN" : "TID_UI_EQUIPMENT_EQUIP_BTN");
        // The limit itself is excluded: with a limit of 10, level 9 can still rise and level 10
        // gets the grey button.
        var canRise = bagItem.Lv < Player.Equipment.GetEquipmentLevelUpgradeLimit();
        // The price is that of the level to be reached, so a piece at level 4 asks for the cost of
        // level 5.
        var price = Piece?.UpgradeCost(bagItem.Lv + 1) ?? 0;
        view.btnDismantle.Node.SetActive(!hideDismantleBtn);
        view.btnUpgrade.Node.SetActive(canRise);
        view.btnUpgrade.ShowPrice(price, Player.GetCoin() >= price);
        var canRaiseLimit = Player.Equipment.CanRaiseLevelLimit();
        view.btnGrey.Node.SetActive(!canRise);
        // The grey button answers only while the limit can still go up, and then a tap tells the
        // condition for it.
        view.btnGrey.Interactable = canRaiseLimit;
        KLocalizeLabel.SetText(
            view.btnGrey.Label!, canRaiseLimit ? "TID_UI_EQUIPMENT_STRENGTHEN" : "TID_CODE_EQUIP_LEVEL_MAX");
    }

    /// <summary>
    /// The hold is set before the first raise because a failed Raise clears it; the other way
    /// round, a failed press would go on repeating.
    /// </summary>
    private void LevelUp()
    {
        (isLongPress, updateInterval) = (Player.IntroSaveState(LevelUpSeen), 0);
        Raise(isHeld: false);
    }

    private void Raise(bool isHeld)
    {
        // Tell compares the hero's power before and after the upgrade and announces a difference.
        var result = PowerTips.Tell(this, () => Player.Equipment.LevelUpgradeEquipment(bagItem));
        if (result.Is(CostOperation.Result.OK))
        {
            KAudio.Instance.PlaySound("item_upgrade");
            view.card.Node.Get<ClipPlayer>()?.Play("upgrade");
            return;
        }

        // Any failure ends the hold, so a held button reports a lack of coins once and not at
        // every interval.
        isLongPress = false;
        if (result.Is(CostOperation.Result.COST_NOT_ENOUGH))
        {
            // A held button only gets a message, while a single press offers to pay with gems and
            // then tries again as a single press.
            if (isHeld)
                GameUtils.Prompt("TID_CODE_LACK_COIN_TITLE");
            else
                result.CostNotEnoughInfo.BuyWithGem(() => Raise(isHeld: false));
        }
        else if (!isHeld)
        {
            // Other failures close the dialog after a single press, but merely stop a hold.
            OnClose();
        }
    }

    private void Operate()
    {
        var isFullOfBadges = Piece is { Pos: EquipmentPos.BADGE } && !Player.Equipment.HasRoomFor(EquipmentPos.BADGE);
        // EQUIP_UNWEAR means that the piece is not worn and would be put on. A badge without a
        // free place sends the arrow event in place of the request to wear it.
        if (mode == GameEvents.ShowItemDetail.Mode.EQUIP_UNWEAR && isFullOfBadges)
            GetEventComp().Send(new GameEvents.OnChangeBadgeArrowVisible(true, bagItem));
        else
            GetEventComp().Send(new GameEvents.WearOrTakeOffEquipment(mode == GameEvents.ShowItemDetail.Mode.EQUIP_UNWEAR, bagItem));
        OnClose();
    }

    private void Dismantle()
    {
        OnClose();
        GetEventComp().Send(GameEvents.ShowDismantle.Create(bagItem));
    }

    private sealed class Wishes
    {
        public bool HideDismantle { get; set; }
    }
}

[Layout("Main_Equipment_Detail_Dialog")]
public sealed class MainEquipmentDetailView : ItemDetailView
{
    public required Text txtTitle;
    public required EquipmentCard card;

    /// <summary>What can be done with a piece that the player owns.</summary>
    public required Node buttons;
    public required Button btnDismantle;

    /// <summary>Leads to all that can be done for it.</summary>
    public required Button btnImprove;

    /// <summary>Puts it on or takes it off.</summary>
    public required Button btnOperate;
    public required ComplexButtonBinder btnUpgrade;

    /// <summary>In its place at the highest level.</summary>
    public required Button btnGrey;
    /// <summary>
    /// Shows the change in power that Raise announces through Tell.
    /// </summary>
    public required PowerTips powerTips;
}
