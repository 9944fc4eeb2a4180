using Varrowmede.Util;

namespace Varrowmede.Runtime;

/// <summary>Days and weeks of unix times and dates, and running countdowns.</summary>
public static class DateUtils
{
    /// <summary>Midnight of the latest day of that name, the given date included.</summary>
    public static DateTime StartOfWeek(DateTime dt, DayOfWeek startOfWeek) =>
        dt.Date.AddDays(-((7 + (dt.DayOfWeek - startOfWeek)) % 7));

    /// <summary>Whether two moments lie on the same day in UTC, whatever the player's zone is.</summary>
    public static bool IsSameDay(long time1, long time2) =>
        IsSameDay(TimeStampToUtcDateTime(time1), TimeStampToUtcDateTime(time2));

    public static bool IsSameDay(DateTime dt1, DateTime dt2) => dt1.Date == dt2.Date;

    public static DateTime TimeStampToUtcDateTime(long ts) => TimeUtils.ToDateTime(ts, utc: true);

    public static bool Day1LessTHenDay2(long day1, long day2) =>
        TimeStampToUtcDateTime(day1).Date < TimeStampToUtcDateTime(day2).Date;

    /// <summary>Seconds since 1970 as the date reads, whatever its zone.</summary>
    public static long TotalSeconds(DateTime dateTime) => (long)(dateTime - DateTime.UnixEpoch).TotalSeconds;

    /// <summary>9 March 2024 becomes 20240309.</summary>
    public static int TimeToDateInt(DateTime dateTime) => dateTime.Year * 10000 + dateTime.Month * 100 + dateTime.Day;

    /// <summary>A running countdown such as 25:00:00.</summary>
    public static string FormatChangingDuration(long duration) =>
        $"{duration / 3600:D2}:{duration / 60 % 60:D2}:{duration % 60:D2}";

    /// <summary>The same below one day, and from then on a text with the number of days.</summary>
    public static string DurationToHMSOrDay(long duration, string dayString) =>
        duration < TimeSpan.SecondsPerDay
            ? FormatChangingDuration(duration)
            : GameUtils.Localization(dayString, duration / TimeSpan.SecondsPerDay);

    /// <summary>A length of time in its two largest units, such as "2 d 3 h", in the player's language.</summary>
    public static string FormatFixedDuration(long duration) =>
        FormatFixedDuration(TimeSpan.FromSeconds(Math.Max(0, duration)));

    /// <summary>The same, but a round length is told in one unit: "2 h".</summary>
    public static string FormatRoundDuration(long duration) => TimeSpan.FromSeconds(duration) switch
    {
        { Days: >= 1, Hours: 0 } span => GameUtils.Localization("TID_CODE_TIME_DAYS", span.Days),
        { Days: 0, Hours: >= 1, Minutes: 0 } span => GameUtils.Localization("TID_CODE_TIME_HOURS", span.Hours),
        { Days: 0, Hours: 0, Minutes: >= 1, Seconds: 0 } span => GameUtils.Localization("TID_CODE_TIME_MINUTES", span.Minutes),
        _ => FormatFixedDuration(duration),
    };

    public static string FormatFixedDuration(TimeSpan span) => span switch
    {
        { Days: >= 1 } => GameUtils.Localization("TID_CODE_TIME_DAY", span.Days, span.Hours),
        { Hours: >= 1 } => GameUtils.Localization("TID_CODE_TIME_HOUR", span.Hours, span.Minutes),
        { Minutes: >= 1 } => GameUtils.Localization("TID_CODE_TIME_MINUTE", span.Minutes, span.Seconds),
        _ => GameUtils.Localization("TID_CODE_TIME_SECOND", span.Seconds),
    };
}
