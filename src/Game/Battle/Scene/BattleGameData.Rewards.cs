using Google.Protobuf.Collections;
using Varrowmede.Battle.Events;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Battle.Scene;

/// <content>What the hero has gathered in this battle.</content>
public abstract partial class BattleGameData
{
    /// <summary>From so many entries on, those of one item become one.</summary>
    private const int MostEntries = 5;

    public RepeatedField<GameItem> RewardList => BasicSerializedData.Rewards;

    public void AddRewardsInBattle(GameItem item)
    {
        RewardList.Add(item);
        if (item.ItemId is Currency.COIN_BATTLE or Currency.GEM)
            Send(GameEvents.ShowCurrencyCollectTips.Create(item.ItemId, item.Count));
    }

    /// <summary>Takes copies of what was found. Soup is eaten at once and never kept.</summary>
    public void CollectDrops(params IEnumerable<GameItem> found)
    {
        foreach (var item in found.Where(item => KTableManager.GetItemByID(item.ItemId)?.Type != ItemType.POTION))
            AddRewardsInBattle(item.Clone());
        if (RewardList.Count > MostEntries)
            MergeRewards();
        TellRewards();
    }

    /// <summary>Pays with what was gathered here, the latest first. What could not be paid is left in the item.</summary>
    public void ComsumeReward(GameItem item)
    {
        for (var i = RewardList.Count - 1; i >= 0 && item.Count > 0; i--)
        {
            var entry = RewardList[i];
            if (entry.ItemId != item.ItemId)
                continue;

            var taken = Math.Min(entry.Count, item.Count);
            (entry.Count, item.Count) = (entry.Count - taken, item.Count - taken);
            if (entry.Count < 1)
                RewardList.RemoveAt(i);
        }

        TellRewards();
    }

    /// <summary>Adds up the entries of each item.</summary>
    public void MergeRewards()
    {
        var merged = RewardList.GroupBy(entry => entry.ItemId).ToList();
        foreach (var group in merged)
            group.First().Count = group.Sum(entry => entry.Count);
        var first = merged.ConvertAll(group => group.First());
        RewardList.Clear();
        RewardList.AddRange(first);
    }

    /// <summary>Whether the player's purse could take no more of a currency.</summary>
    public bool IsDropCurrencyFull(int itemId) =>
        CountInRewards(itemId) + Player.GetItemCountByItemId(itemId) >= Player.GetCurrencyCapacity(itemId);

    public int CountInRewards(int itemId) =>
        RewardList.Where(entry => entry.ItemId == itemId).Sum(entry => entry.Count);

    /// <summary>Deals things out to those who carry them, as evenly as it goes.</summary>
    protected static void Share(int itemId, int count, IList<List<GameItem>> carriers)
    {
        for (var i = 0; i < carriers.Count; i++)
        {
            var part = (count / carriers.Count) + (i < count % carriers.Count ? 1 : 0);
            if (part > 0)
                carriers[i].Add(new GameItem { ItemId = itemId, Count = part });
        }
    }

    /// <summary>Copies of all that was found: the best first, each thing once.</summary>
    protected List<GameItem> SumUpRewards()
    {
        List<GameItem> all = [.. RewardList.Select(item => item.Clone())];
        all.DistinctItemsWithStack();
        all = [.. all.Order(ItemComparerQuality.Comparer)];
        all.GroupById();
        return all;
    }

    private void TellRewards()
    {
        // what flew to the hero as he fell still arrives
        if (hasFallen)
            KeepEnding(isWon: false);
        Send(BattleEvents.OnUpdateBattleSceneRewards.Create());
    }
}
