using Varrowmede.Engine;

namespace Varrowmede.Platform;

/// <summary>What the game tells about its use. It stays on this device.</summary>
public static partial class Tracking
{
    public enum TutorialType
    {
        appLaunch = 1,
        beginLoading = 2,
    }

    public static void Tutorial(TutorialType step) => Send("tutorial", $"{(int)step} {step}");

    public static void OnlineTime(int seconds) => Send("online_time", $"{seconds}");

    private static void Send(string name, string values) => Host.Current.Log.Info("tracking", $"{name} {values}");
}
