using Varrowmede.Engine;

namespace Varrowmede.Runtime;

/// <summary>
/// Tells which daily or weekly window a moment lies in. The game's day starts at a reset hour, and a window holds its
/// start but not its end.
/// </summary>
public static class ScheduleHelper
{
    public enum Period
    {
        DAILY,
        WEEKLY,
    }

    public interface IDataSource
    {
        Period SchedulePeriod { get; }

        /// <summary>The days on which a weekly window opens, 1 for Monday to 7 for Sunday, and for how long.</summary>
        IReadOnlyList<(int Day, TimeSpan Duration)> OpenDayOfWeek { get; }
    }

    public static void Daily(DateTime now, int resetTime, out DateTime start, out DateTime end)
    {
        var today = now.Date.AddHours(resetTime);
        foreach (var reset in (DateTime[])[today, today.AddDays(-1)])
        {
            start = reset;
            if (CheckDay(now, reset, TimeSpan.FromDays(1), out end))
                return;
        }

        Host.Current.Log.Error("schedule", $"ScheduleHelper daily wrong. {now} {resetTime}");
        start = end = Host.Current.Time.UtcNow.LocalDateTime;
    }

    public static bool IsOpen(IDataSource entry, DateTime now, int resetTime, out DateTime start, out DateTime end)
    {
        if (entry.SchedulePeriod != Period.WEEKLY)
        {
            Daily(now, resetTime, out start, out end);
            return true;
        }

        start = end = Host.Current.Time.UtcNow.LocalDateTime;
        var week = DateUtils.StartOfWeek(now, DayOfWeek.Monday);
        foreach (var (day, duration) in entry.OpenDayOfWeek)
        {
            // a window of the last days of a week can reach into the next
            if (CheckWeek(now, resetTime, week, day, duration, out start, out end)
                || CheckWeek(now, resetTime, week.AddDays(-7), day, duration, out start, out end))
                return true;
        }

        return false;
    }

    public static bool CheckDay(DateTime time, DateTime start, TimeSpan duration, out DateTime end)
    {
        end = start + duration;
        return start <= time && time < end;
    }

    public static bool CheckWeek(
        DateTime time, int reset, DateTime weekStart, int dayOfWeek, TimeSpan duration, out DateTime start, out DateTime end)
    {
        start = weekStart.AddDays(dayOfWeek - 1).AddHours(reset);
        return CheckDay(time, start, duration, out end);
    }
}
