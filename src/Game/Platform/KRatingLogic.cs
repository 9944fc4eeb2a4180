using Varrowmede.Data;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Platform;

/// <summary>What players think of the game: so far, their letters to its makers.</summary>
public sealed class KRatingLogic : KLogicBase
{
    protected override void registerEvents() => GetEventComp().Listen<GameEvents.DoFeedback>(OnFeedback);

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
