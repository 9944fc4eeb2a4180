using Varrowmede.Battle;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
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

// Entering a battle, standing up in it, and the events with their seasons and tickets.
public sealed partial class UserData
{
    private const int NoviceFreeRevives = 1;

    /// <summary>The master mode of the chapters is closed, and has no entries to sell.</summary>
    public static bool MasterModeIsOpened => false;

    public static BattleRecordEx? GetMasterModeTicketInfo() => null;

    /// <summary>The running battle, or the last one. Statistics name it, and only this one can go on later.</summary>
    public string BattleUuid
    {
        get => data.BattleUuid;
        set
        {
            data.BattleUuid = value;
            MarkDirty();
            OnSaveAtOnce?.Invoke();
        }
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
        switch (type)
        {
            case ReviveType.CONSUMABLE:
                CostItem(Currency.REVIVAL_PROP, 1, GEM_COST_REASON_BUY_REVIVE);
                return CostOperation.Ok;
            case ReviveType.NOVICE_FREE:
                return CostOperation.Ok;
            default:
                var cost = KTableUtil.GameConfig.ReviveCostGem;
                var result = CheckCost(Currency.GEM, cost);
                if (result.Is(CostOperation.Result.OK))
                    CostItem(Currency.GEM, cost, GEM_COST_REASON_BUY_REVIVE);
                return result;
        }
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

    public bool IsEventOpen(int eventId, long time) => IsEventOpen(eventId, time, out _, out _);

    /// <summary>Whether an event is open at a time, and the season that this time lies in.</summary>
    public bool IsEventOpen(int eventId, long time, out long season, out long endTime)
    {
        season = endTime = 0;
        if (KTableManager.GetEventByID(eventId) is not { } row || !IsChapterReached(row.Chapter)
            || !row.IsOpen(ToUserDateTime(time), out var start, out var end))
            return false;

        season = TimeUtils.ToUnixTimestamp(start, TimeOffset);
        endTime = TimeUtils.ToUnixTimestamp(end, TimeOffset);
        return true;
    }

    public bool GetOpenedEvents(long time, out List<KTableEvent.Entry> events)
    {
        events = [.. KTableManager.GetEvent().LocalEventEntries
            .Where(row => IsEventOpen(row.Id, time)).OrderBy(row => row.Order)];
        return events.Count > 0;
    }

    /// <summary>The stored record itself, made on first sight. Its tickets are not worked out yet.</summary>
    public BattleRecordEx GetBattleRecordExById(int id)
    {
        if (!data.BattleRecordEx.TryGetValue(id, out var record))
            data.BattleRecordEx[id] = record = new BattleRecordEx { ProgressId = 1 };
        record.SubId = id;
        record.ResetRuntimeInfo();
        return record;
    }

    /// <summary>
    /// The record of an open event with its tickets, moved to the present season; null while it is closed.
    /// </summary>
    public BattleRecordEx? CheckEventState(int eventId)
    {
        if (!IsEventOpen(eventId, ServerTs, out var season, out var end))
            return null;

        var record = GetBattleRecordExById(eventId);
        if (record.Season != season)
        {
            record.UpdateSeason(season, end);
            MarkDirty();
        }

        UpdateTicket(GameMode.DailyChallenge, record, eventId);
        return record;
    }

    /// <summary>Takes the gems of an entry. The caller has made sure that one is left and can be paid.</summary>
    public void BuyBattleTicket(GameMode mode, BattleRecordEx record)
    {
        var reason = mode switch
        {
            GameMode.DailyChallenge => GEM_COST_REASON_REFRESH_DAILY_CHALLENGE,
            GameMode.ChapterMaster => GEM_COST_REASON_REFRESH_MASTER,
            GameMode.BossRush => GEM_COST_REASON_REFRESH_BOSS_RUSH,
            _ => "BattleTicket",
        };
        CostItem(Currency.GEM, record.GemCost, reason, NewGroup);
        MarkDirty();
    }

    /// <summary>Opens the next floor of the tower, unless the battle began in an earlier season.</summary>
    public void OnTowerBattleSuccessed(long season, int subId, int progress)
    {
        if (!data.BattleRecordEx.TryGetValue(subId, out var record) || record.Season != season)
            return;

        record.ProgressId = progress + 1;
        KLocalStorage.SetBool(LSKey.PENDING_MONSTER_TOWER_UNLOCK_ANIM, true);
        MarkDirty();
        OnSaveAtOnce?.Invoke();
    }

    private static void UpdateTicket(GameMode mode, BattleRecordEx record, int eventId)
    {
        if (!BattleUtils.NeedCheckTicket(mode))
            return;

        var ticket = BattleUtils.TicketInfos(mode, record.ChallengeTimes, eventId);
        if (record.ChallengeTimes < ticket.FreeTimes)
        {
            record.LeftFreeTimes = ticket.FreeTimes - record.ChallengeTimes;
            return;
        }

        record.GemCost = ticket.GemCost;
        record.LeftPaidTimes = Math.Max(0, ticket.FreeTimes + ticket.PaidTimes - record.ChallengeTimes);
    }
}
