/*
 * Builds inbox mails in memory: a type picks the title and text from a fixed table, the server
 * clock and the type set the lifetime, and the items become rewards. Create does all of it in one
 * call and changes neither the player's record nor the items, so its caller has to store the mail.
 */
using Varrowmede.Data;
using Varrowmede.Platform;
using Varrowmede.Protocol;
using Varrowmede.Runtime;

namespace Varrowmede.Player;

/// <summary>Why the game sends a mail. The names are stored.</summary>
public enum SendMailType
{
    /// <summary>
    /// The only type without a row in Texts; a new type needs one too, or its mail gets empty text
    /// keys.
    /// </summary>
    NONE,
    PLAINTEXT,
    LOTTERY,
    BATTLE,
    FORGE,
    BATTLE_PASS,
    CHAPTER_REWARD,
    GUILD_HELP,
    GUILD_ACTIVITY_REWARD,
    BUILDING_COMPENSATION,
    DAILY_EVENT,
    LOGIN_REWARD,
    DISMANTLE_EQUIPMENT,
    UNEQUIP_BAG_FULL,
    DEMO2_UPDATE_COMPENSATE,
}

/// <summary>Mails with items that the game writes itself, mostly because the bag was full.</summary>
public static class ItemMail
{
    private const int IdLength = 10;
    private const int PlainTextSeconds = 300;

    /// <summary>
    /// Holds keys, which Create translates; the PLAINTEXT pair is plain words that go through the
    /// same translation.
    /// </summary>
    private static readonly Dictionary<SendMailType, (string Title, string Text)> Texts = new()
    {
        [SendMailType.PLAINTEXT] = ("PlainText Test", "PlainText Test Message"),
        [SendMailType.LOTTERY] = ("TID_CODE_INBOX_TITLE_LOTERY", "TID_CODE_INBOX_DESC_LOTERY"),
        [SendMailType.BATTLE] = ("TID_CODE_INBOX_TITLE_BATTLE", "TID_CODE_INBOX_DESC_BATTLE"),
        [SendMailType.FORGE] = ("TID_CODE_INBOX_TITLE_FORGE", "TID_CODE_INBOX_DESC_FORGE"),
        [SendMailType.BATTLE_PASS] = ("TID_CODE_BATTLEPASS_MAIL_TITLE", "TID_CODE_BATTLEPASS_MAIL_INFO"),
        [SendMailType.CHAPTER_REWARD] = ("TID_CODE_FIRST_REWARD_MAIL_TITLE", "TID_CODE_FIRST_REWARD_MAIL_DESC"),
        [SendMailType.GUILD_HELP] = ("TID_CODE_GUILD_HELP_MAIL_TITLE", "TID_CODE_GUILD_HELP_MAIL_DESC"),
        [SendMailType.GUILD_ACTIVITY_REWARD] =
            ("TID_CODE_GUILD_DUNGEON_MAIL_TITLE", "TID_CODE_GUILD_DUNGEON_MAIL_DESC"),
        [SendMailType.BUILDING_COMPENSATION] =
            ("TID_BUILDING_COMPENSATION_MAIL_TITLE", "TID_BUILDING_COMPENSATION_MAIL_DESC"),
        [SendMailType.DAILY_EVENT] = ("TID_CODE_INBOX_TITLE_DAILY_EVENT", "TID_CODE_INBOX_DESC_DAILY_EVENT"),
        [SendMailType.LOGIN_REWARD] =
            ("TID_CODE_MAIL_BEGEINNER_LOGIN_REWARD_TITLE", "TID_CODE_MAIL_BEGEINNER_LOGIN_REWARD_DESC"),
        [SendMailType.DISMANTLE_EQUIPMENT] = ("TID_CODE_INBOX_TITLE_DISMANTLE", "TID_CODE_INBOX_DESC_DISMANTLE"),
        [SendMailType.UNEQUIP_BAG_FULL] = ("TID_CODE_MAIL_FULL_TITLE", "TID_CODE_MAIL_FULL_DESC"),
        [SendMailType.DEMO2_UPDATE_COMPENSATE] =
            ("TID_CODE_MAIL_DEMO2_COMPENSATE_TITLE", "TID_CODE_MAIL_DEMO2_COMPENSATE_DESC"),
    };

    /// <summary>A mail that nobody keeps yet. Its texts stay in the language of this moment.</summary>
    public static LocalMail Create(SendMailType type, IEnumerable<GameItem>? items)
    {
        // A type that has no row gets a pair of empty keys here instead of an exception.
        var (title, text) = Texts.GetValueOrDefault(type, ("", ""));
        // Read once, so that expiry minus creation is exactly the lifetime.
        var now = TimeUtils.ServerTimestamp;
        // Both branches give seconds: the setting counts days, so 7 would become 7 * 86400 =
        // 604800, while a PLAINTEXT mail lasts 300.
        var kept = type == SendMailType.PLAINTEXT
            ? PlainTextSeconds
            : KTableUtil.GameConfig.PackInboxLimitedTime * TimeSpan.SecondsPerDay;
        // Each reward is a new object with only id, count and level, so later changes to the
        // caller's items don't reach the mail; null items give a mail without rewards.
        return new LocalMail
        {
            Id = KPlatformUtils.GenUUID(IdLength),
            Type = type.ToString(),
            Title = KLocalizationManager.Instance.Translate(title),
            Message = KLocalizationManager.Instance.Translate(text),
            CreatedTime = (uint)now,
            ExpiredTime = (uint)(now + kept),
            Rewards =
            {
                from item in items ?? []
                select new GameItemInternal { ItemId = item.ItemId, Count = item.Count, Lv = item.Lv },
            },
        };
    }
}
