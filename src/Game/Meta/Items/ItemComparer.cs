using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Player;
using Varrowmede.Protocol;

namespace Varrowmede.Meta.Items;

/// <summary>Orders items for a list: by kind, and then the best first.</summary>
/// <param name="IncludeWeared">What the hero wears comes before the rest.</param>
/// <param name="IsUpgradeable">And before that, what can rise by a quality now.</param>
public sealed record ItemComparerQuality(bool IncludeWeared, bool IsUpgradeable) : IComparer<GameItem>
{
    public static readonly ItemComparerQuality ComparerQualityUp = new(IncludeWeared: true, IsUpgradeable: true);
    public static readonly ItemComparerQuality Comparer = new(IncludeWeared: false, IsUpgradeable: false);

    /// <summary>Decides before everything else if it can; a lesson pins the items that it points at.</summary>
    public static Func<GameItem, GameItem, int?>? comparerOverride
    {
        get => Host.Current.Service<Slot>().Override;
        set => Host.Current.Service<Slot>().Override = value;
    }

    public int Compare(GameItem? a, GameItem? b)
    {
        if (ComparedItem.Of(a) is not { } first || ComparedItem.Of(b) is not { } second)
            return 0;

        return comparerOverride?.Invoke(a!, b!) ?? first.CompareSteps(
            second,
            item => (int)item.Row.Type,
            item => IsUpgradeable && item.CanRise ? 0 : 1,
            item => IncludeWeared && item.IsWorn ? 0 : 1,
            item => -item.Row.Quality,
            item => item.Slot);
    }

    private sealed class Slot
    {
        public Func<GameItem, GameItem, int?>? Override { get; set; }
    }
}

/// <summary>Orders items by kind and by the place where they are worn, and the best first only within that.</summary>
public sealed record ItemComparerCategory(bool IncludeWeared) : IComparer<GameItem>
{
    public static readonly ItemComparerCategory ComparerIncludeWeared = new(true);
    public static readonly ItemComparerCategory Comparer = new(false);

    public int Compare(GameItem? a, GameItem? b)
    {
        if (ComparedItem.Of(a) is not { } first || ComparedItem.Of(b) is not { } second)
            return 0;

        return first.CompareSteps(
            second,
            item => (int)item.Row.Type,
            item => IncludeWeared && item.IsWorn ? 0 : 1,
            item => item.Slot,
            item => -item.Row.Quality);
    }
}

/// <summary>An item with what its order depends on.</summary>
internal readonly record struct ComparedItem(GameItem Item, KTableItem.Entry Row)
{
    public bool CanRise => Row.Type == ItemType.EQUIPMENT && Player.Equipment.EquipmentCanQualityUp(Item).Is(CostOperation.Result.OK);

    public bool IsWorn => Row.Type == ItemType.EQUIPMENT && Player.IsWearing(Item.BagId, out _);

    /// <summary>Where it is worn, or for a fragment what it becomes a part of.</summary>
    public int Slot => Row.Type switch
    {
        ItemType.FRAGMENT => (int)Row.SubType,
        ItemType.EQUIPMENT => (int)(KTableManager.GetEquipmentByID(Row.SubId)?.Pos ?? 0),
        _ => 0,
    };

    private static UserData Player => UserData.Current;

    public static ComparedItem? Of(GameItem? item) =>
        item != null && KTableManager.GetItemByID(item.ItemId) is { } row ? new ComparedItem(item, row) : null;

    /// <summary>The first step with a difference decides, the smaller number first; then order, level and count do.</summary>
    public int CompareSteps(ComparedItem other, params ReadOnlySpan<Func<ComparedItem, int>> steps)
    {
        foreach (var step in steps)
        {
            if (step(this).CompareTo(step(other)) is not 0 and var result)
                return result;
        }

        return (Row.Order, -Item.Lv, -Item.Count).CompareTo((other.Row.Order, -other.Item.Lv, -other.Item.Count));
    }
}
