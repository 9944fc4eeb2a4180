using System.Collections;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Storage;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Popups;
using Varrowmede.Meta.Shop;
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
using LoginReplyV2 = Varrowmede.Protocol.Api.LoginReplyV2;

namespace Varrowmede.Runtime;

/// <summary>The root of the game: starts it task by task and owns the logic components.</summary>
public sealed class KGameRuntime : Singleton<KGameRuntime>
{
    /// <summary>The device's note that its player has seen how the story begins.</summary>
    public const string OpeningSeenKey = "k.intro.openting.rl";

    private const string OpeningScene = "Video/video_01";
    private const float SplashTime = 0.3f;
    private const float OnlineReportInterval = 600;
    private const float SleepCheckInterval = 5;

    private static readonly Type[] logicBeforeLogin =
    [
        typeof(KSocialLogic), typeof(KLoginLogic), typeof(KGameLogic), typeof(KPurchaseLogic), typeof(MailLogic),
        typeof(BattleLogic), typeof(KRatingLogic), typeof(KShareLogic), typeof(KNotificationLogic), typeof(KPopupLogic),
        typeof(KPackageLogic), typeof(KMapPathLogic), typeof(UserDataSaveLogic), typeof(ItemAnimLogic),
        typeof(UserDataGameLogic), typeof(KAdLogic), typeof(SecretCmdLogic), typeof(KActivityLogic),
    ];

    private readonly OrderedDictionary<Type, KLogicBase> logics = [];
    private float duration;
    private int uuid;

    /// <summary>The tasks of the start-up.</summary>
    public InitTask.Runner InitTask { get; } = new();

    /// <summary>Whether the start-up is over and the home screen stands.</summary>
    public bool IsReady { get; private set; }

    /// <summary>A number that nobody got before in this run.</summary>
    public int GlobalId => uuid++;

    private static KMainLoadingDialog? Loading => KUIManager.Instance.FindDialog<KMainLoadingDialog>();

    /// <summary>The player's record. Before the login it is that of nobody.</summary>
    public UserData UserData
    {
        get
        {
            if (!KGlobalValues.IsLoggedIn)
                Host.Log.Error("runtime", "access userdata before game start!");
            return Host.Service<UserData>();
        }
    }

    /// <summary>The logic component of a type, or null when the game has none.</summary>
    public T? GetLogic<T>()
        where T : KLogicBase => GetLogic(typeof(T)) as T;

    public KLogicBase? GetLogic(Type type) => logics.GetValueOrDefault(type);

    public T AddLogic<T>()
        where T : KLogicBase => (T)AddLogic(typeof(T));

    /// <summary>As <see cref="AddLogic(Type)"/>, but it begins only when its node is switched on.</summary>
    public KLogicBase AddLogicInactive(Type type) => AddLogic(type, isActive: false);

    /// <summary>Makes a logic component on a node of its own; it has subscribed to its events when this returns.</summary>
    public KLogicBase AddLogic(Type type) => AddLogic(type, isActive: true);

    /// <summary>
    /// Takes over the record of a login, and opens what this device remembers of the account. False: it was no login.
    /// </summary>
    public bool ApplyRemoteDataToUserData(LoginReplyV2 reply)
    {
        var player = Host.Service<UserData>();
        if (!player.Merge(reply))
            return false;

        KLocalStorage.Init(player.UserId);
        return true;
    }

    /// <summary>Covers everything until <see cref="CleanLoading"/>.</summary>
    public void ShowLoading()
    {
        if (Loading == null)
            KUIManager.Instance.PushDialog<KMainLoadingDialog>(Dialog.Main_Loading_Dialog, overlay: true);
    }

    public void CleanLoading() => KUIManager.Instance.PopDialog(Loading);

    protected override void OnCreate()
    {
        Node.Name = "GameRuntime";
        KoraTrackingWrapper.Init(ProjectConfig.IS_PRODUCTION);
        Tracking.CommonFieldHandler = TrackingAndPush.TrackingCommonFieldHandler;
        var project = ProjectConfig.GetProjectInfo();
        Host.Log.Info("runtime", $"KORA GAME {project.ProjectId} v{project.Version} STARTED!");
        TimeUtils.Init();
        Host.Service<LayoutElements>().ShowId = (text, id) => KLocalizeLabel.SetText(text, id);
    }

    protected override void OnStart()
    {
        KGlobalValues.LaunchTime = (float)Host.Time.Now;
        Tracking.Tutorial(Tracking.TutorialType.appLaunch);
        StartRoutine(Launch());
        StartRoutine(KeepTime());
    }

    protected override void OnUpdate()
    {
        if (!KGlobalValues.IsLoggedIn)
            return;

        KGlobalValues.LaunchTime += Host.Time.Delta;
        duration += Host.Time.Delta;
        if (duration < OnlineReportInterval)
            return;

        Tracking.OnlineTime((int)KGlobalValues.LaunchTime);
        duration = 0;
    }

    private KLogicBase AddLogic(Type type, bool isActive)
    {
        var place = new Node(type.Name, Node);
        place.SetActive(isActive);
        return logics[type] = place.Add((KLogicBase)Activator.CreateInstance(type)!);
    }

    /// <summary>
    /// Who plays for the first time sees how the story begins while the game loads; others see how far that is.
    /// </summary>
    private IEnumerator Launch()
    {
        var isKnown = Host.Service<Preferences>().GetInt(OpeningSeenKey) == 1
            || DebugSetting.CloseIntro || ProjectConfig.IsBattleEditor;
        KGlobalValues.loadingMode = isKnown ? LoadingMode.NORMAL : LoadingMode.INTRO;
        var splash = KMainSplashDialog.Load();
        yield return Wait.Seconds(SplashTime);

        if (isKnown)
            ShowLoading();
        else
            VideoDialog.Show(OpeningScene, OnOpeningVideoFinished);
        splash.Node.Destroy();
        yield return null;

        CollectTasks();
        InitTask.onProgresEvent = progress => Loading?.SetLoadingProgress(progress);
        InitTask.onFailEvent = OnTaskFailed;
        InitTask.onFinishEvent = OnLoadingFinished;
        Tracking.Tutorial(Tracking.TutorialType.beginLoading);
        InitTask.RunWith(this);
    }

    /// <summary>Asks the server for its time whenever the machine has slept, until it answers.</summary>
    private static IEnumerator KeepTime()
    {
        while (true)
        {
            yield return Wait.Seconds(SleepCheckInterval);
            if (TimeUtils.HasSlept)
                yield return GameUtils.AsRoutine(TimeUtils.SyncWithServer());
        }
    }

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
        InitTask.Add(Host.Service<UserData>().Init, "KGameRuntime CreateUserData");
        InitTask.AddFunc(() => SyncAssetLoader.Preload("b_dft"), "Preload default");
        InitTask.Add(KMainWaitingDialog.HideWaiting, "KMainWaitingDialog Init");
        InitTask.AddFunc(ReusePool.Instance.Init, "ReusePool Init");
        InitTask.Add(KMainThreadRunner.Instance.Init);
        InitTask.Add(KGameSettings.Instance.Init);
        InitTask.Add(KAudio.Instance.Init);
        InitTask.Add(KUIManager.Instance.AddPromptLayer);
        foreach (var type in logicBeforeLogin)
            InitTask.Add(() => AddLogic(type), type.Name);

        InitTask.AddFunc(WaitLogin);
        Later("OtaManager Init");
        Later("IntroManager ListenEvents");
        InitTask.Add(KRemoteConfigManager.CheckRecommendUpdate);
        InitTask.Add(Host.Service<UserData>().OnLoginFinished, "userData.OnLoginFinished");
        Later("IntroManager LoadIntros");
        InitTask.Add(KoraCoreWrapper.ShowUserConsentPrompt);
        InitTask.Add(LogicStart);
    }

    /// <summary>Steps of phones: here, content is ready at once.</summary>
    private static void NothingToDo() { }

    /// <summary>Keeps the place of a task whose work is not there yet.</summary>
    private void Later(string label) => InitTask.Add(NothingToDo, label);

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

    private void LogicStart()
    {
        foreach (var logic in logics.Values)
            Host.Guard(logic.GetType().Name, logic.OnGameStart);
    }

    private void OnLoadingFinished()
    {
        TrackingAndPush.OnLoadingFinished();
        if (KGlobalValues.loadingMode == LoadingMode.NORMAL)
        {
            ToMenu(GameEvents.ShowMenu.OnFinished.HIDE_APP_LOADIING);
            return;
        }

        // a message of the login may have brought the loading screen
        CleanLoading();
        VideoDialog.OnBackgroundTaskFinished(skip: true);
    }

    private void OnOpeningVideoFinished()
    {
        var stored = Host.Service<Preferences>();
        stored.Set(OpeningSeenKey, 1);
        stored.Save();
        KGlobalValues.loadingMode = LoadingMode.NORMAL;
        GetEventComp().Send(GameEvents.OnOpeningVideoFinished.Create());
        ToMenu(GameEvents.ShowMenu.OnFinished.VIDEO_POP);
    }

    private void ToMenu(GameEvents.ShowMenu.OnFinished onFinished)
    {
        IsReady = true;
        GetEventComp().Send(GameEvents.ShowMenu.FromInfo(new LoginToMenuInfo(), onFinished, clearDialog: false));
    }

    /// <summary>The words stand here because the table of texts may be what is missing.</summary>
    private void OnTaskFailed(string task) => KCommonMessageDialog.Create(
        null, $"The game could not start ({task}).", canCloseByMask: false, canCloseByBackKey: false, OnFailureAnswered,
        overlay: true,
        ColoredButton.Create(ButtonName.BTN_RED, "Quit"), ColoredButton.Create(ButtonName.BTN_GREEN, "Try again"));

    private void OnFailureAnswered(ButtonName button, KCommonMessageDialog box)
    {
        box.CloseDialog();
        if (button == ButtonName.BTN_GREEN)
            InitTask.Retry();
        else
            KPlatformUtils.Exit();
    }
}
