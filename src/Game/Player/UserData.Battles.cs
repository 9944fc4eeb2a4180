using Varrowmede.Battle;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Protocol;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Player;

/// <summary>What stands a hero up again.</summary>
public enum ReviveType
{
    GEM,
    CONSUMABLE,
    RV,
    NOVICE_FREE,
}

// Entering a battle, and standing up in it.
public sealed partial class UserData
{
    private const int NoviceFreeRevives = 1;

    /// <summary>The running battle, or the last one. Statistics name it, and only this one can go on later.</summary>
    public string BattleUuid
    {
        get => data.BattleUuid;
        set
        {
            (data.BattleUuid, data.BattleSettled, data.BattleRevives) = (value, false, 0);
            MarkDirty();
            OnSaveAtOnce?.Invoke();
        }
    }

    /// <summary>How often the hero was paid for to stand up in this battle.</summary>
    public int BattleRevives => data.BattleRevives;

    /// <summary>Whether a battle that this device has kept can still go on, or at least bring home what it gave.</summary>
    public bool IsBattleOpen(string uuid) => uuid == data.BattleUuid && !data.BattleSettled;

    /// <summary>The result of the running battle is in the record. Both reach the server together.</summary>
    public void SettleBattle()
    {
        data.BattleSettled = true;
        MarkDirty();
        OnSaveAtOnce?.Invoke();
    }

    /// <summary>
    /// Pays the energy of a battle, counts the entry and hands over the record of its event, if it has one. An entry
    /// that was bought as a ticket costs no energy.
    /// </summary>
    /// <param name="subId">The chapter, or for an event the event.</param>
    public CostOperation TryBeginFight(
        GameMode mode, int subId, bool useTicket, Action<BattleRecordEx?>? enterBattleHandle = null)
    {
        var cost = useTicket ? 0 : BattleUtils.GetCostEnergy(mode, subId);
        if (cost > 0)
        {
            var result = CheckCost(Currency.ENERGY, cost);
            if (!result.Is(CostOperation.Result.OK))
                return result;
            EnergyCost(cost, "BeginFight");
        }

        BattleRecordEx? record = null;
        if (BattleUtils.NeedRecordExInfos(mode))
        {
            record = GetBattleRecordExById(mode == GameMode.ChapterMaster ? BattleRecordEx.MASTER_MODE_ID : subId);
            record.ChallengeTimes++;
            MarkDirty();
        }

        enterBattleHandle?.Invoke(record);
        return CostOperation.Ok;
    }

    public DataOperationResult<PickRewardResultCode> CollectBattleRewards(IList<GameItem> rewards, string reason) =>
        PickItemToBagOrMail(rewards, reason, fillBagFirst: false, SendMailType.BATTLE)
            ? PickRewardResultCode.OK
            : PickRewardResultCode.STORAGE_FULL;

    /// <summary>Takes the price of standing up again. What is free was noted by its own call before.</summary>
    public CostOperation Revive(ReviveType type)
    {
        if (PriceOfRevive(type) is { } price)
        {
            var result = CheckCost(price.ItemId, price.Count);
            if (!result.Is(CostOperation.Result.OK))
                return result;
            CostItem(price.ItemId, price.Count, GEM_COST_REASON_BUY_REVIVE);
        }

        data.BattleRevives++;
        MarkDirty();
        return CostOperation.Ok;
    }

    /// <summary>Gives back the price of a hero who never stood up.</summary>
    public void TakeBackRevive(ReviveType type)
    {
        if (PriceOfRevive(type) is { } price)
            AddItem(price.ItemId, price.Count, GEM_COST_REASON_BUY_REVIVE);
        else
            data.NoviceFreeReviveUsed--;
        data.BattleRevives--;
        MarkDirty();
    }

    /// <summary>
    /// A beginner stands up once for nothing, in his newest chapter and not beyond his furthest level.
    /// </summary>
    public bool NoviceCanFreeRevive(IRoomEntry entry) =>
        data.NoviceFreeReviveUsed < NoviceFreeRevives
        && GetChapterRecord(entry.GameMode) == entry.ChapterId
        && GetBattleRecord(entry.ChapterId).LevelProgress >= entry.LevelProgress;

    public void OnNoviceFreeRevive()
    {
        data.NoviceFreeReviveUsed++;
        MarkDirty();
    }

    /// <summary>Null: a beginner pays nothing.</summary>
    private static GameItem? PriceOfRevive(ReviveType type) => type switch
    {
        ReviveType.NOVICE_FREE => null,
        ReviveType.CONSUMABLE => new GameItem(Currency.REVIVAL_PROP, 1),
        _ => new GameItem(Currency.GEM, KTableUtil.GameConfig.ReviveCostGem),
    };

    public void TryEquipment(int equipmentId)
    {
        if (HasTriedEquipment(equipmentId))
            return;

        data.TriedEquipments.Add(equipmentId);
        MarkDirty();
    }

    public bool HasTriedEquipment(int equipmentId) => data.TriedEquipments.Contains(equipmentId);
}
