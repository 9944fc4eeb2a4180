using Varrowmede.Data.Loot;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Data.Battle;

/// <summary>Menus of drop lists: a roll picks lists and then rolls each of them.</summary>
public sealed class KTableDropMenu : KTable<int, KTableDropMenu.Entry>
{
    /// <summary>
    /// Rolls a menu and adds the items of every picked list; an unknown id adds none. The adjuster may raise the chance
    /// of items and, through it, that of the lists that hold them.
    /// </summary>
    public void RollDrop(
        int id, List<GameItem> dropItem, SeededRandom? rnd = null, DropAdjuster<float, int>? adj = null,
        KTableDropList? tbList = null)
    {
        if (GetEntryByID(id) is not { } menu)
            return;

        rnd ??= GameUtils.Rng;
        tbList ??= KTableManager.GetDropList();
        if (TryAdjustMenu(menu, tbList, dropItem, rnd, adj))
            return;

        foreach (var list in PickLists(menu, rnd))
            tbList.RollDrop(list, dropItem, rnd, adj);
    }

    /// <summary>Calls the action with every drop list of a menu.</summary>
    public void IterateDropList(int id, Action<KTableDropList.Entry> action)
    {
        foreach (var list in GetEntryByID(id)?.Drop ?? [])
        {
            if (KTableManager.GetDropListByID(list) is { } row)
                action(row);
        }
    }

    private static List<int> PickLists(Entry menu, SeededRandom rnd, DropAdjuster<float, int>? adjuster = null)
    {
        var lists = new List<int>();
        DropImpl.Drop(menu, rnd, lists, adjuster);
        return lists;
    }

    /// <summary>
    /// The roll with raised lists. False, with nothing added, when the menu has no chances to raise or the adjuster
    /// refuses.
    /// </summary>
    private static bool TryAdjustMenu(
        Entry menu, KTableDropList tbList, List<GameItem> dropItem, SeededRandom rnd, DropAdjuster<float, int>? adj)
    {
        if (adj == null || menu.RandomType != RandomType.PROBABILITY)
            return false;

        var raised = new Dictionary<int, float>();
        for (var i = 0; i < menu.Drop.Length; i++)
        {
            if (menu.Weight[i] > 0 && tbList.GetEntryByID(menu.Drop[i]) is { } list
                && !TryRaise(list, menu.Weight[i], adj, raised))
                return false;
        }

        if (raised.Count == 0)
            return false;

        foreach (var list in PickLists(menu, rnd, RaisedWeight))
            tbList.RollDrop(list, dropItem, rnd, raised.ContainsKey(list) ? null : adj);
        return true;

        bool RaisedWeight(RandomType type, int list, float before, out float after) =>
            raised.TryGetValue(list, out after);
    }

    /// <summary>Asks the adjuster for each item of a list; false when it refuses one that must be asked.</summary>
    private static bool TryRaise(
        KTableDropList.Entry list, float before, DropAdjuster<float, int> adj, Dictionary<int, float> raised)
    {
        var byChance = list.RandomType == RandomType.PROBABILITY;
        for (var i = 0; i < list.Weight.Length; i++)
        {
            // an item rarer than its list is raised inside the list
            if (list.Weight[i] <= 0 || (byChance && list.Weight[i] <= before))
                continue;

            if (adj(RandomType.PROBABILITY, list.ItemId[i], before, out var after))
            {
                raised[list.Id] = after;
                if (byChance)
                    return true;
            }
            else if (!byChance)
            {
                return false;
            }
        }

        return true;
    }

    public sealed class Entry : KTableEntry, IDrop<float, int, int>
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        public RandomType RandomType { get; init; }
        [RowOf<KTableDropList>] public int[] Drop { get; private set; } = new int[8];

        /// <summary>A weight, or a chance from 0 to 1 where each list falls by itself.</summary>
        public float[] Weight { get; private set; } = new float[8];

        int IDrop<float, int, int>.RandomParam => 1;

        public int ProvideDataForAdjuster(int idx) => Drop[idx];

        public bool ProvideResult(int idx, out int result)
        {
            result = Drop[idx];
            return true;
        }
    }
}
