using System.Globalization;
using Varrowmede.Data;
using Varrowmede.Data.Loot;
using Varrowmede.Data.Meta;
using Varrowmede.Platform;
using Varrowmede.Protocol;
using Varrowmede.Util;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Player;

public enum DrawLotteryResultCode
{
    OK,
    EXCEPTION,
    COST_NOT_ENOUGH,

    /// <summary>The draw is paid, and everything went by mail.</summary>
    STORAGE_FULL,
}

/// <summary>
/// The lottery of the shop. One draw a game day is free, and a run of draws without a good item ends with one for sure.
/// </summary>
public sealed class Lottery(UserData player) : UserData.Topic(player)
{
    private const int FlagLength = 10;

    public bool IsShopLotteryUnlocked() =>
        Player.IsChapterLevelReached(KTableUtil.GameConfig.LotteryUnlockChapterLevelId);

    /// <summary>Draws until the guaranteed one, that one included.</summary>
    public int GetLotteryBasicTimesLeftCount()
    {
        var run = KTableUtil.GameConfig.LotteryBasicTimes;
        return Math.Clamp(run - Record.LotteryBasicTimesCount, 0, run);
    }

    public int GetLotteryTotalTimes() => Record.LotteryTotalTimesCount;

    /// <summary>Seconds until the next free draw; 0 when there is one.</summary>
    public long GetFreeLotteryLeftTime()
    {
        // a clock that went back must not keep the free draw away for as long
        Record.LotteryFreeStamp = Math.Min(Record.LotteryFreeStamp, UserData.ServerTs);
        return Player.NotReset(Record.LotteryFreeStamp) ? Player.NextResetTime() : 0;
    }

    /// <summary>The free draw of the day is used up.</summary>
    /// <param name="day">A moment of the day whose draw it was; null: today's.</param>
    public void ResetFreeLotteryTimestamp(long? day = null) => Record.LotteryFreeStamp = day ?? UserData.ServerTs;

    /// <summary>
    /// Rolls and counts items, which are neither paid nor given yet. Each has a seed of its own, so that nobody gets
    /// another result by starting the game again.
    /// </summary>
    public List<GameItem> DoDrawLottery(LotteryType type, int count, KTableLottery.Entry entry)
    {
        var items = new List<GameItem>();
        for (var i = 0; i < count; i++)
        {
            // neighbouring seeds begin alike, so the number of the draw is hashed too: the odds would not hold otherwise
            var seed = GameUtils.HashString($"{Player.UserId}#{GetLotteryTotalTimes()}");
            if (CreateLotteryDrop(entry, new SeededRandom(unchecked((int)seed)), type) is not { } item)
                continue;

            ChangeBasicTimesCount(item.ItemId, entry.BasicQuality);
            items.Add(item);
        }

        return items;
    }

    /// <summary>
    /// Tells developers what so many turns bring: the share of each quality and of each place where equipment is worn. The
    /// turns are counted, but nothing is given.
    /// </summary>
    public string TestDrwaLottery(LotteryType type, int times, KTableLottery.Entry entry)
    {
        var rows = DoDrawLottery(type, times, entry).Select(item => KTableManager.GetItemByID(item.ItemId)!).ToList();
        var qualities = KTableManager.GetEquipmentQualityUp().Entries.Select(quality =>
            ("品质", quality.Name, rows.Count(row => row.Quality == quality.Id)));
        var places = Enum.GetValues<EquipmentPos>().Select(place => ("部位", $"{place}", rows.Count(row =>
            row.Type == ItemType.EQUIPMENT && KTableManager.GetEquipmentByID(row.SubId)?.Pos == place)));
        return string.Concat(qualities.Concat(places).Where(line => line.Item3 > 0).Select(line =>
            string.Create(CultureInfo.InvariantCulture, $"{line.Item1}:{line.Item2} 比例:{line.Item3 / 100f}%;")));
    }

    /// <summary>Rolls one item; null when the menu gives nothing.</summary>
    public GameItem? CreateLotteryDrop(
        KTableLottery.Entry entry, SeededRandom random, LotteryType type, DropAdjuster<float, int>? adjuster = null)
    {
        var items = new List<GameItem>();
        KTableManager.GetDropMenu().RollDrop(GetDropId(entry, type), items, random, adjuster);
        return items.FirstOrDefault();
    }

    /// <summary>The menu of the next draw.</summary>
    public int GetDropId(KTableLottery.Entry entry, LotteryType type) => GetLotteryBasicTimesLeftCount() switch
    {
        <= 1 => entry.SpecialDropId,
        _ when type == LotteryType.VIDEO => entry.RvDropId,
        _ => entry.GemDropId,
    };

    /// <summary>Counts a draw. A good item begins the run anew.</summary>
    public void ChangeBasicTimesCount(int itemId, int basicQuality)
    {
        var isGood = KTableManager.GetItemByID(itemId)?.Quality >= basicQuality;
        Record.LotteryBasicTimesCount = isGood ? 0 : Record.LotteryBasicTimesCount + 1;
        Record.LotteryTotalTimesCount++;
        MarkDirty();
    }

    /// <summary>Takes the price, in keys or gems, and gives what was drawn. Items of the same kind are merged.</summary>
    public DataOperationResult<DrawLotteryResultCode, CostNotEnoughInfo> DrawLottery(
        int costNum, List<GameItem> items, LotteryType lotteryType)
    {
        var currency = lotteryType == LotteryType.LOTTERY_KEY ? Currency.LOTTERY_KEY : Currency.GEM;
        var price = Player.CheckCost(currency, costNum);
        if (!price.Is(CostOperation.Result.OK))
            return new(DrawLotteryResultCode.COST_NOT_ENOUGH, price.CostNotEnoughInfo);

        Player.CostItem(currency, costNum, ITEM_GAIN_REASON_LOTTERY, NewGroup);
        Player.OnLotteryDrawn();
        var bagIds = new List<int>();
        var isInBag = Player.PickItemToBagOrMail(
            items, ITEM_GAIN_REASON_LOTTERY, fillBagFirst: false, SendMailType.LOTTERY, bagIds: bagIds);
        TrackingLottery(costNum, items, lotteryType, bagIds);
        return isInBag ? DrawLotteryResultCode.OK : DrawLotteryResultCode.STORAGE_FULL;
    }

    private void TrackingLottery(int costNum, List<GameItem> items, LotteryType lotteryType, List<int> itemBagIdList)
    {
        var (keys, gems) = lotteryType == LotteryType.LOTTERY_KEY ? (costNum, 0) : (0, costNum);
        var (keysNow, gemsNow) = (Player.GetItemCountByItemId(Currency.LOTTERY_KEY), Player.GetGem());
        Tracking.Lottery(
            KPlatformUtils.GenUUID(FlagLength), lotteryType, keys, keysNow + keys, keysNow, gems, gemsNow + gems, gemsNow,
            InBrackets(items.Select(item => item.ItemId)), InBrackets(items.Select(item => item.Count)),
            itemBagIdList.Count == 0 ? "-1" : InBrackets(itemBagIdList));

        static string InBrackets(IEnumerable<int> numbers) => $"[{GameUtils.FormatString([.. numbers])}]";
    }
}
