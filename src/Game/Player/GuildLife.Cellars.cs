using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Meta.Guild.Logic;
using Varrowmede.Meta.Items;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Util;

namespace Varrowmede.Player;

/// <content>The cellars below the guild: what he did there in this season, and which gifts of the guild he has taken.</content>
public sealed partial class GuildLife
{
    /// <summary>Battles of which the guild has not heard yet.</summary>
    public IReadOnlyList<GuildBattleReport> Reports => Record.GuildPrivate.Reports;

    private IDictionary<int, GuildActivityLocalInfo> Activities => Record.GuildPrivate.Activities;

    /// <summary>The record itself, in spite of the name; false when there is none.</summary>
    public bool CloneGuildPrivateByActivityId(int activityId, out GuildActivityLocalInfo? info) =>
        Activities.TryGetValue(activityId, out info);

    /// <summary>
    /// The record of an activity, made on first sight. An existing one stays in its season, and with its guild once the player
    /// has done something there.
    /// </summary>
    public GuildActivityLocalInfo TryDeclareActivityInfo(string guildId, int activityId, string period)
    {
        if (!Activities.TryGetValue(activityId, out var info))
        {
            Activities[activityId] = info = new GuildActivityLocalInfo();
            Place(info, guildId, activityId, period);
        }
        else if (!info.IsBound && info.Period == period && info.BelongGuildId != guildId)
        {
            Place(info, guildId, activityId, period);
        }

        return info;
    }

    public GuildActivityLocalInfo TryDeclareActivityInfo(BattleSerializedDataDungeon battle) =>
        TryDeclareActivityInfo(battle.StartArgs.GuildId, battle.StartArgs.ActivityId, battle.StartArgs.Period);

    public void SelectedGuildDungeon(int activityId, int chapterId)
    {
        if (!Activities.TryGetValue(activityId, out var info))
            return;

        info.LastDungeonChapterId = chapterId;
        MarkDirty();
    }

    /// <summary>Notes the season for which a battle counts. A new one may have begun meanwhile.</summary>
    public void SaveGuildActivityInfoAfterBattle(string guildId, int activityId, string period)
    {
        var info = TryDeclareActivityInfo(guildId, activityId, period);
        if (info.Period == period)
            Place(info, guildId, activityId, period);
        else
            RefreshActivityInfo(guildId, activityId, period);
    }

    /// <summary>The cellars may be entered as often as one likes.</summary>
    public bool DungeonChallengeDailyIsValid(int activityId) => true;

    public int TodayDungeonHistoryScore(int activityId) => Activities.TryGetValue(activityId, out var info) ? info.TodayScoreHistory : 0;

    /// <summary>Counts a battle and its points, and keeps them for the guild. Its activity must have a record.</summary>
    public void AddTodayDungeonPoint(BattleSerializedDataDungeon battle)
    {
        var (entry, info) = (battle.StartArgs, Activities[battle.StartArgs.ActivityId]);
        info.TodayChallenge++;
        info.TodayScoreHistory += battle.EventEnhancedPoint;
        info.IsBound = true;
        if (entry.GuildId != "")
        {
            Record.GuildPrivate.Reports.Add(new GuildBattleReport
            {
                BattleId = Player.BattleUuid, GuildId = entry.GuildId, ActivityId = entry.ActivityId,
                Score = battle.EventEnhancedPoint, Card = battle.EventId,
            });
        }

        MarkDirty();
    }

    /// <summary>The server has the points of a battle, or will never take them.</summary>
    public void ForgetReport(string battleId)
    {
        if (Reports.FirstOrDefault(report => report.BattleId == battleId) is not { } known)
            return;

        Record.GuildPrivate.Reports.Remove(known);
        MarkDirty();
    }

    /// <summary>Gives what a battle has brought, raised by its card.</summary>
    public void AddDungeonClearReward(BattleSerializedDataDungeon battle, IReadOnlyCollection<GameItem> found, out bool bagIsFull)
    {
        bagIsFull = false;
        if (battle.StartArgs.NoDrop || found.Count == 0)
            return;

        var card = KTableManager.GetGuildDungeonEventByID(battle.EventId);
        List<GameItem> rewards = [.. found.Select(item => item.Clone())];
        foreach (var item in rewards.Where(item => IsRaised(item, card?.EventType)))
            item.Count = (int)MathF.Floor(card!.EventParamA * item.Count);
        rewards.DistinctItemsWithStack();
        rewards.Sort(ItemComparerQuality.Comparer);
        battle.EventEnhancedRewards.Clear();
        battle.EventEnhancedRewards.AddRange(rewards);
        bagIsFull = Player.CollectBattleRewards(rewards, "guild").Is(PickRewardResultCode.STORAGE_FULL);
        MarkDirty();
    }

    /// <summary>
    /// Moves the record into the present season. What was not taken in the last one comes by mail, so it waits until somebody
    /// tells what that was.
    /// </summary>
    public void RefreshActivityInfo(string guildId, int activityId, string period) =>
        HandleLastActivityUnCollectedRewards(guildId, activityId, period, isSettled =>
        {
            if (!isSettled || !Activities.TryGetValue(activityId, out var info) || info.Period == period)
                return;

            info.IsBound = false;
            Place(info, guildId, activityId, period);
            SaveCollectDungeonReward(activityId, new IndexBoolStatus(GetDungeonRewardRecord(activityId).Capacity), null);
        });

    /// <summary>Mails what the player has earned in his last season and not taken. Nobody has who did not fight.</summary>
    /// <param name="callback">Hears in any case whether the last season is done with.</param>
    public void HandleLastActivityUnCollectedRewards(string guildId, int activityId, string period, Action<bool> callback)
    {
        if (!Activities.TryGetValue(activityId, out var info) || info.Period == period
            || KGameRuntime.Instance.GetLogic<GuildLogic>() is not { } logic)
        {
            callback(true);
            return;
        }

        var last = info.Period;
        logic.GetGuildFile(guildId, activityId, last, (_, reply) =>
        {
            // two answers may be on their way; the first one has moved the record on
            if (info.Period == last && reply != null)
                MailUncollected(activityId, [.. reply.GuildFile.PrivateInfo.Select(member => (member.Key, ScoreOf(member.Value)))]);
            callback(reply != null);
        }, null);
    }

    /// <summary>Which gifts were taken, by the number of their row. The activity must have a record.</summary>
    public IndexBoolStatus GetDungeonRewardRecord(int activityId)
    {
        var taken = IndexBoolStatus.ParseFromBase64(Activities[activityId].DungeonRewards);
        var needed = (KTableManager.GetGuildDungeonReward().Entries.LastOrDefault()?.Id ?? 0) + 1;
        if (taken.Capacity < needed)
            taken.Resize(needed);
        return taken;
    }

    /// <summary>Whether no gift is left. When one can be taken now, it tells.</summary>
    public bool AllDungeonRewardIsCollected(int activityId, int guildAllPoint, out bool isCollectable)
    {
        var taken = GetDungeonRewardRecord(activityId);
        var left = KTableManager.GetGuildDungeonReward().Entries.Where(row => !taken.Get(row.Id)).ToList();
        isCollectable = left.Exists(row => row.Score <= guildAllPoint);
        return left.Count == 0 && KTableManager.GetGuildDungeonReward().Entries.Count > 0;
    }

    /// <summary>What a gift holds. It stays the same for the whole season, so whoever looks gets what he has seen.</summary>
    public List<GameItem> ContentOf(int activityId, KTableGuildDungeonReward.Entry gift)
    {
        var seed = Activities[activityId].Period.Aggregate(gift.Id, (sum, letter) => unchecked((sum * 31) + letter));
        List<GameItem> content = [];
        KTableManager.GetDropMenu().RollDrop(gift.LevelDrop, content, new SeededRandom(seed));
        return content;
    }

    /// <summary>Rolls all gifts that the guild has reached and the player has not taken.</summary>
    /// <param name="taken">Gets their marks; null to look only.</param>
    public void CalcAllDungeonScoreReward(int activityId, int guildPoint, List<GameItem> rewards, IndexBoolStatus? taken)
    {
        var before = taken ?? GetDungeonRewardRecord(activityId);
        foreach (var row in KTableManager.GetGuildDungeonReward().Entries.Where(row => row.Score <= guildPoint && !before.Get(row.Id)))
        {
            rewards.AddRange(ContentOf(activityId, row));
            taken?.Set(row.Id, true);
        }

        rewards.DistinctItemsWithStack();
    }

    public void CollectAllDungeonScoreReward(int activityId, int guildPoint, List<GameItem> rewards)
    {
        var taken = GetDungeonRewardRecord(activityId);
        CalcAllDungeonScoreReward(activityId, guildPoint, rewards, taken);
        if (rewards.Count == 0)
            return;

        rewards.GroupById();
        SaveCollectDungeonReward(activityId, taken, rewards);
    }

    /// <summary>Gives one gift, for whoever knows that the guild has reached it. False: it was taken already.</summary>
    public bool CollectDungeonScoreReward(int activityId, KTableGuildDungeonReward.Entry? row)
    {
        var taken = GetDungeonRewardRecord(activityId);
        if (row == null || taken.Get(row.Id))
            return false;

        taken.Set(row.Id, true);
        SaveCollectDungeonReward(activityId, taken, ContentOf(activityId, row));
        return true;
    }

    public void SaveCollectDungeonReward(int activityId, IndexBoolStatus taken, List<GameItem>? rewards)
    {
        if (rewards != null)
            Player.WithFlyAnim(
                GameUtils.ScreenCentre, player => player.AddItems(rewards, "collect", NewGroup), manualPlay: true);
        if (!Activities.TryGetValue(activityId, out var info))
            return;

        info.DungeonRewards = taken.ToBase64();
        info.IsBound |= rewards != null;
        MarkDirty();
    }

    private static bool IsRaised(GameItem item, GuildDungeonEventType? type) => type switch
    {
        GuildDungeonEventType.ENHANCE_ALL_REWARD_COUNT => true,
        GuildDungeonEventType.ENHANCE_CURRENCY_COUNT => KTableManager.GetItemByID(item.ItemId)?.IsCurrency == true,
        GuildDungeonEventType.ENHANCE_ITEM_COUNT => KTableManager.GetItemByID(item.ItemId)?.IsCurrency == false,
        _ => false,
    };

    /// <summary>A member's points, as the server writes them; 0 when it makes no sense.</summary>
    public static int ScoreOf(string standing)
    {
        GameUtils.TryParse(standing).GetField(out int score, "score");
        return Math.Max(0, score);
    }

    private void MailUncollected(int activityId, List<(string Member, int Score)> standings)
    {
        if (standings.Find(standing => standing.Member == Player.UserId).Score <= 0)
            return;

        var rewards = new List<GameItem>();
        CalcAllDungeonScoreReward(activityId, standings.Sum(standing => standing.Score), rewards, null);
        if (rewards.Count > 0)
            Player.CreateItemMail(rewards, SendMailType.GUILD_ACTIVITY_REWARD);
    }

    private void Place(GuildActivityLocalInfo info, string guildId, int activityId, string period)
    {
        (info.BelongGuildId, info.ActivityId, info.Period) = (guildId, activityId, period);
        MarkDirty();
    }
}
