/*
 * Holds the texts for the reason of an item gain or a gem cost, in two families told apart by
 * their prefix, each followed by an array of all its values. Callers pass the constants as plain
 * strings, so the compiler does not stop a text from the wrong family. Changing a text separates
 * new records from those stored under the old one.
 */
namespace Varrowmede.Platform;

// Why items came and gems went, as the record and the statistics call it. Some are misspelt; they are stored like that.
public static partial class Tracking
{
    public const string ITEM_GAIN_REASON_INTITAL = "intital";
    public const string ITEM_GAIN_REASON_MAIL = "mail";
    public const string ITEM_GAIN_REASON_LEVEL_REWARD = "level_reward";
    public const string ITEM_GAIN_REASON_IAP = "iap";
    public const string ITEM_GAIN_REASON_GEM = "gem";
    public const string ITEM_GAIN_REASON_WATCH_VIDEO = "watch_video";
    /// <summary>
    /// The same text also stands among the gem costs, as "lottery" does. So the text alone does not
    /// tell whether items came or gems went.
    /// </summary>
    public const string ITEM_GAIN_REASON_BUY_ENERGY = "buy_energy";
    public const string ITEM_GAIN_REASON_ENERGY_REPLY = "energy_reply";
    public const string ITEM_GAIN_REASON_ANNOUNCEMENT_REWARD = "announcement_reward";
    public const string ITEM_GAIN_REASON_DAILY_CHALLENGE = "daily_challenge";
    public const string ITEM_GAIN_REASON_GUIDE_PRESENT = "guide_present";
    public const string ITEM_GAIN_REASON_BEGINNER_LOGIN_REWARD = "beginner_login_reward";
    public const string ITEM_GAIN_REASON_DISMANTLE = "dismantle";
    public const string ITEM_GAIN_REASON_LEVEL_CHEST = "level_chest";
    public const string ITEM_GAIN_REASON_LOTTERY = "lottery";
    public const string ITEM_GAIN_REASON_DAILY_MISSION = "daily_mission";
    public const string ITEM_GAIN_REASON_MONSTER_TOWER = "monster_tower";
    public const string ITEM_GAIN_REASON_BOSS_RUSH = "boss_rush";

    public const string GEM_COST_REASON_BUY_REVIVE = "buy_revive";
    public const string GEM_COST_REASON_BUY_COIN = "buy_coin";
    public const string GEM_COST_REASON_BUY_ENERGY = "buy_energy";
    public const string GEM_COST_REASON_UNLOCK_TALENT = "unlock_talent";
    public const string GEM_COST_REASON_UPGRADE_TALENT = "upgrade_talent";
    public const string GEM_COST_REASON_BUY_HERO = "buy_hero";
    public const string GEM_COST_REASON_REFRESH_DAILY_CHALLENGE = "refresh_daily_challenge";
    public const string GEM_COST_REASON_FORGE = "forge";
    public const string GEM_COST_REASON_REFRESH_MASTER = "refresh_master";
    public const string GEM_COST_REASON_REFRESH_BOSS_RUSH = "refresh_boss_rush";
    public const string GEM_COST_REASON_LOTTERY = "lottery";

    /// <summary>
    /// Lists each constant of its family once, in the order in which they are declared. It does not
    /// fill itself: a new reason has to be added here as well, or whoever goes through the array
    /// will miss it.
    /// </summary>
    public static readonly string[] VALUES_ITEM_GAIN_REASON =
    [
        ITEM_GAIN_REASON_INTITAL, ITEM_GAIN_REASON_MAIL, ITEM_GAIN_REASON_LEVEL_REWARD, ITEM_GAIN_REASON_IAP,
        ITEM_GAIN_REASON_GEM, ITEM_GAIN_REASON_WATCH_VIDEO, ITEM_GAIN_REASON_BUY_ENERGY, ITEM_GAIN_REASON_ENERGY_REPLY,
        ITEM_GAIN_REASON_ANNOUNCEMENT_REWARD, ITEM_GAIN_REASON_DAILY_CHALLENGE, ITEM_GAIN_REASON_GUIDE_PRESENT,
        ITEM_GAIN_REASON_BEGINNER_LOGIN_REWARD, ITEM_GAIN_REASON_DISMANTLE, ITEM_GAIN_REASON_LEVEL_CHEST,
        ITEM_GAIN_REASON_LOTTERY, ITEM_GAIN_REASON_DAILY_MISSION, ITEM_GAIN_REASON_MONSTER_TOWER,
        ITEM_GAIN_REASON_BOSS_RUSH,
    ];

    /// <summary>
    /// The same for the gem costs. Only the reference is readonly; the elements can still be
    /// overwritten, and as the array is shared, everybody would see the change.
    /// </summary>
    public static readonly string[] VALUES_GEM_COST_REASON =
    [
        GEM_COST_REASON_BUY_REVIVE, GEM_COST_REASON_BUY_COIN, GEM_COST_REASON_BUY_ENERGY, GEM_COST_REASON_UNLOCK_TALENT,
        GEM_COST_REASON_UPGRADE_TALENT, GEM_COST_REASON_BUY_HERO, GEM_COST_REASON_REFRESH_DAILY_CHALLENGE,
        GEM_COST_REASON_FORGE, GEM_COST_REASON_REFRESH_MASTER, GEM_COST_REASON_REFRESH_BOSS_RUSH, GEM_COST_REASON_LOTTERY,
    ];
}
