using Varrowmede.Engine;

namespace Varrowmede.Platform;

/// <summary>
/// The statistics of the game, each under its own name with its own fields: the parameters of the method, in their order.
/// <c>flag</c> is the running battle, which ties its events together.
/// </summary>
public static partial class Tracking
{
    /// <summary>Writes the fields that open every event, each with a comma behind it.</summary>
    public static Func<string> CommonFieldHandler
    {
        get => Now.CommonFields;
        set => Now.CommonFields = value;
    }

    private static Settings Now => Host.Current.Service<Settings>();

    /// <param name="elpasedSecs">How long the last attempt took.</param>
    public static void Login(
        long serverTime, float elpasedSecs, int retryTimes, bool notificationSystem, bool notificationGame,
        bool linkedAppleId, int gemNum, int mailNum) => Send(
        "login",
        $"{serverTime}{elpasedSecs}{retryTimes}{notificationSystem}{notificationGame}{linkedAppleId}{gemNum}{mailNum}");

    /// <param name="time">Seconds.</param>
    public static void OnlineTime(int time) => Send("online_time", $"{time}");

    public static void Bug(string keyWord, string detail) => Send("bug", $"{keyWord}{detail}");

    public static void DownloadAssets(string assetsName, string errorMessage) =>
        Send("download_assets", $"{assetsName}{errorMessage}");

    private static void Send(string name, JsonFields fields) => KoraTrackingWrapper.TrackEvent(name, Complete(fields));

    private static string Complete(JsonFields fields) => $"{{{CommonFieldHandler()}{JsonFields.Write(fields)}}}";

    private sealed class Settings
    {
        public Func<string> CommonFields { get; set; } = () => "";
    }
}
