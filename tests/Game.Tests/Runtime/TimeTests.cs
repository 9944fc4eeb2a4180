/*
 * Checks the server clock, the daily and weekly schedules and the texts of durations. After
 * SyncTime the clock has to advance with the time the host has been up and ignore the machine's
 * date. The schedule and duration tests compare results computed from their arguments alone.
 */
using Varrowmede.Engine;
using Varrowmede.Runtime;

namespace Varrowmede.Game.Tests.Runtime;

public sealed class TimeTests : HostTest
{
    [Fact]
    public void The_clock_follows_the_server_and_then_the_up_time()
    {
        TimeUtils.Init();
        Assert.Equal(Host.Time.UtcNow.ToUnixTimeSeconds(), TimeUtils.ServerTimestamp);

        // This time lies far from the machine's date, so a clock that still followed the machine
        // would be noticed.
        TimeUtils.SyncTime(5_000_000_000);
        Host.Time.Skip(90);
        Assert.Equal(5_000_000_090, TimeUtils.ServerTimestamp);
        Assert.Equal(TimeType.SERVER, TimeUtils.Type);
    }

    [Fact]
    public void Who_changes_the_date_of_the_machine_moves_nothing()
    {
        var time = new SetClock();
        using var host = new Host(new HostOptions { RealTime = time });
        using var scope = host.Enter();
        TimeUtils.SyncTime(5_000_000_000);
        // A clock that followed the date would now answer 5,000,028,800. The 60 seconds allowed
        // below leave room for the time the test itself takes.
        time.Now += TimeSpan.FromHours(8);
        Assert.InRange(TimeUtils.ServerTimestamp, 5_000_000_000, 5_000_000_060);
    }

    /// <summary>
    /// With a reset at 5, 04:59 still belongs to the day that began on 9 March, while 05:00 already
    /// starts the next.
    /// </summary>
    [Theory]
    [InlineData("2024-03-10 04:59", 5, "2024-03-09 05:00")]
    [InlineData("2024-03-10 05:00", 5, "2024-03-10 05:00")]
    [InlineData("2024-03-10 12:00", 0, "2024-03-10 00:00")]
    public void A_day_runs_from_reset_to_reset(string now, int reset, string expected)
    {
        ScheduleHelper.Daily(DateTime.Parse(now), reset, out var start, out var end);
        Assert.Equal(DateTime.Parse(expected), start);
        Assert.Equal(start.AddDays(1), end);
    }

    /// <summary>
    /// 11 March 2024 is a Monday. Day 7 with two days runs from Sunday 05:00 to Tuesday 05:00, and
    /// that end no longer counts as open.
    /// </summary>
    [Theory]
    [InlineData(7, 2, "2024-03-11 12:00", true)] // Sunday's window reaches into Monday
    [InlineData(7, 2, "2024-03-12 05:00", false)]
    [InlineData(1, 1, "2024-03-11 04:00", false)]
    [InlineData(1, 1, "2024-03-11 05:00", true)]
    public void A_weekly_window_opens_on_its_day(int day, int days, string now, bool expected)
    {
        var entry = new Weekly([(day, TimeSpan.FromDays(days))]);
        Assert.Equal(expected, ScheduleHelper.IsOpen(entry, DateTime.Parse(now), 5, out _, out _));
    }

    /// <summary>
    /// Hours of a countdown run on past 24, so 90000 seconds read 25:00:00. The words go by the
    /// largest unit reached, here a day of 86400 seconds.
    /// </summary>
    [Theory]
    [InlineData(3725, "01:02:05", "TID_CODE_TIME_HOUR")]
    [InlineData(90000, "25:00:00", "TID_CODE_TIME_DAY")]
    [InlineData(59, "00:00:59", "TID_CODE_TIME_SECOND")]
    public void Durations_read_as_countdowns_and_as_words(long seconds, string countdown, string words)
    {
        Assert.Equal(countdown, DateUtils.FormatChangingDuration(seconds));
        Assert.Equal(words, DateUtils.FormatFixedDuration(seconds));
    }

    private sealed record Weekly(IReadOnlyList<(int Day, TimeSpan Duration)> OpenDayOfWeek) : ScheduleHelper.IDataSource
    {
        public ScheduleHelper.Period SchedulePeriod => ScheduleHelper.Period.WEEKLY;
    }
}
