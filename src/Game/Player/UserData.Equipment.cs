using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Protocol;

namespace Varrowmede.Player;

// Pieces of equipment. Each has a bag id, also while it is worn.
public sealed partial class UserData
{
    public int GetItemLevelByBagId(int bagId) => data.NonStackableItems.GetValueOrDefault(bagId)?.Lv ?? 1;

    /// <summary>The bag id of the first piece of a kind, or 0.</summary>
    public int GetEquipmentInBagByItemId(int itemId) =>
        data.NonStackableItems.FirstOrDefault(piece => piece.Value.ItemId == itemId).Key;

    public bool IsWearing(int bagId, out EquipmentPos pos)
    {
        pos = (EquipmentPos)data.Equipments.FirstOrDefault(worn => worn.Value == bagId).Key;
        return data.Equipments.Values.Contains(bagId);
    }

    /// <summary>Puts another piece in the place of one in the bag, which keeps its bag id.</summary>
    public void ReplaceNonStackableItemImpl(
        KTableItem.Entry row, int bagId, int lv, int refineDropId, int randomSeed, string reason)
    {
        if (IsEquipment(row))
            PutPiece(row, bagId, lv, refineDropId, randomSeed, reason);
    }

    private static bool IsEquipment(KTableItem.Entry row)
    {
        if (row.Stackable)
            Host.Current.Log.Error("player", $"Try to add stackable item {row.Id}");
        return !row.Stackable;
    }

    private int AddNonStackableItemImpl(KTableItem.Entry row, int count, string reason, int level)
    {
        var bagId = 0;
        for (var i = 0; i < count; i++)
        {
            bagId = GenNewKey(data.NonStackableItems);
            data.NonStackableItems[bagId] = new GameItemInternal { ItemId = row.Id, Lv = level };
            MarkDirty();
            OnItemChanged?.Invoke(new ItemChangedInfo(bagId, 0, 1, ItemEntityChangedType.ADD, row, reason));
        }

        return bagId;
    }

    private void PutPiece(KTableItem.Entry row, int bagId, int lv, int refineDropId, int randomSeed, string reason)
    {
        data.NonStackableItems[bagId] =
            new GameItemInternal { ItemId = row.Id, Lv = lv, RefineDropId = refineDropId, RandomSeed = randomSeed };
        MarkDirty();
        OnItemChanged?.Invoke(new ItemChangedInfo(bagId, 1, 1, ItemEntityChangedType.UPDATE, row, reason));
    }

    private void CostNonStackable(int bagId, string reason, KTableItem.Entry row)
    {
        var wasWorn = IsWearing(bagId, out _);
        RemovePiece(bagId);
        if (wasWorn)
            ReCalcPlayerProperty();
        MarkDirty();
        OnItemChanged?.Invoke(new ItemChangedInfo(bagId, 1, 0, ItemEntityChangedType.COST, row, reason));
    }

    /// <summary>
    /// A worn piece leaves its slot too: the next piece may get the same bag id and must not appear in it.
    /// </summary>
    private void RemovePiece(int bagId)
    {
        data.NonStackableItems.Remove(bagId);
        if (IsWearing(bagId, out var pos))
            data.Equipments.Remove((uint)pos);
    }
}
