namespace Varrowmede.Platform;

// What the player gains and spends, with the counts before and after. The flag is the running battle.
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

    public static void GemGain(GemGainReason reason, int before, int after, string flag, string orderId) =>
        Send("gem_gain", $"{NameOf(reason)} {after - before} {before} {after} {flag} {orderId}");

    /// <param name="itemId">What the gems bought, and how much of it; 0 where that is not known.</param>
    public static void GemCost(string reason, int before, int after, int itemId, int itemNum, string flag) =>
        Send("gem_cost", $"{reason} {before - after} {before} {after} {itemId} {itemNum} {flag}");

    public static void ItemGain(int itemId, string reason, int before, int after, string orderId, string flag) =>
        Send("item_gain", $"{itemId} {reason} {after - before} {before} {after} {orderId} {flag}");

    public static void ItemUse(int itemId, ItemUseSence sence, int before, int after, string flag) =>
        Send("item_use", $"{itemId} {NameOf(sence)} {before - after} {before} {after} {flag}");

    public static void Talent(string talentId, int typeLevel, int gemNum, int gemBefore, int gemAfter) =>
        Send("talent", $"{talentId} {typeLevel} {gemNum} {gemBefore} {gemAfter}");

    private static string NameOf(Enum value) => value.ToString().ToLowerInvariant();
}
