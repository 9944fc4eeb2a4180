using System.Text.Json;
using System.Text.Json.Nodes;
using Varrowmede.Engine;
using Varrowmede.Player;
using Varrowmede.Util;

namespace Varrowmede.Net;

/// <summary>How far all players get in a chapter. Each is asked for once, and kept as long as the program runs.</summary>
public sealed class ChapterStatistics
{
    public const int Unknown = -1;

    private readonly Host host = Host.Current;
    private readonly Dictionary<int, IReadOnlyList<JsonNode?>> clearInfoDic = [];

    public static ChapterStatistics Instance => Host.Current.Service<ChapterStatistics>();

    /// <summary>Asks for a chapter. Without an answer, the next time asks again.</summary>
    public async void GetUserStatisticsById(int chapterId)
    {
        if (clearInfoDic.ContainsKey(chapterId))
            return;

        var request = new HttpRequest(
            $"{ProjectConfig.STATISTICS_SERVER}/get_user_statistics", GetUserStatisticsRequest(chapterId), Network.DEFAULT_TIMEOUT);
        Network.AttachSessionToken(request);
        if (!await request.Send())
            return;

        try
        {
            var reply = JsonNode.Parse(request.Text);
            if (reply?["err_code"]?.ToString() == "OK" && reply["user_level_clear_info"] is JsonArray levels)
                clearInfoDic.TryAdd(chapterId, levels.GetList());
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            host.Log.Error("statistics", error.Message);
        }
    }

    /// <summary>The share of players, in percent, that the service tells for a level of a chapter.</summary>
    public int GetRealRank(int chapterId, int levelId)
    {
        var level = clearInfoDic.GetValueOrDefault(chapterId)?.FirstOrDefault(level => WholeOf(level, "level_id") == levelId);
        return level == null ? Unknown : WholeOf(level, "cumulate_user_count_ratio");
    }

    private static string GetUserStatisticsRequest(int chapterId) => new JsonObject
    {
        ["project"] = ProjectConfig.K_PROJECT_ID,
        ["user_id"] = UserData.Current.UserId,
        ["user_level"] = new JsonObject { ["chapter_id"] = chapterId },
    }.ToJsonString();

    private static int WholeOf(JsonNode? level, string key) =>
        level?[key] is JsonValue value && value.TryGetValue<int>(out var number) ? number : 0;
}
