namespace Varrowmede.Protocol;

public sealed partial class GameItem
{
    public GameItem(int itemId, int count)
        : this()
    {
        ItemId = itemId;
        Count = count;
    }

    public static GameItem NewStackable(int itemId, int count) => new(itemId, count);

    public static GameItem NewNonStackable(int itemId, int lv, int bagId, int refineDropId, int randomSeed) =>
        new(itemId, 1) { Lv = lv, BagId = bagId, RefineDropId = refineDropId, RandomSeed = randomSeed };

    /// <summary>
    /// At most one item. <paramref name="toItem"/> is the player's: it turns an id that stands for minutes of output
    /// into the currency and the amount.
    /// </summary>
    public static List<GameItem> GenItems(int itemId, int count, Func<int, int, GameItem> toItem) =>
        itemId < 1 ? [] : [toItem(itemId, count)];

    public static List<GameItem> GenItems(
        IEnumerable<int> itemIds, IEnumerable<int> counts, Func<int, int, GameItem> toItem) =>
        [.. itemIds.Zip(counts, (itemId, count) => GenItems(itemId, count, toItem)).SelectMany(items => items)];

    /// <summary>Adds the pairs whose item exists and whose count is at least 1.</summary>
    public static void AddItemsTo(
        List<GameItem> items, IEnumerable<int> itemIds, IEnumerable<int> counts, Predicate<int> exists) =>
        items.AddRange(itemIds.Zip(counts, (itemId, count) => new GameItem(itemId, count))
            .Where(item => item.Count >= 1 && exists(item.ItemId)));
}
