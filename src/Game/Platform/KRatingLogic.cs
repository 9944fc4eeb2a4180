using Varrowmede.Battle.Events;
using Varrowmede.Data;
using Varrowmede.Engine.Storage;
using Varrowmede.Meta.Popups;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Platform;

/// <summary>What players think of the game: asks them at a good moment, and begins their letters to its makers.</summary>
public sealed class KRatingLogic : KLogicBase
{
    /// <summary>What the player said about another account on this device.</summary>
    private const string RATE_STATE = "rate.s";

    /// <summary>He has fought, and it did not just end somehow.</summary>
    private bool isNewRecordOrChapterClear;

    protected override void registerEvents()
    {
        var events = GetEventComp();
        events.Listen<GameEvents.PopRatingFeelingDialog>(popup => popup.SetPopStatus(TryPopFeelingDialog()));
        events.Listen<GameEvents.DoRating>(RateApp);
        events.Listen<BattleEvents.BeforeBattleExit>(exit =>
            isNewRecordOrChapterClear |= exit.Info.Result != GameClearResult.JUST_FINISHED);
        events.Listen<GameEvents.DoFeedback>(OnFeedback);
    }

    private static void RateApp()
    {
        KAdLogic.SetLeaveAppReason(KAdLogic.LeaveAppReason.RATING);
        KPlatformUtils.RateApp(KTableUtil.GameConfig.AndroidUpdateUrl);
    }

    /// <summary>Newcomers are asked once they have come far enough; who liked it, again in each later version.</summary>
    private bool TryPopFeelingDialog()
    {
        var player = UserData.Current;
        var asked = player.RateVersion;
        if (asked == 0)
            player.RateVersion = ProjectConfig.VERSION_CODE;
        if (Host.Service<Preferences>().GetInt(RATE_STATE) is not 0 and var stored && stored != player.RateState)
            player.RateState = stored;

        var isDue = asked == ProjectConfig.VERSION_CODE
            ? player.RateState == 0 && player.IsChapterLevelReached(KTableUtil.GameConfig.FirstRateLevel)
            : player.RateState == 1 && isNewRecordOrChapterClear;
        if (!isDue)
            return false;

        player.RateVersion = ProjectConfig.VERSION_CODE;
        new RatingFeelingDialog().Open();
        return true;
    }

    /// <summary>Begins a letter that tells on what machine the game runs. Nothing in it opens the account.</summary>
    private void OnFeedback()
    {
        var pixels = Host.Display.Size * Host.Display.PixelsPerUnit;
        string[] facts =
        [
            $"{ProjectConfig.VERSION_CODE}", TrackingAndPush.UserIdForTracking(), KPlatformUtils.GetAndroidId(),
            KPlatformUtils.GetPlatform(), KPlatformUtils.GetPlatformVersion(), KPlatformUtils.GetDeviceName(),
            KPlatformUtils.GetTimeZone(), $"{pixels.X:F0}", $"{pixels.Y:F0}", KPlatformUtils.GetSystemLanguage(),
            KLocalizationManager.Instance.CurrentLang,
        ];
        KPlatformUtils.SendEmail(
            GameUtils.Localization("TID_CODE_EMAIL_TITLE", ProjectConfig.APP_VERSION),
            $"{GameUtils.Localization("TID_CODE_EMAIL_BODY")}\n{string.Concat(facts.Select(fact => $"{fact}#"))}",
            ProjectConfig.SupportEmail);
        KAdLogic.SetLeaveAppReason(KAdLogic.LeaveAppReason.CONTACT_US);
    }
}
