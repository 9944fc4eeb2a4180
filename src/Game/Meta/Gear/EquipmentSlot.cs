/*
 * Draws one wearing place: a lock while it is closed, the picture of its part while it is open,
 * and the icon of the piece worn there. Show paints all of this; ShowWeapon changes only the icon,
 * so for the weapon's place it has to run after Show.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Meta.Gear;

/// <summary>A place where the hero wears something, and what he wears there.</summary>
[Layout("gear/slot")]
public sealed class EquipmentSlot : View
{
    /// <summary>Tells what belongs here.</summary>
    public required Image part;
    public required Node lockMark;
    public required BagItemIcon worn;

    public void Show(EquipmentPos pos, bool isOpen)
    {
        var equipment = UserData.Current.Equipment;
        // Only the level is taken from here; whether the place looks open is the caller's word.
        equipment.IsEquipmentPosUnlocked(pos, out var unlockLv);
        lockMark.SetActive(!isOpen);
        part.Node.SetActive(isOpen);
        GameUtils.SetListener(Node.Get<Button>()!, () => GameUtils.Prompt("TID_CODE_EQUIPSLOT_UNLOCK_INFO", unlockLv));
        Node.Get<Button>()!.Interactable = !isOpen;

        var piece = equipment.GetWearedEquipment(pos);
        // An empty place and a piece without a table row both end as null, which hides the icon.
        var row = piece == null ? null : KTableManager.GetItemByID(piece.ItemId);
        worn.Node.SetActive(row != null);
        if (row != null)
            worn.AsWearedIcon(piece!, row);
    }

    /// <summary>The weapon that the next run begins with.</summary>
    public void ShowWeapon(int weapon)
    {
        if (KTableManager.GetItemByID(weapon) is not { } row)
            return;

        worn.Node.SetActive(true);
        worn.UpdateIcon(ItemIconCom.STANDARD_NO_FRAME, row, new GameItem(weapon, 1), ItemIconAction.SHOW_DETAIL);
    }
}
