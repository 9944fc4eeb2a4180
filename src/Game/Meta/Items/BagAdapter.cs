using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Meta.Items;

public enum BagOrder
{
    /// <summary>The best of each kind first.</summary>
    QUALITY,

    /// <summary>By the place where a piece is worn, and the best first only within that.</summary>
    CATEGORY,
}

/// <summary>
/// A part of the player's bag as a grid. It may be loaded again whenever the record changes: what is selected stays so
/// as long as it is there.
/// </summary>
[Layout("kit/bag")]
public sealed class BagAdapter : View
{
    public enum Mode
    {
        /// <summary>Taps are the page's business; free places fill the last row.</summary>
        WORKSHOP,

        /// <summary>One piece is selected.</summary>
        UPGRADE,

        /// <summary>Each tap selects an item or gives it free.</summary>
        MULTI_DISMANTLE,
    }

    public required ScrollView scroll;
    public required Grid content;
    public required BagItemIcon itemTemplate;

    private readonly HashSet<GameItem> selected = new(new ReferenceComparer());
    private List<GameItem> items = [];
    private List<GameItem> showed = [];
    private Mode mode;
    private BagFilter currentFilter;
    private BagOrder currentOrder;

    /// <summary>Decides in the place of the selection which icons are marked as selected.</summary>
    public Func<GameItem, KTableItem.Entry, bool>? IsSelected { get; set; }

    /// <summary>What leads nowhere now is pale; it can be tapped all the same.</summary>
    public Func<KTableItem.Entry, bool>? IsUseful { get; set; }

    /// <summary>Whether something is selected now, and what changed; null for several things at once.</summary>
    public List<Action<bool, GameItem?>> OnSelectChanged { get; } = [];

    /// <summary>What its icons tell of whose they are.</summary>
    public int Owner => Node.Id;

    /// <summary>Shows what the bag holds now.</summary>
    /// <param name="focusBagId">Selects this piece too.</param>
    public void ReloadData(
        Mode mode, BagOrder order, BagFilter filter, int focusBagId = 0, bool needScroll = false,
        GetBagProcessor? processor = null)
    {
        (this.mode, currentOrder, currentFilter) = (mode, order, filter);
        items = UserData.Current.GetBag(filter, processor);
        KeepSelection();
        if (items.Find(item => focusBagId != 0 && item.BagId == focusBagId) is { } focus)
            selected.Add(focus);
        showed = [.. items];
        SortAndShow();
        if (needScroll && IconOf(items.Find(selected.Contains) ?? GetFirstItem()) is { } icon)
            scroll.ScrollTo(icon.Node);
    }

    /// <summary>Shows fewer kinds of what was loaded, or another order.</summary>
    public void FilterOrSort(BagOrder order, BagFilter filter)
    {
        if ((order, filter) == (currentOrder, currentFilter))
            return;

        (currentOrder, currentFilter) = (order, filter);
        showed = items.FindAll(item => RowOf(item) is { } row && filter.Has(row.Type));
        SortAndShow();
    }

    public List<GameItem> GetSelected() => [.. selected];

    public void SetSelected(IEnumerable<GameItem> records)
    {
        selected.Clear();
        selected.UnionWith(records);
        Tell(true, null);
    }

    public void ClearSelection() => SetSelected([]);

    /// <summary>Selects everything of some qualities, or gives it free.</summary>
    public void MultiSelectByQuality(IReadOnlyCollection<int> qualities, bool isCheck) => SelectAll(isCheck, (row, isSelected) =>
        qualities.Contains(row.Quality) ? isCheck : isSelected);

    /// <summary>Selects all equipment of some qualities besides.</summary>
    public void FilterMultiSelectEquipByQuality(IReadOnlyCollection<int> qualities, bool isCheck) => SelectAll(
        isCheck, (row, isSelected) => isSelected || (row.Type == ItemType.EQUIPMENT && qualities.Contains(row.Quality)));

    public GameItem? GetFirstItem() => showed.FirstOrDefault();

    public int GetBagShowdCount() => showed.Count;

    /// <summary>Takes an icon away, as when it flies somewhere, and answers it.</summary>
    public BagItemIcon? HideItem(GameItem item)
    {
        if (IconOf(item) is not { } icon)
            return null;

        icon.Node.GetOrAdd<Group>().Alpha = 0;
        icon.UpdateBtn(false, null);
        return icon;
    }

    /// <summary>Brings a piece into view.</summary>
    public BagItemIcon? GetEquipmentIconByBagId(int bagId)
    {
        var icon = bagId == 0 ? null : IconOf(showed.FindLast(item => item.BagId == bagId));
        if (icon != null)
            scroll.ScrollTo(icon.Node);
        return icon;
    }

    protected override void OnCreate() =>
        KGameEventComponent.Create(Node).Listen<GameEvents.OnBagItemSelected>(OnTap);

    private static KTableItem.Entry? RowOf(GameItem item) => KTableManager.GetItemByID(item.ItemId);

    /// <summary>Each load makes new records; those that look like the selected ones take their place.</summary>
    private void KeepSelection()
    {
        var before = selected.ToList();
        selected.Clear();
        selected.UnionWith(items.Where(before.Remove));
    }

    private void SortAndShow()
    {
        var worn = currentFilter.HasFlag(BagFilter.INCLUDE_WEARED);
        IComparer<GameItem> comparer = currentOrder == BagOrder.CATEGORY
            ? worn ? ItemComparerCategory.ComparerIncludeWeared : ItemComparerCategory.Comparer
            : worn ? ItemComparerQuality.ComparerQualityUp : ItemComparerQuality.Comparer;
        showed = [.. showed.Order(comparer)];
        if (mode == Mode.WORKSHOP && showed.Count > 0)
        {
            while (showed.Count % content.Columns != 0)
                showed.Add(new GameItem());
        }

        Draw();
    }

    private void Draw() => GameUtils.CreateWithTemplate(showed, itemTemplate, content.Node, (item, icon, _) =>
    {
        var row = RowOf(item);
        icon.Owner = Owner;
        icon.UpdateIcon(mode, item, row, row != null && (IsSelected?.Invoke(item, row) ?? selected.Contains(item)));
        if (row != null && IsUseful?.Invoke(row) == false)
            icon.Pale();
    });

    private void OnTap(GameEvents.OnBagItemSelected tap)
    {
        if (tap.owner != Owner || mode == Mode.WORKSHOP)
            return;

        var item = tap.data;
        if (mode == Mode.UPGRADE && !selected.Contains(item))
            selected.Clear();
        if (!selected.Add(item) && mode == Mode.MULTI_DISMANTLE)
            selected.Remove(item);
        Tell(selected.Contains(item), item);
        Draw();
    }

    private void SelectAll(bool isCheck, Func<KTableItem.Entry, bool, bool> decide)
    {
        selected.RemoveWhere(item => RowOf(item) is not { } row || !currentFilter.Has(row.Type));
        foreach (var item in items)
        {
            if (RowOf(item) is not { } row || !currentFilter.Has(row.Type))
                continue;

            if (decide(row, selected.Contains(item)))
                selected.Add(item);
            else
                selected.Remove(item);
        }

        Tell(isCheck, null);
        Draw();
    }

    private BagItemIcon? IconOf(GameItem? item) =>
        content.Node.FindAll<BagItemIcon>().Find(icon => ReferenceEquals(icon.BagItem, item));

    private void Tell(bool isSelected, GameItem? item) => OnSelectChanged.ForEach(heard => heard(isSelected, item));
}
