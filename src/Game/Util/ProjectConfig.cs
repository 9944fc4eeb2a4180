/*
 * Joins constants fixed at compile time with values read from the BuildSettings service of the
 * current host. Each property that reads a setting asks the host anew, so the service has to be
 * available before the first read; the constants and APP_VERSION need no host. GetProjectInfo puts
 * both kinds together into the record that describes the program to servers.
 */
using Varrowmede.Engine;

namespace Varrowmede.Util;

/// <summary>The build: what it is called, and what its installation is set to.</summary>
public static class ProjectConfig
{
    public const int BUILD_NUMBER = 72;
    public const string BUILD_DATE = "0827";
    public const string BUILD_ENV = "production";
    public const string ENV_DEVELOPMENT = "development";
    public const string BUILD_ENV_UNSET = "alpha";
    public const int BUILD_NUMBER_UNSET = 1;
    public const string BUILD_DATE_UNSET = "0000";
    public const int VERSION_CODE = 35;
    public const int DATA_VERSION = 4;
    public const string K_PROJECT_ID = "varrowmede";
    public const string LOCAL_NOTIFICATION_RECEIVER_CLASS_NAME = "com.korasdk.core.MyAlarmReceiver";
    public const string MoneySign = "$";
    public const string DefaultLang = "EN";
    public const bool EditorMode = false;
    public const bool InternalTest = false;

    /// <summary>
    /// Put together from the constants when the class is initialised: 72 and "0827" give 2.72.0827.
    /// </summary>
    public static readonly string APP_VERSION = $"2.{BUILD_NUMBER}.{BUILD_DATE}";

    /// <summary>
    /// The match is exact, case included: "Production" would not count.
    /// </summary>
    public static bool IS_PRODUCTION => Settings.Env == BUILD_ENV;

    public static bool IsBattleEditor => Settings.BattleEditor;

    public static string COMMON_GAME_SERVER => Settings.GameServer;

    public static string SERVER_OTA => Settings.ContentServer;

    public static string SERVER_SHARE => Settings.ShareSite;

    public static string CHAT_SERVER => Settings.ChatServer;

    public static string CHAT_PASSWORD => Settings.ChatPassword;

    public static string STATISTICS_SERVER => Settings.StatisticsServer;

    public static string SupportEmail => Settings.SupportEmail;

    public static string PrivacyPolicyUrl => Settings.PrivacyPolicyUrl;

    public static IReadOnlyList<string> SocialPages => Settings.SocialPages;

    private static BuildSettings Settings => Host.Current.Service<BuildSettings>();

    /// <summary>
    /// HasFlag wants every bit of the part: with only Town and Guild open, All is still closed,
    /// while None counts as open whatever is set.
    /// </summary>
    public static bool IsOpen(OpenParts part) => Settings.Open.HasFlag(part);

    public static string GetAppId() => Settings.AppId;

    public static ProjectInfo GetProjectInfo() => new(
        Settings.AppId, K_PROJECT_ID, Settings.GameServer, APP_VERSION, Settings.Env, Settings.SigningKey, VERSION_CODE);
}
