namespace Varrowmede.Player;

/// <summary>What an item would have cost and how much of it is missing.</summary>
public readonly record struct CostLack(int ItemId, int ItemCost, int LackCount);

/// <summary>
/// The items that are missing for a price, in its order. The last one is the one that the player is told of.
/// </summary>
public readonly partial record struct CostNotEnoughInfo(IReadOnlyList<CostLack>? Lacks)
{
    public int ItemId => Last.ItemId;

    public int ItemCost => Last.ItemCost;

    public int LackCount => Last.LackCount;

    public int DataSize => Lacks?.Count ?? 0;

    private CostLack Last => Lacks is { Count: > 0 } ? Lacks[^1] : default;

    /// <summary>One of the lacks; the first one for an unknown index, nothing when there is none.</summary>
    public CostLack GetData(int idx) =>
        DataSize == 0 ? default : Lacks![idx >= 0 && idx < DataSize ? idx : 0];
}
