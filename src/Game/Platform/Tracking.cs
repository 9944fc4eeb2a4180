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

    /// <param name="seconds">How long the last attempt took.</param>
    public static void Login(
        long time, float seconds, int attempts, bool sysNotification, bool gameNotification, bool hasApple, int gems, int mails) =>
        Send("login", $"{time} {seconds:F2} {attempts} {sysNotification} {gameNotification} {hasApple} {gems} {mails}");

    public static void OnlineTime(int seconds) => Send("online_time", $"{seconds}");

    private static void Send(string name, string values) => Host.Current.Log.Info("tracking", $"{name} {values}");
}
