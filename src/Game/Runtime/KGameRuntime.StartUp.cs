/*
 * Brings the game from its launch to the home screen or the first lesson. Start runs Launch as a
 * routine of its own, so that it can see an error in it. Launch picks the loading mode, shows the
 * loading screen or the opening, then fills InitTask and hands over to it without waiting. The
 * tasks report back through three callbacks, and at the end OnLoadingFinished goes to the menu
 * through ToMenu or leaves the next step to IntroManager. Failures of the first screen, a task or
 * the menu all lead to AskToRetry.
 */
using System.Collections;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Meta.Gifts;
using Varrowmede.Meta.Guild.Logic;
using Varrowmede.Meta.Intro;
using Varrowmede.Meta.Popups;
using Varrowmede.Meta.Season;
using Varrowmede.Meta.Sharing;
using Varrowmede.Meta.Shop;
using Varrowmede.Meta.Town;
using Varrowmede.Net;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Tools;
using Varrowmede.Ui;
using Varrowmede.Ui.Counters;
using Varrowmede.Util;
using static Varrowmede.Protocol.Api.Credential.Types;

namespace Varrowmede.Runtime;

/// <content>The start: task by task to the home screen, while the opening or the loading screen is seen.</content>
public sealed partial class KGameRuntime
{
    private const float SplashTime = 0.3f;

    /// <summary>
    /// Each becomes a task of its own, named after its type, ahead of WaitLogin. KLoginLogic has to
    /// be among them, as TrackLogin reads it.
    /// </summary>
    private static readonly Type[] logicBeforeLogin =
    [
        typeof(KSocialLogic), typeof(KLoginLogic), typeof(KGameLogic), typeof(KPurchaseLogic), typeof(MailLogic),
        typeof(BattleLogic), typeof(KRatingLogic), typeof(KShareLogic), typeof(KNotificationLogic), typeof(KPopupLogic),
        typeof(KPackageLogic), typeof(KMapPathLogic), typeof(UserDataSaveLogic), typeof(ItemAnimLogic),
        typeof(UserDataGameLogic), typeof(KAdLogic), typeof(SecretCmdLogic), typeof(KActivityLogic), typeof(BattlePassLogic),
    ];

    /// <summary>The tasks of the start-up.</summary>
    public InitTask.Runner InitTask { get; } = new();

    /// <summary>Whether the start-up is over, and the player at home or in his first lesson.</summary>
    public bool IsReady { get; private set; }

    /// <summary>
    /// Looks only at errors of Launch itself, and a second try begins again at the splash. A failed
    /// task comes through onFailEvent instead and is left to InitTask.Retry.
    /// </summary>
    private IEnumerator Start()
    {
        var launch = StartRoutine(Launch());
        yield return launch;
        if (launch?.Error != null)
            AskToRetry("first screen", () => StartRoutine(Start()));
    }

    /// <summary>
    /// Who plays for the first time sees how the story begins while the game loads; others see how far that is.
    /// </summary>
    private IEnumerator Launch()
    {
        // Set first, because the choice of screen below and OnLoadingFinished both go by it.
        KGlobalValues.loadingMode = IntroManager.InitMode();
        var splash = KMainSplashDialog.Load();
        yield return Wait.Seconds(SplashTime);

        if (KGlobalValues.loadingMode == LoadingMode.NORMAL)
            ShowLoading();
        else
            IntroManager.Instance.IntroLoadingTasks(OnOpeningVideoFinished);
        splash.Node.Destroy();
        yield return null;

        CollectTasks();
        // Loading may be absent, as when the opening plays instead, and progress is then not
        // shown. All three callbacks are set before RunWith, so that even the first task can
        // report.
        InitTask.onProgresEvent = progress => Loading?.SetLoadingProgress(progress);
        InitTask.onFailEvent = task => AskToRetry(task, InitTask.Retry);
        InitTask.onFinishEvent = OnLoadingFinished;
        Tracking.Tutorial(Tracking.TutorialType.beginLoading);
        InitTask.RunWith(this);
    }

    /// <summary>
    /// The list follows what the tasks need from each other: the logics come before WaitLogin, the
    /// work on the record after a login follows it, and LogicStart stands last because it walks
    /// through the logics added until then. A new task belongs behind those whose results it uses.
    /// </summary>
    private void CollectTasks()
    {
        InitTask.Add(NothingToDo, "AssetSystem Init");
        InitTask.Add(KProto.Init);
        InitTask.Add(BasicSetting);
        InitTask.Add(TrackingAndPush.Init);
        InitTask.Add(KPlatformUtils.NeverSleep);
        InitTask.Add(UpdateLogSetting);
        InitTask.Add(NothingToDo, "SyncAssetLoader Init");
        InitTask.Add(KLocalizationManager.Instance.Init);
        InitTask.Add(KRemoteConfigManager.Init);
        InitTask.AddFunc(() => KTableUtil.LoadTable(), "KTableUtil LoadTable");
        InitTask.Add(() => Loading?.OnTableLoaded(), "loading.OnTableLoaded");
        InitTask.Add(NothingToDo, "KGameRuntime InitNotification");
        InitTask.Add(UserData.Current.Init, "KGameRuntime CreateUserData");
        InitTask.AddFunc(() => SyncAssetLoader.Preload("b_dft"), "Preload default");
        InitTask.Add(KMainWaitingDialog.HideWaiting, "KMainWaitingDialog Init");
        InitTask.AddFunc(ReusePool.Instance.Init, "ReusePool Init");
        InitTask.Add(KMainThreadRunner.Instance.Init);
        InitTask.Add(KGameSettings.Instance.Init);
        InitTask.Add(KAudio.Instance.Init);
        InitTask.Add(KUIManager.Instance.AddPromptLayer);
        foreach (var type in logicBeforeLogin)
            InitTask.Add(() => AddLogic(type), type.Name);
        if (ProjectConfig.IsOpen(OpenParts.Guild))
            InitTask.Add(() => AddLogic<GuildLogic>(), nameof(GuildLogic));

        // Ends only when the player is logged in, so the tasks below can count on a login.
        InitTask.AddFunc(WaitLogin);
        InitTask.Add(OtaManager.Instance.Init, "OtaManager Init");
        InitTask.Add(IntroManager.Instance.ListenEvents);
        InitTask.Add(KRemoteConfigManager.CheckRecommendUpdate);
        InitTask.Add(UserData.Current.OnLoginFinished, "userData.OnLoginFinished");
        InitTask.Add(IntroManager.Instance.LoadIntros);
        InitTask.Add(KoraCoreWrapper.ShowUserConsentPrompt);
        InitTask.Add(LogicStart);
    }

    /// <summary>Steps of phones: here, content is ready at once.</summary>
    private static void NothingToDo() { }

    /// <summary>Makes the device's id before anybody asks for it.</summary>
    private void BasicSetting() => KPlatformUtils.GetUUID();

    /// <summary>Players need no console; the log file goes on.</summary>
    private void UpdateLogSetting()
    {
        if (ProjectConfig.IS_PRODUCTION)
            Host.Log.RemoveSink(ConsoleLog.Write);
    }

    private IEnumerator WaitLogin()
    {
        yield return Wait.Until(() => KGlobalValues.IsLoggedIn);
        TrackLogin();
        GetEventComp().Send(GameEvents.LoginFinished.Create());
        GetEventComp().Send(SocialEvent.SocialFetchUserInfo.Create());
    }

    private void TrackLogin()
    {
        // Never null here as long as the task that adds KLoginLogic stands before WaitLogin.
        var login = GetLogic<KLoginLogic>()!;
        var settings = KGameSettings.Instance;
        Tracking.Login(
            TimeUtils.ServerTimestamp,
            login.LastLoginReqDuration,
            login.LastLoginTryTimes,
            settings.SysNotificaionAuthorization == NotificaionAuthorization.Authorized,
            settings.NotificationEnabled,
            UserData.GetSocialInfos(CredentialType.AppleSignIn) != null,
            UserData.GetGem(),
            KLocalStorage.GetInt(LSKey.MAIL_COUNT));
    }

    /// <summary>
    /// A logic added after this task has run is not reached by this loop.
    /// </summary>
    private void LogicStart()
    {
        foreach (var logic in logics.Values)
            Host.Guard(logic.GetType().Name, logic.OnGameStart);
    }

    /// <summary>
    /// In NORMAL mode the loading screen goes away on the path of the menu, through
    /// HIDE_APP_LOADIING; in other modes no menu is asked for here, so it is removed directly.
    /// </summary>
    private void OnLoadingFinished()
    {
        Host.Guard("start-up", TrackingAndPush.OnLoadingFinished);
        if (KGlobalValues.loadingMode == LoadingMode.NORMAL)
        {
            ToMenu(GameEvents.ShowMenu.OnFinished.HIDE_APP_LOADIING);
            return;
        }

        // a message of the login may have brought the loading screen
        CleanLoading();
        IntroManager.Instance.OnLoadingFinished();
    }

    /// <param name="isTaught">The first lesson has begun, and leads on.</param>
    private void OnOpeningVideoFinished(bool isTaught)
    {
        // The opening is over, so whoever reads the mode from now on finds an ordinary start.
        KGlobalValues.loadingMode = LoadingMode.NORMAL;
        // A lesson opens no menu, so readiness is set by hand; on the other path ToMenu finds it
        // out.
        if (isTaught)
            IsReady = true;
        else
            ToMenu(GameEvents.ShowMenu.OnFinished.VIDEO_POP);
    }

    private void ToMenu(GameEvents.ShowMenu.OnFinished onFinished)
    {
        GetEventComp().Send(GameEvents.ShowMenu.FromInfo(new LoginToMenuInfo(), onFinished, clearDialog: false));
        // Looks for the menu at once, so the send above must already have opened it. The battle
        // editor counts as ready without one, because KGameLogic opens the editor in its place. A
        // retry first pops the current menu, then sends the same wish again.
        IsReady = ProjectConfig.IsBattleEditor || MenuDialog.GetCurrent() is { IsDisplayed: true };

        // else the player would look at the loading screen for ever
        if (!IsReady)
            AskToRetry("home screen", () => KUIManager.Instance.PopDialog(MenuDialog.GetCurrent(), () => ToMenu(onFinished)));
    }

    /// <summary>The words stand here because the table of texts may be what is missing.</summary>
    private static void AskToRetry(string failed, Action retry)
    {
        var question = KCommonMessageDialog.Create(
            null, $"The game could not start ({failed}).", canCloseByMask: false, canCloseByBackKey: false, Answer,
            overlay: true,
            ColoredButton.Create(ButtonName.BTN_RED, "Quit"), ColoredButton.Create(ButtonName.BTN_GREEN, "Try again"));
        // Without a question there can be no answer, so the game ends instead of waiting for one.
        if (question == null)
            KPlatformUtils.Exit();

        void Answer(ButtonName button, KCommonMessageDialog box)
        {
            // Closed before the retry, which may fail again and put up a new question.
            box.CloseDialog();
            if (button == ButtonName.BTN_GREEN)
                retry();
            else
                KPlatformUtils.Exit();
        }
    }
}
