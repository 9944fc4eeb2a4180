using Varrowmede.Battle;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Util;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Player;

// Battles that are open for a season and have tickets: a few entries for nothing, and more for gems.
public sealed partial class UserData
{
    /// <summary>The master mode of the chapters is closed, and has no entries to sell.</summary>
    public static bool MasterModeIsOpened => false;

    public static BattleRecordEx? GetMasterModeTicketInfo() => null;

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

    /// <summary>Seconds until a closed event opens; null when it stays closed for a week.</summary>
    public long? SecondsToEvent(int eventId)
    {
        var next = NextResetTime();
        return Enumerable.Range(0, 7).Select(day => next + (long)TimeSpan.FromDays(day).TotalSeconds)
            .Where(seconds => IsEventOpen(eventId, ServerTs + seconds)).Select(seconds => (long?)seconds).FirstOrDefault();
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

    /// <summary>The furthest level that the player has ever won in the chapter of an event.</summary>
    public int BestLevelOf(int chapterId) => Math.Max(0, GetBattleRecord(chapterId).PlayedLevelProgress - 1);

    /// <summary>What waits on a floor of the tower: the same for the whole season, so the player gets what he was shown.</summary>
    public static List<GameItem> RewardOfFloor(KTableChapterLevel.Entry floor, long season)
    {
        List<GameItem> reward = [];
        KTableManager.GetDropList().RollDrop(floor.RewardDropId, reward, new SeededRandom(unchecked((int)season + floor.Id)));
        return reward;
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
