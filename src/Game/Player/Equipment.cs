using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Meta.Items;
using Varrowmede.Protocol;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Player;

public enum EquipmentOperation
{
    LEVEL_UP,
    QUALITY_UP,
    REFINE,
}

public enum WearResultCode
{
    OK,
    EXCEPTION,
    NOT_UNLOCK,
}

/// <summary>What a piece becomes with its next quality, and what that costs; the coins come first.</summary>
public sealed record QualityUp(KTableItem.Entry Next, IReadOnlyList<GameItem> Costs);

/// <summary>
/// What is worn, and how pieces get better. A piece is known by its bag id, also while it is worn. Which pieces are worn
/// and their levels are told by the record alone, not by the log of changes.
/// </summary>
public sealed class Equipment(UserData player) : UserData.Topic(player)
{
    private const string DismantleReason = "ITEM_GAIN_REASON_EQUIPMENT_BREAK";

    /// <summary>Every piece that is worn, and where.</summary>
    public IEnumerable<(EquipmentPos Pos, GameItem Piece)> Worn =>
        from place in Record.Equipments
        let piece = GetItemByBagId(place.Value)
        where piece != null
        orderby place.Key
        select ((EquipmentPos)place.Key, piece);

    public GameItem? GetItemByBagId(int bagId) =>
        Record.NonStackableItems.TryGetValue(bagId, out var piece) ? piece.ToBagItem(bagId) : null;

    /// <summary>The piece worn at a place, or null.</summary>
    public GameItem? GetWearedEquipment(EquipmentPos pos) => IsWearing(pos, out var bagId) ? GetItemByBagId(bagId) : null;

    public bool IsWearing(EquipmentPos pos, out int bagId) => Record.Equipments.TryGetValue((uint)pos, out bagId);

    /// <summary>Whether something could be worn without taking anything off; a badge has two places.</summary>
    public bool HasRoomFor(EquipmentPos pos) => pos == EquipmentPos.BADGE
        ? HasRoomFor(EquipmentPos.BADGE1) || HasRoomFor(EquipmentPos.BADGE2)
        : !IsWearing(pos, out _);

    /// <param name="unlockLv">The chapter that opens the place.</param>
    public bool IsEquipmentPosUnlocked(EquipmentPos pos, out int unlockLv)
    {
        unlockLv = KTableUtil.GameConfig.GetUnlockChapterByEquipmentPos(pos);
        return Player.HighestChapterReached(GameMode.ChapterNormal)?.Id >= unlockLv;
    }

    /// <summary>Whether pieces can be improved and taken apart at all.</summary>
    public bool WorkbenchModuleUnlocked() =>
        Player.IsChapterLevelReached(KTableUtil.GameConfig.EquipmentQualityUnlockChapterLevel);

    /// <summary>The highest level that equipment can have.</summary>
    public int GetEquipmentLevelUpgradeLimit() =>
        KTableManager.GetBuildingBaseByID(Player.MainBuildingLevel)?.EquipmentLevelLimit ?? 0;

    /// <summary>Whether a larger post house would allow higher levels.</summary>
    public bool CanRaiseLevelLimit() => Player.MainBuildingLevel < KTableManager.GetBuildingBase().Entries[^1].Id;

    /// <summary>Whether something could be done for a worn piece now.</summary>
    public bool WearingEquipmentCan(EquipmentOperation op) => Worn.Any(worn => (op switch
    {
        EquipmentOperation.LEVEL_UP => EquipmentCanLevelUpgrade(worn.Piece),
        EquipmentOperation.QUALITY_UP => EquipmentCanQualityUp(worn.Piece),
        _ => EquipmentCanRefine(worn.Piece),
    }).Is(CostOperation.Result.OK));

    /// <summary>Whether a worn piece can rise at all, whatever that costs.</summary>
    public bool WearingEquipmentNotReachMax(EquipmentOperation op) => Worn.Any(worn => op switch
    {
        EquipmentOperation.LEVEL_UP => worn.Piece.Lv < GetEquipmentLevelUpgradeLimit(),
        EquipmentOperation.QUALITY_UP => KTableManager.GetItemByID(worn.Piece.ItemId)?.GetNextQuality() != null,
        _ => false,
    });

    /// <summary>Whether any piece, worn or not, can rise by a quality now.</summary>
    public bool EquipmentsCanEnhance() => Record.NonStackableItems.Any(piece =>
        EquipmentCanQualityUp(piece.Value.ToBagItem(piece.Key)).Is(CostOperation.Result.OK));

    /// <summary>Whether the next level can be paid. At the highest level the question makes no sense.</summary>
    public CostOperation EquipmentCanLevelUpgrade(GameItem item) =>
        Find(item) is { } piece && piece.Lv < GetEquipmentLevelUpgradeLimit()
        && KTableUtil.GetEquipmentByItemId(piece.ItemId) is { } row
            ? Player.CheckCost(Currency.COIN, row.UpgradeCost(piece.Lv + 1))
            : CostOperation.Exception;

    public CostOperation EquipmentCanQualityUp(GameItem item) =>
        Find(item) is { } piece && GetEquipmentQualityUpCost(piece.ItemId) is { } step
            ? Player.CheckCosts(step.Costs)
            : CostOperation.Exception;

    public CostOperation EquipmentCanRefine(GameItem item) =>
        Find(item) is { } piece && RefineCosts(piece.ItemId) is { } costs
            ? Player.CheckCosts(costs)
            : CostOperation.Exception;

    /// <summary>Null for the highest quality, and for what is no equipment.</summary>
    public static QualityUp? GetEquipmentQualityUpCost(int itemId)
    {
        if (KTableManager.GetItemByID(itemId) is not { } item || item.GetNextQuality() is not { } next
            || KTableManager.GetEquipmentByID(item.SubId) is not { } row
            || item.Quality < 1 || item.Quality > row.QualityUpCostCoin.Length)
            return null;

        var step = item.Quality - 1;
        return new QualityUp(next,
        [
            new GameItem(Currency.COIN, row.QualityUpCostCoin[step]),
            new GameItem(row.QualityUpCostItemId[step], row.QualityUpCostItemNum[step]),
        ]);
    }

    public bool IsEquipmentLevelUpgradeCostMaterialId(GameItem item, int itemId) =>
        itemId == Currency.COIN && Find(item) != null;

    public bool IsEquipmentRefineCostMaterialId(GameItem item, int itemId) =>
        Find(item) is { } piece && RefineCosts(piece.ItemId)?.Any(cost => cost.ItemId == itemId && itemId > 0) == true;

    /// <summary>Null while a piece is too plain to be refined.</summary>
    public static IReadOnlyList<GameItem>? RefineCosts(int itemId) =>
        KTableManager.GetItemByID(itemId) is { } item && KTableManager.GetEquipmentByID(item.SubId) is { } row
        && item.Quality >= row.RefineLevel[0] && KTableManager.GetEquipmentQualityUpByID(item.Quality) is { } tier
            ? [new(Currency.COIN, tier.RefineCostCoin), new(tier.RefineCostItemId, tier.RefineCostItemNum)]
            : null;

    /// <summary>
    /// Which properties refining a piece draws: those of the highest quality that it has reached; 0 for none.
    /// </summary>
    public static int GetRefineDropId(int itemId)
    {
        if (KTableManager.GetItemByID(itemId) is not { } row
            || KTableManager.GetEquipmentByID(row.SubId) is not { } equipment)
            return 0;

        return equipment.RefineLevel.Zip(equipment.RefineDrop)
            .Where(refine => refine.First > 0 && refine.First <= row.Quality)
            .OrderByDescending(refine => refine.First)
            .FirstOrDefault().Second;
    }

    public CostOperation LevelUpgradeEquipment(GameItem item)
    {
        var result = EquipmentCanLevelUpgrade(item);
        if (!result.Is(CostOperation.Result.OK))
            return result;

        var piece = Find(item)!;
        piece.Lv++;
        var price = KTableUtil.GetEquipmentByItemId(piece.ItemId)!.UpgradeCost(piece.Lv);
        Player.CostItem(Currency.COIN, price, "UpgradeEquipment", NewGroup);
        Player.OnEquipmentLvUp();
        return result;
    }

    /// <summary>Makes the same piece of the next quality. It keeps its level, its refined lines and its bag id.</summary>
    public CostOperation QualityUpEquipment(GameItem item)
    {
        const string reason = "QualityUpEquipment";
        var result = EquipmentCanQualityUp(item);
        if (!result.Is(CostOperation.Result.OK))
            return result;

        var (piece, group) = (Find(item)!, NewGroup);
        var step = GetEquipmentQualityUpCost(piece.ItemId)!;
        Player.ReplaceNonStackableItemImpl(step.Next, item.BagId, piece.Lv, piece.RefineDropId, piece.RandomSeed, reason);
        Player.CostItems(step.Costs, reason, group);
        Player.OnEquipmentQualityUp();
        return result;
    }

    /// <summary>Pays for new lines. Whoever draws them keeps them with <see cref="ChangeItemRefineParams"/>.</summary>
    public CostOperation RefineEquipment(GameItem item)
    {
        var result = EquipmentCanRefine(item);
        if (result.Is(CostOperation.Result.OK))
            Player.CostItems(RefineCosts(Find(item)!.ItemId)!, "RefineEquipment", NewGroup);
        return result;
    }

    /// <summary>Draws new lines for a piece. They are the player's once they are kept.</summary>
    public static GameItem RollRefine(GameItem item) => GameItem.NewNonStackable(
        item.ItemId, item.Lv, item.BagId, GetRefineDropId(item.ItemId), unchecked((int)Host.Current.Time.UtcNow.Ticks));

    /// <summary>Keeps lines that <see cref="RollRefine"/> has drawn, in the place of those before.</summary>
    public bool KeepRefine(GameItem rolled)
    {
        if (Find(rolled) is not { } piece || KTableManager.GetItemByID(piece.ItemId) is not { } row)
            return false;

        ChangeItemRefineParams(row, rolled.BagId, piece.Lv, rolled.RefineDropId, rolled.RandomSeed);
        return true;
    }

    public void ChangeItemRefineParams(
        KTableItem.Entry row, int bagId, int lv, int dropId, int seed, Action? callback = null)
    {
        Player.ReplaceNonStackableItemImpl(row, bagId, lv, dropId, seed, "change item refine random seed");
        Player.ReCalcPlayerProperty();
        callback?.Invoke();
    }

    /// <summary>Puts a piece on; what was worn there goes back into the bag.</summary>
    /// <param name="appointedPos">Which of two badges it replaces; of no matter for all else.</param>
    /// <returns>Also where it is worn, and the chapter that opens that place.</returns>
    public DataOperationResult<WearResultCode, (EquipmentPos Pos, int UnlockLv)> Wear(
        GameItem item, EquipmentPos appointedPos = EquipmentPos.NULL)
    {
        if (Find(item) is not { } piece || KTableUtil.GetEquipmentByItemId(piece.ItemId) is not { } row)
            return WearResultCode.EXCEPTION;

        var pos = row.Pos != EquipmentPos.BADGE ? row.Pos
            : appointedPos != EquipmentPos.NULL ? appointedPos
            : HasRoomFor(EquipmentPos.BADGE1) ? EquipmentPos.BADGE1
            : HasRoomFor(EquipmentPos.BADGE2) ? EquipmentPos.BADGE2
            : EquipmentPos.BADGE;
        if (!IsEquipmentPosUnlocked(pos, out var unlockLv))
            return new(WearResultCode.NOT_UNLOCK, (pos, unlockLv));

        Record.Equipments[(uint)pos] = item.BagId;
        Player.ReCalcPlayerProperty();
        return new(WearResultCode.OK, (pos, unlockLv));
    }

    /// <summary>Puts a worn piece back into the bag, if that has a free slot.</summary>
    public bool TakeOff(GameItem item, out EquipmentPos pos)
    {
        if (!Player.IsWearing(item.BagId, out pos) || Player.BagRemainCapacity() <= 0)
            return false;

        TakeOff(pos);
        return true;
    }

    public void TakeOff(EquipmentPos pos)
    {
        Record.Equipments.Remove((uint)pos);
        Player.ReCalcPlayerProperty();
    }

    /// <summary>Gives a piece and puts it on at once. If the bag has no room for the old one, that goes by mail.</summary>
    public void ReplaceEquipment(int itemId, int itemLevel, string reason)
    {
        if (KTableUtil.GetEquipmentByItemId(itemId) is not { } row)
            return;

        if (GetWearedEquipment(row.Pos) is { } worn && !TakeOff(worn, out _))
        {
            Player.CostItem(worn, 1, "bag full move to mail", NewGroup);
            worn.BagId = 0;
            Player.CreateItemMail([worn], SendMailType.UNEQUIP_BAG_FULL);
        }

        var bagId = Player.AddItem(itemId, 1, reason, NewGroup, itemLevel);
        TipsHelper.Instance.OnHideNewMark(bagId);
        Wear(GetItemByBagId(bagId)!);
    }

    /// <summary>Notes who last offered a piece to try.</summary>
    public void RecordTryingEquipmentNpc(int npcId)
    {
        Record.PackageInfo.LastTryEquipmentNpc = npcId;
        MarkDirty();
    }

    /// <summary>The coins for taking things apart: their price, and a share of what their levels have cost.</summary>
    public static int GetDismantleRepayCoin(int itemId, int lv, int num)
    {
        if (KTableManager.GetItemByID(itemId) is not { } item)
            return 0;

        var row = item.Type == ItemType.EQUIPMENT ? KTableManager.GetEquipmentByID(item.SubId) : null;
        var levels = row == null ? 0 : Enumerable.Range(1, Math.Max(lv, 0)).Sum(row.UpgradeCost);
        return num * (item.Price + (int)MathF.Floor(KTableUtil.GameConfig.DismantleLevelRatio * levels));
    }

    /// <summary>
    /// Takes some of a stack apart, or one piece, also a worn one. What the bag no longer holds stays whole.
    /// </summary>
    public void DismantleItems(GameItem bagItem, int num)
    {
        if (!IsHeld(bagItem, num))
            return;

        var group = NewGroup;
        var repay = GetDismantleRepayCoin(bagItem.ItemId, bagItem.Lv, num);
        Player.CostItem(bagItem, num, DismantleReason, group);
        Player.AddItem(Currency.COIN, repay, DismantleReason, group);
        GiveRemains(bagItem, DismantleReason, group);
    }

    /// <summary>Takes all of these apart, whole stacks too.</summary>
    public void MultiDismantleItems(IEnumerable<GameItem> items)
    {
        var (group, repay) = (NewGroup, 0);
        foreach (var item in items.Where(item => IsHeld(item, item.Count)))
        {
            repay += GetDismantleRepayCoin(item.ItemId, item.Lv, item.Count);
            Player.CostItem(item, item.Count, DismantleReason, group);
            GiveRemains(item, "ITEM_GAIN_REASON_DISMANTLE_REWARD", group);
        }

        Player.AddItem(Currency.COIN, repay, DismantleReason, group);
    }

    /// <summary>Gives what the first step to a better quality costs, but for one piece of it: that the player has.</summary>
    public void PresentEquipmentQualityUpCosts(int bagId)
    {
        if (GetItemByBagId(bagId) is not { } piece || GetEquipmentQualityUpCost(piece.ItemId) is not { } step)
            return;

        var group = NewGroup;
        foreach (var cost in step.Costs)
        {
            var count = cost.ItemId == Currency.COIN ? cost.Count : cost.Count - 1;
            Player.AddItem(cost.ItemId, count, ITEM_GAIN_REASON_GUIDE_PRESENT, group);
        }
    }

    private bool IsHeld(GameItem item, int count) =>
        item.BagId != 0 ? Find(item) != null : Player.IsCostEnough(item.ItemId, count);

    private GameItemInternal? Find(GameItem item) => Record.NonStackableItems.GetValueOrDefault(item.BagId);

    private void GiveRemains(GameItem item, string reason, ulong group)
    {
        if (KTableManager.GetItemByID(item.ItemId) is { DismantleResult: not 0 } row)
        {
            Player.PickItemToBagOrMail(
                [new GameItem(row.DismantleResult, row.DismantleNum)], reason, fillBagFirst: false,
                SendMailType.DISMANTLE_EQUIPMENT, group);
        }
    }
}
