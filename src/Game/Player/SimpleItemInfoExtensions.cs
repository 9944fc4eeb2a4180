using Varrowmede.Protocol;

namespace Varrowmede.Player;

/// <summary>What lists of items need again and again.</summary>
public static class SimpleItemInfoExtensions
{
    /// <summary>Merges the entries of each item into its first one.</summary>
    public static void GroupById(this IList<GameItem> items)
    {
        for (var i = items.Count - 1; i > 0; i--)
        {
            if (items.Take(i).FirstOrDefault(earlier => earlier.ItemId == items[i].ItemId) is not { } first)
                continue;

            first.Count += items[i].Count;
            items.RemoveAt(i);
        }
    }
}
