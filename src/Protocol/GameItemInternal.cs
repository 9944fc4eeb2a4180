namespace Varrowmede.Protocol;

public sealed partial class GameItemInternal
{
    /// <summary>A piece of equipment as screens and rules hand it around.</summary>
    public GameItem ToBagItem(int bagId) => GameItem.NewNonStackable(ItemId, Lv, bagId, RefineDropId, RandomSeed);
}
