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
}
