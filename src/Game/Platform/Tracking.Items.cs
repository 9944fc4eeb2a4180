/*
 * Records changes to items and gems, and what is drawn, forged or taken apart, by handing an event
 * name and the arguments to Send. Amounts before and after come from the caller, and nothing here
 * compares them: a gain of 5 on top of 10 has to be passed as 5, 10, 15.
 */
namespace Varrowmede.Platform;

// What the player gains, spends and makes.
public static partial class Tracking
{
    public enum ItemUseSence
    {
        LEVEL,
        OTHER,
    }

    public enum GemGainReason
    {
        MAIL,
        GEM_VIDEO,
        IAP,
        BEGINNER_LOGIN_REWARD,
        DAILY_MISSION,
        MONSTER_TOWER,
    }

    public enum LotteryType
    {
        VIDEO,
        LOTTERY_KEY,
        GEM_1,
        GEM_10,
    }

    /// <summary>
    /// The reason is free text here, while GemGain takes an enum.
    /// </summary>
    public static void ItemGain(
        int itemId, string reason, int itemNum, int itemBefore, int itemAfter, string orderId, string flag) =>
        Send("item_gain", $"{itemId}{reason}{itemNum}{itemBefore}{itemAfter}{orderId}{flag}");

    public static void ItemUse(int itemId, ItemUseSence sence, int itemNum, int itemBefore, int itemAfter, string flag) =>
        Send("item_use", $"{itemId}{sence}{itemNum}{itemBefore}{itemAfter}{flag}");

    /// <summary>
    /// The flag stands before the order id, the other way round than in ItemGain. Both are strings,
    /// so a swap compiles.
    /// </summary>
    public static void GemGain(
        GemGainReason reason, int gemNum, int gemBefore, int gemAfter, string flag, string orderId) =>
        Send("gem_gain", $"{reason}{gemNum}{gemBefore}{gemAfter}{flag}{orderId}");

    /// <param name="itemId">What the gems bought, and how much of it; 0 where that is not known.</param>
    public static void GemCost(
        string reason, int gemNum, int gemBefore, int gemAfter, int itemId, int itemNum, string flag) =>
        Send("gem_cost", $"{reason}{gemNum}{gemBefore}{gemAfter}{itemId}{itemNum}{flag}");

    public static void Talent(string talentId, int typeLevel, int gemNum, int gemBefore, int gemAfter) =>
        Send("talent", $"{talentId}{typeLevel}{gemNum}{gemBefore}{gemAfter}");

    /// <summary>
    /// Carries the keys and the gems side by side, whichever of them paid. The items come as
    /// strings that the caller has already put together.
    /// </summary>
    public static void Lottery(
        string lotteryFlag, LotteryType type, int lotteryKeyNum, int lotteryKeyBefore, int lotteryKeyAfter, int gemNum,
        int gemBefore, int gemAfter, string itemIds, string itemNums, string equipmentFlags) => Send(
        "lottery",
        $"{lotteryFlag}{type}{lotteryKeyNum}{lotteryKeyBefore}{lotteryKeyAfter}{gemNum}{gemBefore}{gemAfter}{itemIds}{itemNums}{equipmentFlags}");

    public static void Forge(int weaponId, string materials) => Send("forge", $"{weaponId}{materials}");

    public static void Dismantle(int weaponId, string materials) => Send("dismantle", $"{weaponId}{materials}");
}
