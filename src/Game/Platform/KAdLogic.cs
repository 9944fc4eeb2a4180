/*
 * Connects the game's events with the film service. A ShowRv event leaves its callback here and
 * starts a film, at once or after a wait; the service then reports opening and closing. Closing
 * turns the sound on again, counts a rewarded film, sends OnRewardedVideoAdClosed, which
 * GrantReward hears too, and calls the callback last. Outside the normal loading mode none of this
 * is set up, and the question whether a film is available is answered with no.
 */
using System.Text.Json;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Meta.Items;
using Varrowmede.Meta.Shop;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Platform;

/// <summary>
/// The one door between films for a reward and the places that offer them. It counts what was seen, keeps the game silent
/// meanwhile, and grants the rewards of the places that have no screen of their own for it.
/// </summary>
public sealed class KAdLogic : KLogicBase
{
    /// <summary>
    /// The index is the number of the RvSlot value, so the order must follow that enumeration.
    /// Value 5 is "bar"; a number outside the list falls back to "default".
    /// </summary>
    private static readonly string[] slotNames =
        ["default", "coin", "hp", "energy", "revive", "bar", "lottery", "npc", "dailyReward"];

    /// <summary>What a film's operator gets to know, in this order.</summary>
    private readonly OrderedDictionary<string, string> additionalBiInfo = [];
    /// <summary>
    /// Taken from the latest ShowRv event. It is kept here, not passed along, so it lasts through
    /// the waiting window and a reload, where only the slot is handed on.
    /// </summary>
    private Action<bool>? closeCallBack;

    /// <summary>Why the game was left for another program.</summary>
    public enum LeaveAppReason
    {
        RATING,
        SOCIAL_BIND,
        AD,
        CONTACT_US,
        IAP,
        NONE,
    }

    public static LeaveAppReason pauseReason => Host.Current.Service<Departure>().Reason;

    private static KoraAdWrapper Films => KoraAdWrapper.Instance;

    private static UserData Player => UserData.Current;

    /// <summary>The name under which the record and the operator know a place.</summary>
    public static string SlotName(RvSlot slot) => slotNames.ElementAtOrDefault((int)slot) ?? slotNames[0];

    /// <summary>
    /// IndexOf gives -1 for an unknown name, which Max lifts to 0, the slot of "default"; "energy"
    /// gives 3.
    /// </summary>
    public static RvSlot ToRvSlot(string name) => (RvSlot)Math.Max(0, Array.IndexOf(slotNames, name));

    public static void SetLeaveAppReason(LeaveAppReason reason) => Host.Current.Service<Departure>().Reason = reason;

    public override void OnGameStart()
    {
        Host.Log.Info("rv", $"UserDataLoaded, setup userId for ad: {Player.UserId}");
        Films.SetUserId(Player.UserId);
    }

    /// <summary>Shows a film, or lets the player wait a while where there is none and then offers another try.</summary>
    public void TryShowRv(RvSlot slot)
    {
        if (Films.HasRewardedVideo(SlotName(slot)))
            ShowRv(slot);
        else
            ShowRvWaiting(slot);
    }

    /// <summary>
    /// Does not look whether a film is ready; TryShowRv does that. The player's id is written anew
    /// for each film, while the other fields are filled once in UpdateBiInfo. Setting an existing
    /// key keeps its place, so the id stays last.
    /// </summary>
    public void ShowRv(RvSlot slot)
    {
        additionalBiInfo["userId"] = TrackingAndPush.UserIdForTracking();
        Host.Log.Info("rv", $"show {slot}");
        Films.ShowRewardedVideo(SlotName(slot), JsonSerializer.Serialize(additionalBiInfo));
    }

    protected override void registerEvents()
    {
        UpdateBiInfo();
        var events = GetEventComp();
        if (KGlobalValues.loadingMode != LoadingMode.NORMAL)
        {
            // the first run is for the opening
            events.Listen<GameEvents.IsRvAvailable>(question => question.callback(false, ""));
            // Leaves before the service is started and before ShowRv is heard, so in this mode no
            // film can be asked for by event.
            return;
        }

        Films.Init(ProjectConfig.IS_PRODUCTION);
        events.Listen<GameEvents.IsRvAvailable>(question =>
            question.callback(Films.HasRewardedVideo(SlotName(question.slot)), ""));
        events.Listen<GameEvents.ShowRv>(OnShowRv);
        events.Listen<GameEvents.OnRewardedVideoAdClosed>(GrantReward);
        Films.OnRewardedVideoAdOpenedWithCustomParams += _ => OnOpened();
        // The service knows places by name only, so the name is turned back into the slot before
        // anything is counted or granted.
        Films.OnRewardedVideoAdClosedWithCustomParams += film => OnClosed(ToRvSlot(film.Slot), film.IsRewarded);
        Films.SetAdTypeEnabled(KoraAdWrapper.ADTYPE_RV, true);
        SetRewardedVideoSlotsEnabled(true);
    }

    private static void SetRewardedVideoSlotsEnabled(bool enabled)
    {
        foreach (var name in slotNames)
        {
            if (Films.IsRewardedVideoEnabled(name) != enabled)
                Films.SetRewardedVideoEnabled(name, enabled);
        }
    }

    private void UpdateBiInfo()
    {
        additionalBiInfo["version"] = $"{ProjectConfig.VERSION_CODE}";
        additionalBiInfo["gameVersion"] = ProjectConfig.APP_VERSION;
        additionalBiInfo["platform"] = KPlatformUtils.GetPlatform();
        additionalBiInfo["nation"] = KPlatformUtils.GetCountryCode();
        additionalBiInfo["env"] = ProjectConfig.BUILD_ENV;
    }

    /// <summary>
    /// The callback is stored before the film starts, because OnClosed reads it from the field.
    /// Without waiting, the film is asked for directly, even if none is ready.
    /// </summary>
    private void OnShowRv(GameEvents.ShowRv wish)
    {
        closeCallBack = wish.closeCallBack;
        if (wish.waiting)
            TryShowRv(wish.slot);
        else
            ShowRv(wish.slot);
    }

    /// <summary>
    /// Nothing here watches for a film while the window is open. After the timeout the player
    /// chooses, and only the red button looks again through TryShowRv, which may lead back to this
    /// wait.
    /// </summary>
    private void ShowRvWaiting(RvSlot slot) => KMainWaitingDialog
        .ShowWaiting($"ShowRv:{slot}", "TID_UI_VIDEO_LOADING", showClose: true, KMainWaitingDialog.ANIM_CLIP1)
        .SetTimeout(KTableUtil.GameConfig.VideoLoadingWaitTime, () => KCommonMessageDialog.Create(
            "TID_CODE_LOADING_FAILED_TITLE", "TID_CODE_LOADING_FAILED_DESC", canCloseByMask: false,
            canCloseByBackKey: false, (name, box) =>
            {
                box.CloseDialog();
                if (name == ButtonName.BTN_RED)
                    TryShowRv(slot);
            },
            overlay: false,
            ColoredButton.Create(ButtonName.BTN_RED, "TID_UI_RELOAD"),
            ColoredButton.Create(ButtonName.BTN_GREEN, "TID_UI_OK")));

    private void OnOpened()
    {
        SetLeaveAppReason(LeaveAppReason.AD);
        GetEventComp().Send(GameEvents.UpdateAudioByAd.Create(false));
    }

    /// <summary>
    /// The film is counted before the event is made, so the count in the event includes it. A film
    /// broken off is not counted, but the event and the callback still go out, with false.
    /// </summary>
    private void OnClosed(RvSlot slot, bool isRewarded)
    {
        GetEventComp().Send(GameEvents.UpdateAudioByAd.Create(true));
        Host.Log.Info("rv", $"{SlotName(slot)} {isRewarded}");
        if (isRewarded)
            Player.RvCountPlus(slot);
        GetEventComp().Send(GameEvents.OnRewardedVideoAdClosed.Create(slot, Player.GetRvCount(slot), isRewarded));
        closeCallBack?.Invoke(isRewarded);
    }

    /// <summary>
    /// Only coins, energy and the bar are granted here. For any other slot the switch does nothing,
    /// and the reward is left to whoever hears the event or the callback.
    /// </summary>
    private void GrantReward(GameEvents.OnRewardedVideoAdClosed film)
    {
        if (!film.isRewarded)
            return;

        switch (film.slot)
        {
            // Without an RV_COIN row in the shop the case does not match and nothing is granted;
            // with several, the first one sets the amount.
            case RvSlot.COIN when KTableManager.GetShop().Entries.FirstOrDefault(row => row.Type == ShopType.RV_COIN) is { } row:
                Player.WithFlyAnim(GameUtils.ScreenCentre, player =>
                    player.BuyCurrenyWithRv(Currency.COIN, ShopItemCoin.AmountOf(row, player)));
                break;
            case RvSlot.ENERGY:
                Player.WithFlyAnim(GameUtils.ScreenCentre, player => player.BuyEnergyWithRV());
                break;
            case RvSlot.BAR:
                var rewards = new List<GameItem>();
                // GetBarRvRwd fills the list that the dialog shows. The animation is held back by
                // manualPlay until the dialog plays it.
                Player.WithFlyAnim(GameUtils.ScreenCentre, player => player.GetBarRvRwd(rewards), manualPlay: true);
                ItemClaimDialog.Show(
                    rewards, "TID_CODE_BAR_AD_REWARD_TITLE", "TID_CODE_BAR_AD_REWARD_DESC", playPendingAnim: true);
                break;
        }
    }

    private sealed class Departure
    {
        /// <summary>
        /// NONE is the last member, not number 0. Without this start value the reason would be
        /// RATING before anybody has left the game.
        /// </summary>
        public LeaveAppReason Reason { get; set; } = LeaveAppReason.NONE;
    }
}
