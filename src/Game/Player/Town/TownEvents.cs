using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Player.Town;

/// <summary>
/// The event of the day: a little story at one of the player's buildings or at a fixed place of the town. New players meet
/// the first ones in order; later ones come by chance, a rare one now and then, and none soon again.
/// </summary>
public sealed class TownEvents(UserData player) : UserData.Topic(player)
{
    private const int NoPlaceYet = -1;

    private CitadelDaily Today => Record.Citadel.Daily;

    /// <summary>
    /// Answers the event and the building where it waits: 0 at a fixed place, -1 while the player has no such building.
    /// It begins the event of a new day.
    /// </summary>
    public bool GetCitadelDaily(out int dailyEventId, out int posInfo)
    {
        (dailyEventId, posInfo) = (0, 0);
        if (!Player.IsChapterLevelReached(KTableUtil.GameConfig.DailyEventUnlockChapterLevelId))
            return false;

        if (KTableManager.GetDailyEventByID(Today.Id) is { } running)
        {
            if (Today.PosInfo == NoPlaceYet)
                LocateCitadelDaily(running);
        }
        else if (Player.NotReset(Today.Stamp) || !ActivateNextCitadelDaily() || Today.PosInfo < 0)
        {
            return false;
        }

        (dailyEventId, posInfo) = (Today.Id, Today.PosInfo);
        return true;
    }

    /// <summary>Begins what was asked for, else the next one for beginners, else one by chance.</summary>
    public bool ActivateNextCitadelDaily()
    {
        if ((NextWaiting() ?? NextForBeginners() ?? Draw()) is not { } next)
            return false;

        if (next.IsOnce && !Today.OnceHistory.Contains(next.Id))
            Today.OnceHistory.Add(next.Id);
        (Today.Id, Today.Stamp) = (next.Id, UserData.ServerTs);
        LocateCitadelDaily(next);
        return true;
    }

    /// <summary>
    /// Whether there is room for what comes of a choice. Iron beyond the store would be lost, so the player may come back to
    /// such an answer; all else is mailed.
    /// </summary>
    public bool HasRoomFor(KTableDailyEvent.Entry row, int select) => RewardOf(row, select)
        .TrueForAll(item => item.ItemId != Currency.IRON || item.Count <= Player.GetCurrencyRemainCapacity(Currency.IRON));

    /// <summary>Ends the event of the day and gives what comes of the choice; null when it is another one's turn.</summary>
    /// <param name="select">0 or 1.</param>
    /// <param name="pos">From where the reward flies, once a dialog lets it.</param>
    public List<GameItem>? CitadelDailyFinish(int id, int select, Vector3? pos = null)
    {
        if (id != Today.Id || select is not (0 or 1) || KTableManager.GetDailyEventByID(id) is not { } row)
            return null;

        if (row.IsOnce)
            FinishOnce(id);
        else
            Remember(id);
        // a first event that comes again by chance does not begin the row anew
        if (row.IsBeginner)
            Today.LastBeginnerId = Math.Max(Today.LastBeginnerId, id);
        (Today.Id, Today.PosInfo, Today.Stamp) = (0, 0, UserData.ServerTs);
        MarkDirty();

        var reward = RewardOf(row, select);
        if (reward.Count > 0 && pos is { } origin)
            Player.WithFlyAnim(origin, _ => Give(reward), manualPlay: true);
        else if (reward.Count > 0)
            Give(reward);
        return reward;
    }

    /// <summary>Lets an event come next that happens only once.</summary>
    public void TryPushOnceCitadelDaily(int id)
    {
        if (!Today.Waiting.Contains(id) && !Today.OnceHistory.Contains(id))
            Today.Waiting.Add(id);
    }

    public void TryClearWaitingCitadelDaily(int id) => Today.Waiting.Remove(id);

    /// <summary>The event that has begun and has its place. It begins none.</summary>
    public bool TryGetRunningCitadelDaily(out int dailyEventId, out int posInfo)
    {
        var isPlaced = Today is { Id: > 0, PosInfo: >= 0 };
        (dailyEventId, posInfo) = isPlaced ? (Today.Id, Today.PosInfo) : (0, 0);
        return isPlaced;
    }

    /// <summary>All of it as a text for developers.</summary>
    public string LogCitadelDailyHistory() => KProto.Format(Today);

    private List<GameItem> RewardOf(KTableDailyEvent.Entry row, int select) =>
        GameItem.GenItems(row.RewardId[select], row.RewardNum[select], (item, count) =>
        {
            var (currency, amount) = Player.ConvertOutputCurrency(item, count);
            return new GameItem(currency, amount);
        });

    private void Give(List<GameItem> reward) => Player.PickItemToBagOrMail(
        reward, "ITEM_GAIN_REASON_DAILY_EVENT", fillBagFirst: true, SendMailType.DAILY_EVENT);

    private void FinishOnce(int id)
    {
        while (Today.Waiting.Remove(id)) { }
        if (!Today.OnceHistory.Contains(id))
            Today.OnceHistory.Add(id);
    }

    private void Remember(int id)
    {
        Today.History.Add(id);
        while (Today.History.Count > KTableUtil.MaxCitadelDailyHistoryCount)
            Today.History.RemoveAt(0);
    }

    /// <summary>The last one asked for comes first. What is over or no longer exists is forgotten.</summary>
    private KTableDailyEvent.Entry? NextWaiting()
    {
        while (Today.Waiting is [.., var id])
        {
            Today.Waiting.RemoveAt(Today.Waiting.Count - 1);
            MarkDirty();
            if (!Today.OnceHistory.Contains(id) && KTableManager.GetDailyEventByID(id) is { } row)
                return row;
        }

        return null;
    }

    private KTableDailyEvent.Entry? NextForBeginners()
    {
        var all = KTableManager.GetDailyEvent().Beginner;
        var next = Today.LastBeginnerId < 1
            ? all.FirstOrDefault()
            : all.SkipWhile(row => row.Id != Today.LastBeginnerId).Skip(1).FirstOrDefault();
        return next != null && Today.OnceHistory.Contains(next.Id) ? null : next;
    }

    private KTableDailyEvent.Entry? Draw()
    {
        var sawRare = Today.History.TakeLast(KTableUtil.GameConfig.RareEventBasicTimes)
            .Any(id => KTableManager.GetDailyEventByID(id) is { IsRare: true });
        var rows = KTableManager.GetDailyEvent().Placed
            .Where(row => !row.IsRegular && (sawRare || row.IsRare))
            .Where(row => !Today.History.Contains(row.Id) && !Today.OnceHistory.Contains(row.Id) && HasPlace(row))
            .ToList();
        if (rows.Count == 0)
            Host.Current.Log.Error("daily error:", $"no event can come, rare seen: {sawRare}, {LogCitadelDailyHistory()}");

        var index = GameUtils.RandomIndexByWeight([.. rows.Select(row => (double)row.Weight)]);
        return index < 0 ? null : rows[index];
    }

    private bool HasPlace(KTableDailyEvent.Entry row) =>
        IsFixed(row.Location) || Player.GetBuildingTypeCount(row.Location) > 0;

    private static bool IsFixed(BuildingType location) => location >= BuildingType.PLACE_GATE;

    private void LocateCitadelDaily(KTableDailyEvent.Entry row)
    {
        var buildings = Player.GetBuildingByType(row.Location);
        Today.PosInfo = IsFixed(row.Location) ? 0
            : buildings.Count == 0 ? NoPlaceYet
            : GameUtils.RandomElement(buildings).Id;
        MarkDirty();
    }
}
