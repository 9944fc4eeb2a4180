using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Protocol;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Player.Season;

/// <summary>The gifts of a new player's first days: one a game day, in their order, however many days lie between.</summary>
public sealed class LoginReward(UserData player) : UserData.Topic(player)
{
    private BeginnerLoginRecord Gifts => Record.BeginnerLoginRecord;

    public bool IsLoginRewardActivityOpenedYet() => Gifts.StartTime != 0;

    /// <summary>Whether gifts are left. They begin when the player has come far enough and somebody asks.</summary>
    public bool IsLoginRewardActivityOpen()
    {
        if (IsLoginRewardActivityOpenedYet())
            return Gifts.GetNum < KTableManager.GetBeginnerLoginReward().Entries.Count && UserData.ServerTs >= Gifts.StartTime;

        if (Player.HighestChapterReached(GameMode.Roguelike) is not { } chapter
            || chapter.Id < KTableUtil.GameConfigRl.BeginnerRewardShowChapter)
            return false;

        Gifts.StartTime = UserData.ServerTs;
        MarkDirty();
        return true;
    }

    /// <summary>Whether today's gift waits. While the clock is behind the last one, none does.</summary>
    public bool CanGetLoginReward() => IsLoginRewardActivityOpen()
        && UserData.ServerTs >= Gifts.LastReceiveTime && !Player.NotReset(Gifts.LastReceiveTime);

    /// <summary>How many gifts were taken.</summary>
    public int GetLoginRewardCount() => Gifts.GetNum;

    /// <summary>Gives the next gift, for whoever has asked <see cref="CanGetLoginReward"/>.</summary>
    /// <param name="pool">Gets what it is.</param>
    public PickRewardResultCode GetLoginReward(List<GameItem> pool)
    {
        pool.Clear();
        Gifts.LastReceiveTime = UserData.ServerTs;
        Gifts.GetNum++;
        MarkDirty();
        if (KTableManager.GetBeginnerLoginRewardByID(Gifts.GetNum) is not { } row)
            return PickRewardResultCode.OK;

        var itemId = CreateLoginRewardDrop(row)?.ItemId ?? row.RewardItemId;
        if (itemId > 0)
            pool.Add(new GameItem(itemId, row.RewardNum));
        var isInBag = Player.PickItemToBagOrMail(
            pool, ITEM_GAIN_REASON_BEGINNER_LOGIN_REWARD, fillBagFirst: false, SendMailType.LOGIN_REWARD, NewGroup);
        return isInBag ? PickRewardResultCode.OK : PickRewardResultCode.STORAGE_FULL;
    }

    /// <summary>Rolls the kind of a gift that is left to chance; null for one that is not.</summary>
    private static GameItem? CreateLoginRewardDrop(KTableBeginnerLoginReward.Entry row)
    {
        var items = new List<GameItem>();
        KTableManager.GetDropMenu().RollDrop(row.RewardDropId, items);
        return items.FirstOrDefault();
    }
}
