using System.Globalization;
using Varrowmede.Engine;
using Varrowmede.Engine.Storage;
using Varrowmede.Net;
using Varrowmede.Util;

namespace Varrowmede.Runtime;

/// <summary>
/// The game's clock: the server's time, carried on by the program's own up-time, so that a change of the device's clock
/// moves nothing. Until the first login it starts from the device's time. Times are unix seconds.
/// </summary>
public static class TimeUtils
{
    private const string KEY_TIME_OFFSET_DAY = "k.tof1";
    private const string KEY_TIME_OFFSET_SEC = "k.tof2";

    /// <summary>2020 and 2100.</summary>
    private const ulong Earliest = 1_577_836_800, Latest = 4_102_444_800;

    /// <summary>The start of 1970 on the device's own calendar.</summary>
    public static readonly DateTime LocalStart = DateTime.SpecifyKind(DateTime.UnixEpoch, DateTimeKind.Local);

    public static TimeType Type => Now.Type;

    public static long ServerTimestamp => (long)ServerTimestampDouble;

    public static double ServerTimestampDouble => Host.Current.Time.Real + Now.Gap + DeveloperOffset;

    /// <summary>The device's time.</summary>
    public static long LocalTimestamp => (long)(DeviceTime + DeveloperOffset);

    private static ServerClock Now => Host.Current.Service<ServerClock>();

    private static double DeviceTime => (Host.Current.Time.UtcNow - DateTimeOffset.UnixEpoch).TotalSeconds;

    private static double WholeUpTime => Math.Floor(Host.Current.Time.Real);

    private static Preferences Stored => Host.Current.Service<Preferences>();

    /// <summary>Lets testers live on another day; production builds ignore it.</summary>
    private static int DeveloperOffset =>
        ProjectConfig.IS_PRODUCTION ? 0
        : Stored.GetInt(KEY_TIME_OFFSET_DAY) * (int)TimeSpan.SecondsPerDay + Stored.GetInt(KEY_TIME_OFFSET_SEC);

    /// <summary>Starts again from the device's time.</summary>
    public static void Init() => Host.Current.SetService(new ServerClock());

    /// <summary>Whether a server can mean this: no time before the game was made, and none that outgrows a date.</summary>
    public static bool IsSensible(ulong ts) => ts is > Earliest and < Latest;

    public static void SyncTime(long ts) => Host.Current.SetService(new ServerClock(ts - WholeUpTime, TimeType.SERVER));

    /// <summary>Asks the server for its time, without a login. False: it did not tell.</summary>
    public static async Task<bool> SyncWithServer()
    {
        var project = ProjectConfig.GetProjectInfo();
        var body = $$"""{"project_id" : "{{project.ProjectId}}"}""";
        var request = new HttpRequest($"{project.AccountServer}/v2/misc/heartbeat", body, Network.DEFAULT_TIMEOUT);
        if (!await request.Send() || GameUtils.TryParse(request.Text) is not { } reply || !reply.HasField("server_time"))
            return false;

        SyncTime(reply["server_time"].GetInteger());
        return true;
    }

    public static void AddTimeOffset(int day, int hour, int min, int sec)
    {
        Stored.Set(KEY_TIME_OFFSET_DAY, Stored.GetInt(KEY_TIME_OFFSET_DAY) + day);
        Stored.Set(KEY_TIME_OFFSET_SEC, Stored.GetInt(KEY_TIME_OFFSET_SEC) + (int)new TimeSpan(hour, min, sec).TotalSeconds);
        Stored.Save();
    }

    public static void ResetTimeOffset()
    {
        Stored.Set(KEY_TIME_OFFSET_DAY, 0);
        Stored.Set(KEY_TIME_OFFSET_SEC, 0);
        Stored.Save();
    }

    /// <summary>The moment as a date in UTC or in the device's zone.</summary>
    public static DateTime ToDateTime(long ts, bool utc)
    {
        var date = DateTime.UnixEpoch.AddSeconds(ts);
        return utc ? date : date.ToLocalTime();
    }

    /// <summary>The moment as it reads on a wall clock some hours east of UTC.</summary>
    public static DateTime ToDateTime(long ts, int hourOffset) => DateTime.UnixEpoch.AddSeconds(ts).AddHours(hourOffset);

    public static long ToUnixTimestamp(DateTime d) => (long)(d.ToUniversalTime() - DateTime.UnixEpoch).TotalSeconds;

    /// <summary>Takes the date as read on a wall clock some hours east of UTC.</summary>
    public static long ToUnixTimestamp(DateTime d, int hourOffset) =>
        (long)(d.AddHours(-hourOffset) - DateTime.UnixEpoch).TotalSeconds;

    public static string DiagnosticString(DateTime d) => d.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);

    /// <param name="Gap">What the up-time lacks to the time of day, in seconds.</param>
    private sealed record ServerClock(double Gap, TimeType Type)
    {
        public ServerClock()
            : this(DeviceTime - WholeUpTime, TimeType.LOCAL) { }
    }
}
