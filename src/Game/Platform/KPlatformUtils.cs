using System.Drawing;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Platform;

/// <summary>What the game asks of the device.</summary>
public static class KPlatformUtils
{
    public const string CLASS_NAME = "com.korasdk.core.Utils";
    public const string DefaultLanguage = "EN";

    private const int ProposedIdLength = 10;
    private const float NotchPixels = 10;

    private static readonly Dictionary<string, string> LangMap = new()
    {
        ["zhs"] = "CHS", ["zh"] = "CH", ["en"] = "EN", ["de"] = "DE", ["fr"] = "FR", ["it"] = "IT", ["ja"] = "JP",
        ["ko"] = "KR", ["es"] = "ES", ["ru"] = "RU", ["th"] = "TH", ["pt"] = "PT", ["in"] = "IN", ["id"] = "IN",
        ["nl"] = "DU", ["tr"] = "TR",
    };

    private static Answers Known => Host.Current.Service<Answers>();

    /// <summary>The device's id. Whoever knows it can log in as this device, so it is never logged.</summary>
    public static string GetUUID() => Known.Ask("getUDID", () => GenUUID(ProposedIdLength));

    /// <summary>An id of the device that opens nothing: for statistics and whoever else may know it.</summary>
    public static string GetAndroidId() => Known.PublicId;

    /// <summary>Random letters, to tell things apart that nobody has to guess: mails, battles.</summary>
    public static string GenUUID(int len) =>
        string.Create(len, GameUtils.Rng, (letters, random) =>
        {
            for (var i = 0; i < letters.Length; i++)
                letters[i] = (char)('a' + random.Next(26));
        });

    /// <summary>The device's language as the game's code for it.</summary>
    public static string GetSystemLanguage() => SystemLangToLanguageCode(Known.Ask("getLanguage"));

    public static string SystemLangToLanguageCode(string code) => LangMap.GetValueOrDefault(code, DefaultLanguage);

    public static string GetCountryCode() => Known.Ask("getCountryCode");

    /// <summary>The platform as servers know it: the desktop gets what phones get.</summary>
    public static string GetPlatform() => "Android";

    public static string GetPlatformVersion() => Known.Ask("getOSVersion");

    public static string GetDeviceName() => Known.Ask("getDeviceName");

    public static long GetTotalMemory() => Call<long>("getTotalMemory");

    public static long GetFileSystemFreeSize() => Call<long>("getFileSystemFreeSize");

    /// <summary>Milliseconds.</summary>
    public static long GetSystemUpTime() => Call<long>("getSystemUpTime");

    /// <summary>The device's address in its own network; "?" when it has none.</summary>
    public static string GetIpAddress()
    {
        try
        {
            var addresses = Dns.GetHostAddresses(Dns.GetHostName());
            return addresses.LastOrDefault(address => address.AddressFamily == AddressFamily.InterNetwork)?.ToString() ?? "?";
        }
        catch (Exception error)
        {
            Host.Current.Log.Warn("native", error.Message);
            return "?";
        }
    }

    public static string GetTimeZone() => FormatTimeZone(TimeZoneInfo.Local.GetUtcOffset(Host.Current.Time.UtcNow));

    /// <summary>Whole hours, such as UTC+5.</summary>
    public static string FormatTimeZone(TimeSpan offset) =>
        $"UTC{offset.Hours.ToString("+#;-#;+0", CultureInfo.InvariantCulture)}";

    /// <summary>The part of the screen that no notch covers, in pixels.</summary>
    public static RectangleF GetSafeArea()
    {
        var display = Host.Current.Display;
        return new RectangleF(PointF.Empty, new SizeF(display.Size * display.PixelsPerUnit));
    }

    public static bool IsIPhoneX() => IsIPhoneX(GetSafeArea());

    /// <summary>Whether a safe area leaves room for a notch.</summary>
    public static bool IsIPhoneX(RectangleF safeArea) => safeArea.X > NotchPixels || safeArea.Y > NotchPixels;

    public static bool HasNavBar() => Call<bool>("hasNavBar");

    public static void Exit() => Call<object>("exit");

    public static void SendEmail(string title, string body, string address) =>
        Call<object>("sendEmail", title, body, address);

    public static void RateApp(string url) => Call<object>("rateApp", url);

    public static void NativeShare(string title, string content, string url, string image) =>
        Call<object>("nativeShare", title, content, url, image, new UtilsListener());

    public static void SaveImageToGallery(string folder, string imagePath) =>
        Call<object>("saveImageToGallery", folder, imagePath, new UtilsListener());

    public static void SaveVideoToGallery(string folder, string videoPath) =>
        Call<object>("saveVideoToGallery", folder, videoPath, new UtilsListener());

    public static void ShowSystemGdpr(
        string title, string message, string linkTitle, string linkUrl, string agreeTitle, string cancelTitle) =>
        Call<object>("showSystemGdpr", title, message, linkTitle, linkUrl, agreeTitle, cancelTitle, new UtilsListener());

    /// <summary>Keys and mouse keep the screen awake.</summary>
    public static void NeverSleep() { }

    /// <summary>Nobody has to be asked here: what the system allows is told by <see cref="GetNotificationAuthorization"/>.</summary>
    public static void RequestNotificationAuthorization() { }

    /// <summary>Desktops have no such page that a program could open.</summary>
    public static void OpenNotificationSettings() { }

    /// <summary>The answer comes through <see cref="KSDKManager"/>, before this returns.</summary>
    public static void GetNotificationAuthorization() => KSDKManager.Instance.KoraSDK_GetNotificationSettings(
        Call<bool>("getNotificationAuthorization") ? "authorized" : "denied");

    /// <param name="receiverClassName">Who shows them, and under whose name they can be cleared.</param>
    public static void ScheduleNotifications(IEnumerable<PlannedNotification> list, string receiverClassName)
    {
        Call<object>("beginScheduleNotification");
        foreach (var (id, seconds, title, text, intervalSeconds) in list)
        {
            if (intervalSeconds < 1)
                Call<object>("addNotification", id, seconds, title, text);
            else
                Call<object>("addRepeatNotification", id, seconds, title, text, intervalSeconds);
        }

        Call<object>("endScheduleNotification", receiverClassName);
    }

    public static void ClearNotifications(string receiverClassName) =>
        Call<object>("unScheduleNotification", receiverClassName);

    private static T? Call<T>(string method, params object?[] arguments) =>
        NativeBridge.Call<T>(CLASS_NAME, method, arguments);

    /// <summary>What the device has told once and will not change.</summary>
    private sealed class Answers
    {
        private readonly Dictionary<string, string> texts = [];

        public string PublicId =>
            field ??= Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"public {GetUUID()}")))[..32];

        public string Ask(string method, Func<string>? argument = null)
        {
            if (texts.TryGetValue(method, out var known))
                return known;

            var answer = Call<string>(method, argument == null ? [] : [argument()]) ?? "";
            if (answer != "")
                texts[method] = answer;
            return answer;
        }
    }
}
