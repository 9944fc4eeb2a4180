using Varrowmede.Battle;
using Varrowmede.Battle.Scene;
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
    public void SettleBattle(GameClearInfo battle)
    {
        OnBattleFought(battle);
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
        var (item, price) = type switch
        {
            ReviveType.CONSUMABLE => (Currency.REVIVAL_PROP, 1),
            ReviveType.NOVICE_FREE => (Currency.GEM, 0),
            _ => (Currency.GEM, KTableUtil.GameConfig.ReviveCostGem),
        };
        var result = CheckCost(item, price);
        if (!result.Is(CostOperation.Result.OK))
            return result;

        if (price > 0)
            CostItem(item, price, GEM_COST_REASON_BUY_REVIVE);
        data.BattleRevives++;
        MarkDirty();
        return result;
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

    public void TryEquipment(int equipmentId)
    {
        if (HasTriedEquipment(equipmentId))
            return;

        data.TriedEquipments.Add(equipmentId);
        MarkDirty();
    }

    public bool HasTriedEquipment(int equipmentId) => data.TriedEquipments.Contains(equipmentId);
}
