using Varrowmede.Data;
using Varrowmede.Engine;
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

    /// <summary>Parts the entries into stacks as they lie in a bag, the last entry first. Unknown items are left out.</summary>
    public static void DistinctItemsWithStack(this IList<GameItem> items)
    {
        for (var i = items.Count - 1; i >= 0; i--)
        {
            var item = items[i];
            items.RemoveAt(i);
            if (KTableManager.GetItemByID(item.ItemId) is not { } row)
            {
                Host.Current.Log.Error("items", $"there is no item {item.ItemId}");
                continue;
            }

            var left = item.Count;
            while (row.Stacknum > 0 && left > row.Stacknum)
            {
                items.Append(item.ItemId, row.Stacknum);
                left -= row.Stacknum;
            }

            items.Append(item.ItemId, left);
        }
    }

    public static IList<GameItem> Append(this IList<GameItem> items, int id, int count)
    {
        items.Add(new GameItem(id, count));
        return items;
    }
}
