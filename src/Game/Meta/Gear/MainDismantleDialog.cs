/*
 * Lets the player say how many of an item to take apart, shows what that leaves him, and does it
 * when he confirms. Typing, minus and plus all go through SetCount, which keeps count in range and
 * redraws; Refresh draws number, buttons and remains from it. Confirm closes the dialog and then
 * dismantles that many.
 */
using System.Globalization;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Gear;

/// <summary>Asks whether one thing shall be taken apart; of a stack, how much of it.</summary>
public sealed class MainDismantleDialog(GameItem item) : KGameDialogBase<MainDismantleView>
{
    /// <summary>
    /// Stays 1 for equipment, whose number controls are hidden.
    /// </summary>
    private int count = 1;

    private static UserData Player => UserData.Current;

    /// <summary>
    /// Counts all that the player holds under this item id, not the amount noted in the item
    /// itself.
    /// </summary>
    private static int Held(GameItem item) => Player.GetItemCountByItemId(item.ItemId);

    protected override void OnCreate()
    {
        base.OnCreate();
        // Text that is no number becomes 0, which SetCount lifts to 1.
        view.input.Ended.Add(text => SetCount(int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var typed) ? typed : 0));
        GameUtils.AddListener(view.btnMinus, () => SetCount(count - 1));
        GameUtils.AddListener(view.btnPlus, () => SetCount(count + 1));
        GameUtils.AddListener(view.btnConfirm, Confirm);
    }

    protected override void Refresh()
    {
        if (KTableManager.GetItemByID(item.ItemId) is not { } row)
            return;

        var isEquipment = row.Type == ItemType.EQUIPMENT;
        view.icon.UpdateIcon(ItemIconCom.ICON | ItemIconCom.BACK | ItemIconCom.LEVEL, row, item, ItemIconAction.NULL);
        view.txtName.Value = GameUtils.Localization(row.Title);
        view.goNum.SetActive(!isEquipment);
        view.goDesc.SetActive(isEquipment);
        view.input.Value = count.ToString(CultureInfo.InvariantCulture);
        view.btnMinus.Interactable = count > 1;
        view.btnPlus.Interactable = count < Held(item);
        // Worked out anew for the current count at each redraw, so the remains follow the number.
        GameUtils.CreateWithTemplate(DismantlePanel.RemainsOf(item, count), view.rewardTemplate, view.nodeReward, (remains, icon, _) =>
            icon.UpdateIcon(ItemIconCom.STANDARD_NO_FRAME, KTableManager.GetItemByID(remains.ItemId)!, remains, ItemIconAction.NULL));
    }

    private void SetCount(int wanted)
    {
        // Holding 5, a wish for 9 becomes 5 and one for 0 becomes 1. The upper end is kept at 1 or
        // more because Math.Clamp throws when it lies below the lower.
        count = Math.Clamp(wanted, 1, Math.Max(Held(item), 1));
        // Also writes the corrected number back into the text field.
        Redraw();
    }

    private void Confirm()
    {
        // A second tap while the dialog closes would otherwise dismantle again.
        if (IsClosing)
            return;

        CloseDialog();
        PowerTips.Tell(this, () => Player.WithFlyAnim(GameUtils.ScreenCentre, player =>
        {
            player.Equipment.DismantleItems(item, count);
            return true;
        }));
    }
}

[Layout("Main_Dismantle_Dialog")]
public sealed class MainDismantleView : DialogViewBase
{
    public required BagItemIcon icon;
    public required Text txtName;

    /// <summary>How much of a stack.</summary>
    public required Node goNum;
    public required TextField input;
    public required Button btnMinus;
    public required Button btnPlus;

    /// <summary>In its place for a piece of equipment.</summary>
    public required Node goDesc;
    public required Node nodeReward;
    public required BagItemIcon rewardTemplate;
    public required Button btnConfirm;
    public required Button btnClose;
}
