using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Storage;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using ProjectConfig = Varrowmede.Util.ProjectConfig;

namespace Varrowmede.Net;

/// <summary>What the server decides about this client: its group of players, and whether a newer version is advised.</summary>
public static class KRemoteConfigManager
{
    public const string KEY_GROUP_ID = "abtest_group_id";

    private const string ShippedData = "_kora_dev_";
    private const string ContentServer = "_kora_remote_";

    private static readonly int[] validGroups = [0, 1];

    /// <summary>The player's group, which decides on the tables that he plays with. An unknown one counts as 0.</summary>
    public static int GroupId => validGroups.Contains(Now.GroupId) ? Now.GroupId : 0;

    /// <summary>The newer version that the server advised in this run.</summary>
    public static CheckVersionUpdateReply? CurrentSuggestUpdate => Now.SuggestUpdate;

    /// <summary>The language in which the server words its advice.</summary>
    internal static string Language => KLocalizationManager.Instance.CurrentLang.ToLowerInvariant();

    /// <summary>By what the server judges whether a newer version is due.</summary>
    internal static Dictionary<string, string> ThisProgram => new()
    {
        ["platform"] = KPlatformUtils.GetPlatform().ToUpperInvariant(),
        ["native_version"] = $"{ProjectConfig.VERSION_CODE}",
    };

    private static Config Now => Host.Current.Service<Config>();

    public static void Init() => Now.GroupId = Host.Current.Service<Preferences>().GetInt(KEY_GROUP_ID);

    /// <summary>Takes the group of a login. A new one brings new tables, and only then it calls back.</summary>
    public static void SetGroupId(int other, Action onFinish)
    {
        if (other == Now.GroupId)
        {
            onFinish();
            return;
        }

        Now.GroupId = other;
        var preferences = Host.Current.Service<Preferences>();
        preferences.Set(KEY_GROUP_ID, other);
        preferences.Save();
        KTableUtil.ReloadTable(onFinish);
    }

    /// <summary>Asks whether a newer version is advised. Nobody waits for the answer.</summary>
    public static async void CheckRecommendUpdate()
    {
        if (ProjectConfig.IsBattleEditor)
            return;

        var request = new CheckVersionUpdateRequest
        {
            UpdateType = UpdateType.SuggestUpdate,
            Language = Language,
            Params =
            {
                ThisProgram,
                { "is_end_chapter", UserData.Current.IsMainlineModeClear(GameMode.Roguelike) ? "1" : "0" },
            },
        };
        var (reply, _) = await Network.DoRequest<CheckVersionUpdateReply>(request);
        if (reply is { ErrCode: ErrorCode.Ok, UpdateType: UpdateType.SuggestUpdate })
            Suggest(reply);
        else
            Host.Current.Log.Info("suggest update", "bad resp");
    }

    /// <summary>Puts the real place into an address of content that names only the kind of place.</summary>
    public static string MyCustomTransform(string id) => id switch
    {
        $"{ContentServer}/catalog_remote.hash" => "",
        _ when id.Contains(ContentServer) => TranslateUrl(id),
        _ => id.Replace(ShippedData, Host.Current.Assets.Folder),
    };

    public static string TranslateUrl(string url) => url.Replace(
        ContentServer, $"{ProjectConfig.SERVER_OTA}/{ProjectConfig.BUILD_NUMBER}/{KPlatformUtils.GetPlatform()}");

    private static void Suggest(CheckVersionUpdateReply reply)
    {
        var lastId = KLocalStorage.GetInt(LSKey.RECOMMEND_UPDATE_LAST_ID);
        if (lastId == 0 || lastId != reply.VersionUpdateId)
        {
            // never shown: the next chance counts, however short ago the last advice was
            KLocalStorage.SetInt(LSKey.RECOMMEND_UPDATE_LAST_ID, reply.VersionUpdateId);
            KLocalStorage.SetInt(LSKey.RECOMMEND_UPDATE_LAST_POP, -1);
        }

        Now.SuggestUpdate = reply;
    }

    private sealed class Config
    {
        public int GroupId { get; set; }

        public CheckVersionUpdateReply? SuggestUpdate { get; set; }
    }
}
