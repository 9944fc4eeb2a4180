/*
 * Reports purchases, offers, reward videos and shared pictures as statistics events. Each method
 * packs its arguments, in parameter order, into the fields of one event and hands them to Send in
 * the other half of the class, which puts the common fields in front and passes the result to
 * KoraTrackingWrapper. The enums fix which values a caller can report. Nothing is remembered here,
 * so a second call hands over a second event.
 */
using System.Text.Json.Serialization;

namespace Varrowmede.Platform;

// Purchases, offers, films and shared pictures.
public static partial class Tracking
{
    public enum IapStatus
    {
        SUCCESS,
        CANCEL,
        FAIL,
        NOT_SUPPORT,
    }

    /// <summary>What led the player to a purchase.</summary>
    public enum IapSlot
    {
        BUY_REVIVE_ITEM,
        BUY_ENERGY,
        REFRESH_DAILY_CHALLENGE,
        CLICK_TOP_INFO,
        CLICK_SHOP_ICON,
        UNKNOW,
        AUTO_POP_UP,
        POP_UP,
    }

    public enum IapStepStep
    {
        START,
        PURCHASE_BACK,
        PURCHASE_RESUME,
        PURCHASE_PAID,
        PURCHASE_CONFIRMED,
        EXECUTED,
        DUPLICATED,
        CONSUME_VALID,
        CONSUME_INVALID,
        CONSUMED,
        CLAIMED,
    }

    public enum ShareSendReason
    {
        NORMAL,
        FIRST_CLEAR,
        NEW_RECORD,
        LOW_HP,
        FULL_HP,
        ALL_CLEAR,
    }

    public enum ShareSendSlot
    {
        /// <summary>
        /// The attribute sets the name that the string enum converter of System.Text.Json writes:
        /// FACEBOOK becomes Facebook, while OTHER has no such name of its own.
        /// </summary>
        [JsonStringEnumMemberName("Facebook")] FACEBOOK,
        [JsonStringEnumMemberName("Discord")] DISCORD,
        [JsonStringEnumMemberName("Instagram")] INSTAGRAM,
        [JsonStringEnumMemberName("Twitter")] TWITTER,
        OTHER,
    }

    public enum AdRewardVideoReason
    {
        VIDEO_GEM,
        VIDEO_REVIVE,
        VIDEO_LOTTERY,
    }

    public enum AdRewardVideoPlayerClick
    {
        PLAY,
        CLOSE,
        OTHER,
    }

    public enum PackBuySlot
    {
        MAIN,
        SHOP,
        /// <summary>
        /// Spelled popUp by its attribute, unlike POP_UP in IapSlot.
        /// </summary>
        [JsonStringEnumMemberName("popUp")] POPUP,
        [JsonStringEnumMemberName("noGem")] NOGEM,
    }

    /// <param name="createAt">The server's time in seconds.</param>
    public static void Iap(
        string orderId, long createAt, string productId, float configPrice, IapStatus status, string orderChannel,
        IapSlot slot) => Send("iap", $"{orderId}{createAt}{productId}{configPrice}{status}{orderChannel}{slot}");

    /// <summary>
    /// Each call is one event for one step; the order of the steps is up to the caller and is not
    /// checked.
    /// </summary>
    public static void IapStep(string productId, IapStepStep step, string transactionId) =>
        Send("iap_step", $"{productId}{step}{transactionId}");

    public static void ShareSend(ShareSendReason reason, ShareSendSlot slot) => Send("share_send", $"{reason}{slot}");

    public static void AdRewardVideo(string flag, AdRewardVideoReason reason, AdRewardVideoPlayerClick playerClick) =>
        Send("ad_reward_video", $"{flag}{reason}{playerClick}");

    /// <param name="time">Seconds that the offer was still open.</param>
    public static void PackBuy(string productId, int time, PackBuySlot slot) =>
        Send("pack_buy", $"{productId}{time}{slot}");

    /// <summary>
    /// Carries the product and time as PackBuy does, but no slot.
    /// </summary>
    public static void PackPush(string productId, int time) => Send("pack_push", $"{productId}{time}");
}
