namespace Varrowmede.Protocol;

/// <summary>What has happened in a room.</summary>
public sealed partial class BattleRoomRecord
{
    /// <summary>Whether an offer is taken. They are counted from 1: the lowest bit says that somebody was met here.</summary>
    public bool IsIndexItemBuyed(int index) => (CompleteState & (1 << index)) != 0;

    public void RecordIndexItemBuy(int index) => CompleteState |= 1 << index;

    /// <summary>Remembers what is on offer, in the place of what was before.</summary>
    public void Keep(IEnumerable<GameItem> goods)
    {
        SavedValues.Clear();
        SavedValues.AddRange(goods.Select(thing => new BattleRoomRecordSavedValues { ItemId = thing.ItemId, Count = thing.Count }));
    }

    /// <summary>Everything can be bought again.</summary>
    public void ResetRecordIndexItemBuy() => CompleteState = 0;
}
