using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Meta.Items;

/// <summary>An item with its quality, count and level. Its layout is <c>kit/item</c>; the node itself is the frame.</summary>
public class ItemIcon : View
{
    private const string CurrencyBack = "ui/frame-3";
    private const string EmptySheet = "ui/icon-blueprint-empty";
    private const string LockedBack = "ui/frame-empty";
    private const string LockedLine = "ui/field-1";
    private const string LevelText = "TID_CODE_EQUIPMENT_CURRENTLEVEL";

    public required Image icon;

    /// <summary>What a blueprint is about, drawn on its sheet.</summary>
    public Image? sketch;
    public Image? iconLocked;
    public Image? frame;
    public Image? line;
    public Image? itemBg;
    public Text? txtLv;
    public required Text txtCount;

    /// <summary>The quality of equipment.</summary>
    public QualityStar? star;

    private Image Back => Node.Get<Image>()!;

    private Button Button => Node.GetOrAdd<Button>();

    /// <summary>Shows things side by side, each with its number and its details. What nobody knows is left out.</summary>
    public static void ShowAll(IEnumerable<GameItem> items, ItemIcon template, Node parent) => GameUtils.CreateWithTemplate(
        items.Where(item => KTableManager.GetItem().Has(item.ItemId)), template, parent, (item, icon, _) => icon.UpdateIcon(
            ItemIconCom.STANDARD_NO_FRAME, KTableManager.GetItemByID(item.ItemId)!, item, ItemIconAction.SHOW_DETAIL));

    /// <summary>Shows one of each item, without numbers.</summary>
    public static void ShowAll(IEnumerable<int> ids, ItemIcon template, Node parent) => GameUtils.CreateWithTemplate(
        ids.Select(KTableManager.GetItemByID).OfType<KTableItem.Entry>(), template, parent, (row, icon, _) =>
            icon.UpdateIcon(ItemIconCom.ICON | ItemIconCom.BACK, row, new GameItem(row.Id, 1), ItemIconAction.SHOW_DETAIL));

    /// <summary>Shows an item, and what a tap on it does. Currencies have no details.</summary>
    public virtual void UpdateIcon(ItemIconCom com, KTableItem.Entry entry, GameItem item, ItemIconAction act)
    {
        UpdateIcon(com, entry, item);
        if (act == ItemIconAction.NULL || entry.IsCurrency)
            UpdateBtn(false, null);
        else
            UpdateBtnAsShowDetail((GameEvents.ShowItemDetail.Mode)(act - ItemIconAction.SHOW_DETAIL), item);
    }

    public void UpdateIcon(ItemIconCom com, KTableItem.Entry entry, GameItem item)
    {
        var isLocked = com == ItemIconCom.LOCKED;
        Show(iconLocked, isLocked);
        Show(icon, com.HasFlag(ItemIconCom.ICON));
        Show(sketch, com.HasFlag(ItemIconCom.ICON) && entry.Type == ItemType.BLUEPRINT);
        Show(frame, com.HasFlag(ItemIconCom.FRAME));
        Show(line, com.HasFlag(ItemIconCom.LINE) || isLocked);
        Show(itemBg, com.HasFlag(ItemIconCom.ITEM_BG) || isLocked);
        Show(txtLv, com.HasFlag(ItemIconCom.LEVEL) && item.Lv > 0 && entry.Type == ItemType.EQUIPMENT);
        Show(txtCount, com.HasFlag(ItemIconCom.COUNT) && HasCount(entry, item.Count));
        star?.UpdateStar(com.HasFlag(ItemIconCom.BACK) && entry.Type == ItemType.EQUIPMENT
            ? KTableManager.GetEquipmentQualityUpByID(entry.Quality)
            : null);
        Back.Enabled = com.HasFlag(ItemIconCom.BACK) || isLocked;
        if (isLocked)
        {
            Back.Address = LockedBack;
            line?.Address = LockedLine;
            return;
        }

        Fill(entry, item);
    }

    /// <summary>Shows a free place.</summary>
    protected void ShowEmpty()
    {
        foreach (var part in (Widget?[])[icon, sketch, iconLocked, frame, line, itemBg, txtLv, txtCount])
            Show(part, false);
        star?.UpdateStar(null);
        (Back.Enabled, Back.Address) = (true, LockedBack);
        UpdateBtn(false, null);
    }

    /// <summary>Makes a tap do one thing. If it does nothing, it goes through to what lies below.</summary>
    public void UpdateBtn(bool en, Action? cb)
    {
        Button.Interactable = Back.TakesTouches = en;
        Button.Clicked.Clear();
        if (cb != null)
            GameUtils.AddListener(Button, cb);
    }

    public void UpdateBtnAsShowDetail(GameEvents.ShowItemDetail.Mode mode, GameItem bagItem) => UpdateBtn(
        true, () => KGameEventComponent.Create(Node).Send(GameEvents.ShowItemDetail.Create(mode, bagItem)));

    private static void Show(Widget? part, bool isShown) => part?.Node.SetActive(isShown);

    /// <summary>One of a currency is an amount, one of anything else goes without saying.</summary>
    private static bool HasCount(KTableItem.Entry row, int count) =>
        row.Type != ItemType.EQUIPMENT && (count > 1 || (count == 1 && row.Type is ItemType.CONSUMABLE or ItemType.CURRENCY));

    private void Fill(KTableItem.Entry entry, GameItem item)
    {
        icon.Address = sketch is { Node.ActiveSelf: true } ? EmptySheet : entry.Icon;
        if (sketch != null)
            sketch.Address = entry.ForgingImg;
        if (line != null)
            line.Address = KTableManager.GetEquipmentQualityUpByID(entry.Quality)?.QualityLine ?? "";
        if (txtLv != null)
            txtLv.Value = GameUtils.Localization(LevelText, item.Lv);
        txtCount.Value = GameUtils.Localization(KTableUtil.ITEM_COUNT_FORMAT_TID, item.Count);
        if (entry.Type is ItemType.CURRENCY or ItemType.POTION or ItemType.CONSUMABLE)
            Back.Address = CurrencyBack;
        else
            Res.LoadItemIconBg(Back, entry);
    }
}

/// <summary>An item with its name below it.</summary>
public sealed class ItemIconWithName : ItemIcon
{
    public required Text itemName;
}
