using Varrowmede.Battle.Events;
using Varrowmede.Battle.Scene;
using Varrowmede.Engine;
using Varrowmede.Player;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;
using ProjectConfig = Varrowmede.Util.ProjectConfig;

namespace Varrowmede.Net;

/// <summary>
/// Keeps the server's copy of the record up to date: within a second of a change, and at once after an important one, it
/// sends the whole record. There is one save at a time, and what the server has not confirmed goes along with the next.
/// </summary>
public sealed class UserDataSaveLogic : KLogicBase
{
    private const float SAVE_TO_SERVER_INTERVAL = 1;
    private const double RetryDelay = 2;
    private const int RetriesBeforeQuestion = 5;
    private const string DataId = "1";

    /// <summary>Who asked for a save and waits for its end. The first of them are told about the save under way.</summary>
    private readonly List<Action<bool>> saveCallbacks = [];

    private UserData player = null!;
    private State state = State.NotStarted;
    private float timer;
    private double retryTime;

    /// <summary>Changes of the record so far, and how many of them the server has.</summary>
    private long localVersion, remoteVersion;

    /// <summary>Commands of a save that got no answer.</summary>
    private FileCmds unconfirmed = new();

    /// <summary>The question of the states Asking and Refused. Its end is the answer, whatever ended it.</summary>
    private KCommonMessageDialog? question;

    /// <summary>Counts the records taken over from the server: an answer for an earlier one means nothing any more.</summary>
    private int login;

    private enum State
    {
        NotStarted,
        Ready,
        Saving,

        /// <summary>No answer came; it tries again after a while.</summary>
        Retrying,

        /// <summary>Nor did one later; the player is asked when to try again.</summary>
        Asking,

        /// <summary>The server has another record. Nothing is saved until that is taken over.</summary>
        Refused,
    }

    /// <summary>The server has confirmed everything that is in the record.</summary>
    public bool IsSaved => remoteVersion >= localVersion;

    /// <summary>Troubles since the last save that succeeded. As long as there are any, the player and his battle wait.</summary>
    private int NetworkErrTimes
    {
        get;
        set
        {
            var (hadToWait, mustWait) = (field > 0, value > 0);
            field = value;
            if (hadToWait == mustWait)
                return;

            if (mustWait)
                ShowWaiting();
            else
                KMainWaitingDialog.HideWaiting();
            TellBattle();
        }
    }

    public override void OnGameStart()
    {
        player = UserData.Current;
        player.OnDataDirty += OnDataDirty;
        player.OnDataLoaded += OnDataLoaded;
        player.OnSaveAtOnce += () => timer = SAVE_TO_SERVER_INTERVAL;
        state = State.Ready;
    }

    protected override void registerEvents()
    {
        var events = GetEventComp();
        events.Listen<UserDataEvents.SaveImmediately>(wish => SaveImmediately(wish.onFinished ?? (_ => { })));
        events.Listen<GameEvents.BattleLoadingFinished>(TellBattle);
    }

    protected override void OnUpdate()
    {
        if (!KGlobalValues.IsLoggedIn || ProjectConfig.IsBattleEditor)
            return;

        if (state == State.Retrying && Host.Time.Real >= retryTime)
            Save();
        else if (state is State.Asking or State.Refused && question is not { IsAlive: true })
            OnQuestionClosed();
        if (state != State.Ready || (timer += Host.Time.Delta) < SAVE_TO_SERVER_INTERVAL)
            return;

        timer = 0;
        if (remoteVersion < localVersion)
            Save();
    }

    /// <summary>The last chance, also for what is on its way or waits for another try.</summary>
    protected override void OnQuit()
    {
        if (state is not (State.NotStarted or State.Refused) && KGlobalValues.IsLoggedIn && remoteVersion < localVersion)
            Save();
    }

    private void OnDataDirty()
    {
        localVersion++;
        if (!GameUtils.IsNetValid())
            NetworkErrTimes++;
    }

    private void OnDataLoaded()
    {
        login++;
        unconfirmed = new FileCmds();
        saveCallbacks.Clear();
        state = State.Ready;
        NetworkErrTimes = 0;
        GetEventComp().Send<UserDataEvents.UserDataLoaded>();
    }

    private void SaveImmediately(Action<bool> onFinished)
    {
        if (!KGlobalValues.IsLoggedIn || state is State.NotStarted or State.Refused)
        {
            onFinished(false);
            return;
        }

        NetworkErrTimes++;
        saveCallbacks.Add(onFinished);
        if (state == State.Ready)
            Save();
    }

    private async void Save()
    {
        state = State.Saving;
        var file = new FileV2 { ProjectId = ProjectConfig.K_PROJECT_ID, DataId = DataId, Cmds = unconfirmed };
        player.FillData(file);
        var (ofLogin, version, waiting) = (login, localVersion, saveCallbacks.Count);

        var (reply, request) = await Network.DoRequest<SaveFileReplyV2>(new SaveFileRequestV2 { Files = { file } });

        // a login under way replaces the record, and with it everything that this answer is about
        if (ofLogin != login || !KGlobalValues.IsLoggedIn)
            return;

        if (reply == null)
            OnSaveFailed(request.UserErrCode, waiting);
        else if (reply.ErrCode == ErrorCode.Ok)
            OnSaveSucc(version, waiting);
        else
            OnSaveError(reply.ErrCode);
    }

    private void OnSaveSucc(long version, int waiting)
    {
        remoteVersion = version;
        unconfirmed = new FileCmds();
        state = State.Ready;
        var told = saveCallbacks[..waiting];
        saveCallbacks.RemoveRange(0, waiting);
        NetworkErrTimes = saveCallbacks.Count;
        foreach (var callback in told)
            callback(true);

        // who asked meanwhile means a newer record; one of those told may have logged out
        if (saveCallbacks.Count > 0 && state == State.Ready && KGlobalValues.IsLoggedIn)
            Save();
    }

    private void OnSaveError(ErrorCode error)
    {
        Host.Log.Error("save", $"Save error {error}");
        state = State.Refused;
        saveCallbacks.Clear();

        // a battle stands still behind the question: it may go on after the login
        NetworkErrTimes++;
        KMainWaitingDialog.HideWaiting();
        question = KCommonMessageDialog.OneBtnStandard(
            null, "TID_UI_ACCOUNT_CONFLICT", canCloseByMask: false, canCloseByBackKey: false,
            (_, box) => box.CloseDialog(), overlay: true);
    }

    private void OnSaveFailed(int code, int waiting)
    {
        Host.Log.Warn("save", $"Save failed time:{NetworkErrTimes} {code}");
        if (NetworkErrTimes < RetriesBeforeQuestion)
        {
            state = State.Retrying;
            retryTime = Host.Time.Real + RetryDelay;
        }
        else
        {
            state = State.Asking;
            KMainWaitingDialog.HideWaiting();
            var disk = Network.DiskTrouble(code);
            question = KCommonMessageDialog.CreateWithImage(
                disk == null ? "TID_UI_NETWORK_REATTACH_TITLE" : "TID_CODE_DISK_TITLE",
                disk ?? "TID_UI_NETWORK_REATTACH_ERROR", "ui/icon-refresh",
                canCloseByMask: false, canCloseByBackKey: false, hasCloseBtn: false,
                (_, box) => box.CloseDialog(), overlay: true,
                ColoredButton.Create(ButtonName.BTN_GREEN, "TID_UI_OTA_REQUEST_RETRY"));
        }

        NetworkErrTimes++;
        foreach (var callback in saveCallbacks[..waiting])
            callback(false);
    }

    private void OnQuestionClosed()
    {
        if (state == State.Refused)
        {
            NetworkErrTimes = 0;
            GetEventComp().Send<GameEvents.Relogin>();
            return;
        }

        ShowWaiting();
        Save();
    }

    /// <summary>A battle waits as long as the player does.</summary>
    private void TellBattle() =>
        GetEventComp().Send(BattleEvents.Pause.Create(PauseType.NETWORK, NetworkErrTimes > 0));

    private static void ShowWaiting() => KMainWaitingDialog.ShowWaiting(
        "save failed", "TID_UI_NETWORK_REATTACH", playAnimClipName: KMainWaitingDialog.ANIM_CLIP1);
}
