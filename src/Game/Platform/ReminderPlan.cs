/*
 * Turns the player's running work and the rows of a notification table into a list of planned
 * messages. Make fills one shared buffer in two passes: first the timers of work in progress, then
 * fixed slots at noon and evening. Both passes go through Register, which drops whatever comes too
 * soon, at night or too close to an entry already there. So the order of registering is the order
 * of precedence. The buffer is not emptied, so one object is good for one call of Make.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Player;
using Varrowmede.Player.Town;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Util;
using static Varrowmede.Data.Meta.LocalNotificationCondition;

namespace Varrowmede.Platform;

/// <summary>
/// What the player is reminded of from now on: what gets ready, and something at fixed times of the coming days. Reminders come
/// by day only, keep their distance, and leave those alone who have only just gone.
/// </summary>
/// <param name="now">By the player's clock.</param>
internal sealed class ReminderPlan(UserData player, DateTime now)
{
    private const int MostReminders = 64;
    private const int LastDay = 200;
    /// <summary>
    /// Hours of the clock. Morning counts as day and Night no longer does: 8:00 and 21:59 pass,
    /// 22:00 does not.
    /// </summary>
    private const int Morning = 8, Night = 22;

    private static readonly TimeSpan Noon = new(12, 20, 0), Evening = new(20, 20, 0);

    /// <summary>
    /// In order of registering, which need not be the order of time, since slots are added after
    /// all timers.
    /// </summary>
    private readonly List<(DateTime Time, KTableLocalNotification.Entry Row)> buffer = [];

    private static KTableGameConfig.Entry Config => KTableUtil.GameConfig;

    private static IReadOnlyList<KTableLocalNotification.Entry> Rows => KTableManager.GetLocalNotification().Entries;

    public List<PlannedNotification> Make()
    {
        // Sorted because of two timers that lie too close together, the one registered first
        // stays, and that should be the earlier.
        foreach (var (time, row) in Timers().OrderBy(timer => timer.Time).ToList())
            Register(AtDaytime(time), row);
        // Slots come lazily and in rising order, so the count is looked at again before each one
        // and the loop ends as soon as the buffer is full.
        foreach (var slot in Slots().Where(slot => slot > now).TakeWhile(_ => buffer.Count < MostReminders))
            RegisterRegular(slot);
        // The id is the place in the buffer, so each plan counts from 0 again. Parts of a second
        // are cut off.
        return
        [
            .. buffer.Select((reminder, i) => new PlannedNotification(
                i, (int)(reminder.Time - now).TotalSeconds,
                GameUtils.Localization(reminder.Row.TitleAndriod), GameUtils.Localization(reminder.Row.DescAndroid))),
        ];
    }

    /// <summary>What ends at night is told in the morning.</summary>
    private static DateTime AtDaytime(DateTime time) => time.Hour switch
    {
        < Morning => time.Date.AddHours(Morning),
        >= Night => time.Date.AddDays(1).AddHours(Morning),
        _ => time,
    };

    /// <summary>The first of each kind of work in town. Who has none running there is told nothing of his energy either.</summary>
    private IEnumerable<(DateTime Time, KTableLocalNotification.Entry Row)> Timers()
    {
        // Seconds left for each condition; a condition that is missing here has nothing running.
        var left = new Dictionary<LocalNotificationCondition, int>();
        player.BuildingForeach(id =>
        {
            var made = player.GetProduceInfo(id);
            // A building being upgraded counts only for its upgrade, whatever it produces.
            if (player.GetUpgradingBuildingLeftTime(id, out var upgrade, out _) == BuildingStatus.Upgrading)
                Note(BUILDING_DONE, upgrade);
            else if (made is { State: ProducerState.Producing, createType: CreatingType.Tech })
                Note(TECH_DONE, made.SecToNextRelease);
            else if (made is { State: ProducerState.Producing, createType: CreatingType.Recipe })
                Note(FORGE_DONE, made.TotalRemainTime);
            return true;
        });
        if (left.Count > 0 && player.SecondsToEnergyFull() is > 0 and var seconds)
            left[ENERGY_FULL] = seconds;
        // Rows that share a condition all get the same moment.
        return Rows.Where(row => left.ContainsKey(row.Condition)).Select(row => (now.AddSeconds(left[row.Condition]), row));

        // Keeps the shortest time. With nothing noted yet the default is the time itself, so 300
        // is stored as 300, and a later 120 replaces it.
        void Note(LocalNotificationCondition what, int time) => left[what] = Math.Min(time, left.GetValueOrDefault(what, time));
    }

    /// <summary>Twice a day at first, and ever more seldom.</summary>
    private IEnumerable<DateTime> Slots()
    {
        // With 3, 7 and 14, for example, noon comes on days 0 to 2 and evening on days 0 to 6,
        // then on 8, 10 and 12, then on 18, 23 and so on. Day 0 is today.
        var (often, daily, seldom) = (Config.NotificationReduceDays[0], Config.NotificationReduceDays[1], Config.NotificationReduceDays[2]);
        for (var day = 0; day < LastDay; day++)
        {
            if (day < often)
                yield return now.Date.AddDays(day) + Noon;
            if (day < daily || (day < seldom && (day - daily) % 2 == 1) || (day > seldom && (day - seldom) % 5 == 4))
                yield return now.Date.AddDays(day) + Evening;
        }
    }

    /// <summary>One reminder for a time, of another kind than the one before if there is any.</summary>
    private void RegisterRegular(DateTime time)
    {
        var fitting = Rows.Where(row => row.Type == LocalNotificationType.REGULAR && Applies(row, time)).OrderBy(row => row.Order).ToList();
        var last = buffer.Count > 0 ? buffer[^1].Row.Condition : NULL;
        // If all that fit are of the last kind, the one with the highest Order is taken; if none
        // fits, the slot stays empty.
        if ((fitting.Find(row => row.Condition != last) ?? fitting.LastOrDefault()) is { } chosen)
            Register(time, chosen);
    }

    private bool Applies(KTableLocalNotification.Entry row, DateTime time)
    {
        switch (row.Condition)
        {
            case FREE_CHEST:
                return player.Lottery.IsShopLotteryUnlocked() && now.AddSeconds(player.Lottery.GetFreeLotteryLeftTime()) < time;
            case EVENT:
                return player.GetOpenedEvents(TimeUtils.ToUnixTimestamp(time), out var events)
                    && events.Exists(open => open.Notification == row.Id);
            case PACKAGE_TIME:
                UserData.GetCurrentPackage(out var package, out var remain);
                // What will be left of the offer when the message shows: with 90000 seconds now
                // and a slot in 86400, it is 3600.
                var left = remain - (time - now).TotalSeconds;
                return package != null && left > 0 && left <= Config.PackageNotificationTime;
            default:
                return row.Condition == DEFAULT;
        }
    }

    private void Register(DateTime time, KTableLocalNotification.Entry row)
    {
        // The distance is measured both ways, and a gap of exactly the configured length is still
        // too short.
        if ((time - now).TotalSeconds > Config.NotificationLastLoginCd && time.Hour is >= Morning and < Night
            && buffer.TrueForAll(other => (time - other.Time).Duration().TotalSeconds > Config.NotificationLocalCd))
            buffer.Add((time, row));
    }
}
