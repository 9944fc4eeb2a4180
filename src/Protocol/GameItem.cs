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
}
