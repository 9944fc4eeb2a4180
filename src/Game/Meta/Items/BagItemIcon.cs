/*
 * Draws one item for a bag, a workshop slot or a worn piece, and turns taps in the first two into
 * an event. Each way of showing an item begins with Reset, which stores the item and clears what
 * the last one left; picture, marks and button come after it. The event carries the Owner id, by
 * which BagAdapter knows its own icons. The icon never changes the selection itself: it keeps its
 * state until it is drawn again.
 */
using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Meta.Items;

/// <summary>An item in a bag or in a list of rewards, with marks for what can be done with it.</summary>
public sealed class BagItemIcon : ItemIcon
{
    public const float ICON_SIZE_SMALL = 176;
    public const float ICON_SIZE_BIG = 208;

    private const string New = "ui/red-dot";
    private const string Equipable = "ui/icon-plus";

    /// <summary>In the workshop what can't be added now is pale.</summary>
    private const float TakenAlpha = 0.4f;

    private bool isSelected;
    private bool showNewMark;

    public Node? upgradableMark;
    public Node? selectedMark;
    public Node? equipedMark;
    public Node? enhanceableMark;
    public Image? leftTopMark;

    /// <summary>The item that is shown.</summary>
    public GameItem BagItem { get; private set; } = new();

    /// <summary>Whose selection a tap changes.</summary>
    public int Owner { get; set; }

    public override void UpdateIcon(ItemIconCom com, KTableItem.Entry entry, GameItem item, ItemIconAction act)
    {
        Reset(item);
        base.UpdateIcon(com, entry, item, act);
    }

    /// <summary>An icon of the bag. Without a row it is a free place.</summary>
    public void UpdateIcon(BagAdapter.Mode mode, GameItem item, KTableItem.Entry? row, bool isSelected)
    {
        Reset(item);
        if (row == null)
        {
            ShowEmpty();
            return;
        }

        UpdateIcon(ItemIconCom.STANDARD_NO_FRAME, row, item);
        // Must follow Reset, which sets it to false.
        this.isSelected = isSelected;
        if (mode != BagAdapter.Mode.WORKSHOP)
            selectedMark?.SetActive(isSelected);
        else if (isSelected)
            Pale();
        UpdateBtn(true, () =>
        {
            // Goes before the event, because a listener that draws this icon again would reset
            // showNewMark, and TipsHelper would not be told that the piece was seen.
            HideNewMark();
            TellOwner();
        });
        if (row.Type == ItemType.EQUIPMENT)
            MarkEquipment(mode, row);
    }

    /// <summary>
    /// Needs the Group that Reset adds, so call it only after the icon has been drawn; the next
    /// Reset makes it opaque again.
    /// </summary>
    public void Pale() => Node.Get<Group>()!.Alpha = TakenAlpha;

    /// <summary>
    /// Scales all axes by 208 / 176, about 1.18. Reset leaves the scale as it is.
    /// </summary>
    public void UseBigIcon() => Node.Scale = new Vector3(ICON_SIZE_BIG / ICON_SIZE_SMALL);

    public void HideAllMark()
    {
        foreach (var mark in (Node?[])[upgradableMark, selectedMark, equipedMark, enhanceableMark, leftTopMark?.Node])
            mark?.SetActive(false);
    }

    /// <summary>A tap tells the owner to take the item or to put it back.</summary>
    public void AsWorkshopSlot(GameItem item, KTableItem.Entry entry)
    {
        Reset(item);
        UpdateIcon(ItemIconCom.STANDARD_NO_FRAME, entry, item);
        UpdateBtn(true, TellOwner);
    }

    /// <summary>A piece that the hero wears, marked when its next level can be paid.</summary>
    public void AsWearedIcon(GameItem item, KTableItem.Entry entry)
    {
        Reset(item);
        UpdateIcon(ItemIconCom.STANDARD_NO_FRAME, entry, item);
        UpdateBtnAsShowDetail(GameEvents.ShowItemDetail.Mode.EQUIP_WEARED, item);

        var canRise = UserData.Current.Equipment.EquipmentCanLevelUpgrade(item).Is(CostOperation.Result.OK);
        upgradableMark?.SetActive(canRise);
        if (canRise)
            Node.Get<ClipPlayer>()?.Play("item_content_upgrade");
    }

    /// <summary>
    /// Owner and BagItem are read at the tap, not when the button is set up. The flag sent is the
    /// state before the tap.
    /// </summary>
    private void TellOwner() => KGameEventComponent.Create(Node).Send(
        GameEvents.OnBagItemSelected.Create(isSelected, BagItem, Owner));

    private void MarkEquipment(BagAdapter.Mode mode, KTableItem.Entry row)
    {
        var equipment = UserData.Current.Equipment;
        if (mode == BagAdapter.Mode.WORKSHOP)
        {
            var pos = KTableManager.GetEquipmentByID(row.SubId)?.Pos ?? EquipmentPos.NULL;
            var isWanted = equipment.HasRoomFor(pos) && equipment.IsEquipmentPosUnlocked(pos, out _);
            // The plus wins over the dot: a new piece with room in an unlocked place shows the
            // plus, and a tap on it leaves it new. Without room it shows the dot, which a tap
            // clears.
            showNewMark = !isWanted && TipsHelper.Instance.IsNew(BagItem.BagId);
            leftTopMark?.Node.SetActive(isWanted || showNewMark);
            leftTopMark?.Address = isWanted ? Equipable : New;
        }
        else if (mode == BagAdapter.Mode.UPGRADE)
        {
            equipedMark?.SetActive(UserData.Current.IsWearing(BagItem.BagId, out _));
            equipedMark?.Get<Image>()?.Address = KTableManager.GetEquipmentQualityUpByID(row.Quality)?.EquippedIcon ?? "";
            // Marked only when the check answers OK; any other result leaves it hidden.
            enhanceableMark?.SetActive(equipment.EquipmentCanQualityUp(BagItem).Is(CostOperation.Result.OK));
        }
    }

    private void HideNewMark()
    {
        // Pieces without the dot, and second taps, stop here.
        if (!showNewMark)
            return;

        showNewMark = false;
        TipsHelper.Instance.OnHideNewMark(BagItem.BagId);
        leftTopMark?.Node.SetActive(false);
    }

    private void Reset(GameItem item)
    {
        BagItem = item;
        // Undoes Pale and also BagAdapter.HideItem, which sets the alpha to 0.
        Node.GetOrAdd<Group>().Alpha = 1;
        HideAllMark();
        isSelected = showNewMark = false;
    }
}
