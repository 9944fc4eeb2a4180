using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;
using LoginReplyV2 = Varrowmede.Protocol.Api.LoginReplyV2;

namespace Varrowmede.Runtime;

/// <summary>The root of the game: starts it task by task and owns the logic components.</summary>
public sealed partial class KGameRuntime : Singleton<KGameRuntime>
{
    private const float OnlineReportInterval = 600;

    private readonly OrderedDictionary<Type, KLogicBase> logics = [];
    private float duration;
    private int uuid;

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
            return UserData.Current;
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
        var player = UserData.Current;
        if (!player.Merge(reply))
            return false;

        KLocalStorage.Init(player.UserId);

        // whoever comes from another computer finds his own chapter open
        if (!KLocalStorage.HasKey(LSKey.LAST_NORMAL_CHAPTER))
            KLocalStorage.SetInt(LSKey.LAST_NORMAL_CHAPTER, player.HighestChapterReached(GameMode.Roguelike)?.Id ?? 0);
        return true;
    }

    /// <summary>Covers everything until <see cref="CleanLoading"/>.</summary>
    public void ShowLoading()
    {
        if (Loading == null)
            new KMainLoadingDialog().Open(overlay: true);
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
        StartRoutine(Start());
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
}
