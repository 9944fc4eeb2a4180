using System.Diagnostics;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Player.Saving;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Player;

// Everything that the player holds. What stacks is kept by item id, a piece of equipment by a bag id of its own.
// Spending trusts its caller to have checked the amount.
public sealed partial class UserData
{
    public event Action<ItemChangedInfo>? OnItemChanged;

    /// <summary>
    /// Adds an item, and answers the bag id of the last piece if it is equipment. Less than 1 adds nothing.
    /// </summary>
    public int AddItem(int itemId, int change, string reason, ulong group = 0, int level = 1)
    {
        if (change <= 0)
            return 0;

        if (KTableManager.GetItemByID(itemId) is not { } row)
        {
            Host.Current.Log.Error("add item", $"can not find item with id {itemId}");
            return 0;
        }

        if (!row.Stackable)
            return AddNonStackableItemImpl(row, change, reason, level);

        ChangeStackableItemCountImpl(row, change, reason, group);
        return 0;
    }

    public void AddItems(IEnumerable<GameItem> items, string reason, ulong group = 0, List<int>? bagIds = null)
    {
        foreach (var item in items)
        {
            var bagId = AddItem(item.ItemId, item.Count, reason, group, Math.Max(item.Lv, 1));
            if (bagId != 0)
                bagIds?.Add(bagId);
        }
    }

    public void CostItem(int itemId, int change, string reason, ulong group = 0)
    {
        if (change > 0 && KTableManager.GetItemByID(itemId) is { } row)
            ChangeStackableItemCountImpl(row, -change, reason, group);
    }

    /// <summary>Takes some of a stack out of the bag, or one piece of equipment.</summary>
    public void CostItem(GameItem bagItem, int count, string reason, ulong group = 0)
    {
        if (bagItem.Count < 1 || KTableManager.GetItemByID(bagItem.ItemId) is not { } row)
            return;

        if (row.Stackable)
            CostItem(row.Id, count, reason, group);
        else
            CostNonStackable(bagItem.BagId, reason, row);
    }

    public void CostItems(IEnumerable<GameItem> costs, string reason, ulong group = 0)
    {
        foreach (var cost in costs)
            CostItem(cost.ItemId, cost.Count, reason, group);
    }

    /// <summary>Takes one of each.</summary>
    public void CostItems(IEnumerable<int> ids, string reason, ulong group = 0)
    {
        foreach (var id in ids)
            CostItem(id, 1, reason, group);
    }

    /// <summary>How many of a stackable item the player holds.</summary>
    public int GetItemCountByItemId(int id) => data.StackableItems.GetValueOrDefault(id)?.Count ?? 0;

    public int GetCoin() => GetItemCountByItemId(Currency.COIN);

    public int GetIron() => GetItemCountByItemId(Currency.IRON);

    public int GetGem() => GetItemCountByItemId(Currency.GEM);

    public int GetPoint() => GetItemCountByItemId(Currency.POINT);

    public int GetRevivalProp() => GetItemCountByItemId(Currency.REVIVAL_PROP);

    public bool IsCostEnough(int id, int count) => GetCostLack(id, count) <= 0;

    public bool IsCostEnough(GameItem cost) => IsCostEnough(cost.ItemId, cost.Count);

    public bool IsCostEnough(IEnumerable<GameItem>? costs) => costs?.All(IsCostEnough) ?? true;

    /// <summary>What is missing for a price; negative when something would be left.</summary>
    public int GetCostLack(int id, int cost) => cost - GetItemCountByItemId(id);

    public CostOperation CheckCost(int id, int count) => CheckCosts([new GameItem(id, count)]);

    /// <summary>OK, or not enough with everything that is missing.</summary>
    public CostOperation CheckCosts(IEnumerable<GameItem> costs)
    {
        var lacks = costs
            .Select(cost => new CostLack(cost.ItemId, cost.Count, GetCostLack(cost.ItemId, cost.Count)))
            .Where(lack => lack.LackCount > 0);
        return new CostOperation(CostOperation.Result.OK, new CostNotEnoughInfo([.. lacks]));
    }

    /// <summary>Logs what the player holds; not in released programs, where it is nobody else's business.</summary>
    [Conditional("DEBUG")]
    public void DumpItem() => Host.Current.Log.Info(
        "player", string.Join('\n', data.StackableItems.Values.Select(held => $"{held.ItemId}:{held.Count}")));

    /// <summary>What a new player holds.</summary>
    private void InitItems()
    {
        data.StackableItems.Clear();
        data.NonStackableItems.Clear();
        var group = NewGroup;
        var config = KTableUtil.GameConfig;
        Give(Currency.ENERGY, config.EnergyMax);
        Give(Currency.GEM, config.InitialGemNum);
        Give(Currency.COIN, config.InitialCoinNum);
        Give(Currency.IRON, config.InitialIronNum);
        Give(Currency.POINT, config.InitialPointNum);
        Give(Currency.PART, config.InitialPartNum);

        void Give(int id, int count) => AddItem(id, count, ITEM_GAIN_REASON_INTITAL, group);
    }

    private void ChangeStackableItemCountImpl(KTableItem.Entry row, int change, string reason, ulong group)
    {
        if (!row.Stackable)
        {
            Host.Current.Log.Error("player", $"Try to update non stackable item {row.Id}");
            return;
        }

        (var id, change) = ConvertOutputCurrency(row.Id, change);
        if (id != row.Id)
            row = KTableManager.GetItemByID(id) ?? row;
        CollectForFlight(id, change);

        var before = GetItemCountByItemId(id);
        var sum = (long)before + change;
        if (sum is > int.MaxValue or < int.MinValue)
            return;

        var after = (int)Math.Max(sum, 0);
        if (after > 0 || row.IsCurrency)
        {
            data.StackableItems[id] = new GameItemInternal { ItemId = id, Count = after };
            PushCmd(StackableItems.Key(id)[nameof(GameItemInternal.Count)].Increase(change, reason, group));
        }
        else
        {
            data.StackableItems.Remove(id);
            PushCmd(StackableItems.DeleteValueByKey(id, reason, group));
        }

        if (change > 0 && row.Type == ItemType.TOOLS)
            KLocalStorage.SetBool(LSKey.ITEM_TOOLS_NEW, true);
        var kind = change < 0 ? ItemEntityChangedType.COST : ItemEntityChangedType.ADD;
        OnItemChanged?.Invoke(new ItemChangedInfo(0, before, after, kind, row, reason));
        if (id == Currency.GEM && change < 0)
            OnSaveAtOnce?.Invoke();
    }

    /// <summary>
    /// The first free key from the record's counter on. Pieces in the bag and buildings share the counter.
    /// </summary>
    private int GenNewKey<T>(IDictionary<int, T> map)
    {
        while (data.Us == 0 || map.ContainsKey(data.Us))
            data.Us++;
        return data.Us;
    }
}
