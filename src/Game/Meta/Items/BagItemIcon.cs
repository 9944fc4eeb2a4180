using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Meta.Items;

/// <summary>An item in a bag or in a list of rewards, with marks for what can be done with it.</summary>
public sealed class BagItemIcon : ItemIcon
{
    public const float ICON_SIZE_SMALL = 176;
    public const float ICON_SIZE_BIG = 208;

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
        UpdateBtn(true, () => KGameEventComponent.Create(Node).Send(
            GameEvents.OnBagItemSelected.Create(selectedMark is { ActiveSelf: true }, BagItem, Owner)));
    }

    /// <summary>A piece that the hero wears, marked when its next level can be paid.</summary>
    public void AsWearedIcon(GameItem item, KTableItem.Entry entry)
    {
        Reset(item);
        UpdateIcon(ItemIconCom.STANDARD_NO_FRAME, entry, item);
        UpdateBtnAsShowDetail(GameEvents.ShowItemDetail.Mode.EQUIP_WEARED, item);

        var player = KGameRuntime.Instance.UserData;
        var price = KTableManager.GetEquipmentByID(entry.SubId)?.UpgradeCost(item.Lv + 1) ?? int.MaxValue;
        var canRise = item.Lv < player.Equipment.GetEquipmentLevelUpgradeLimit() && player.GetCoin() >= price;
        upgradableMark?.SetActive(canRise);
        if (canRise)
            Node.Get<ClipPlayer>()?.Play("item_content_upgrade");
    }

    private void Reset(GameItem item)
    {
        BagItem = item;
        Node.GetOrAdd<Group>().Alpha = 1;
        HideAllMark();
    }
}
