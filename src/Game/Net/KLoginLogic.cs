using System.Collections;
using Varrowmede.Engine;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Tools;
using Varrowmede.Ui;
using Varrowmede.Util;
using static Varrowmede.Protocol.Api.Credential.Types;
using CheckVersionUpdate = Varrowmede.Protocol.Api.LoginReplyV2.Types.CheckVersionUpdate;
using ProjectConfig = Varrowmede.Util.ProjectConfig;

namespace Varrowmede.Net;

/// <summary>
/// Signs the player in: when the game starts, after a logout, and when the server has another record than the game. There
/// is one login at a time; each try has a number, and the answers to older ones count no more.
/// </summary>
public sealed partial class KLoginLogic : KLogicBase, IKoraCoreListener
{
    private const string Partition = "Official";
    private const string MainFile = "1";
    private const float RetryDelay = 0.5f;

    private int lastTry;
    private bool canNotPlay;

    /// <summary>Game seconds that the last login request took.</summary>
    public float LastLoginReqDuration { get; private set; }

    public int LastLoginTryTimes { get; private set; } = 1;

    private static KUIManager Dialogs => KUIManager.Instance;

    private static KGameRuntime Game => KGameRuntime.Instance;

    /// <summary>The device tells whether the game may not be played here. Later than the login it changes nothing.</summary>
    public void OnCheckInChinaMainland(bool isThere) => canNotPlay = isThere;

    protected override void registerEvents()
    {
        var events = GetEventComp();
        events.Listen<GameEvents.BindSocial>(wish => LoginSocialPlatform(wish.type, LoginContext.BIND));
        events.Listen<GameEvents.BackToWelcomeDlg>(ConfirmLogout);
        events.Listen<GameEvents.PopBindSocialReward>(popup => popup.SetPopStatus(ShowBindRewardDialog()));
        events.Listen<GameEvents.Relogin>(Relogin);
        KoraCoreWrapper.Listener = this;
        KoraCoreWrapper.CheckIsInChinaMainland();
    }

    protected override void OnUpdate()
    {
        if (Game.IsReady && Host.Service<OwnServer>().TakeSetAside() is { } damaged)
            KCommonMessageDialog.Tell(GameUtils.Localization("TID_CODE_SET_ASIDE", damaged), overlay: true);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (ProjectConfig.IsBattleEditor)
            OpenEditorAccount();
        else
            Login(LoginContext.GAME_START);
    }

    private static void OpenEditorAccount()
    {
        KLocalStorage.Init("Editor");
        KGlobalValues.LoginState = LoginState.LOGIN_SUCCESS;
    }

    /// <summary>Logs in with the token of an earlier login, or as a guest on this device.</summary>
    private void Login(LoginContext context)
    {
        var type = Network.SessionToken.Length > 0 ? CredentialType.SessionToken : CredentialType.Device;
        StartLogin(new Attempt(type, context, type));
    }

    private async void StartLogin(Attempt attempt)
    {
        var number = ++lastTry;
        KGlobalValues.LoginState = LoginState.CONNECTING;
        var (reply, request) = await Network.DoRequest<LoginReplyV2>(CreateRequest(attempt.Type), withToken: false);
        if (number != lastTry)
            return;

        LastLoginReqDuration = request.Duration;
        RunOrFail(attempt, () => HandleLogin(attempt, reply, reply != null ? (int)reply.ErrCode : request.UserErrCode));
    }

    /// <summary>Whatever is wrong with the record, the player must not stand before a dead screen.</summary>
    private void RunOrFail(Attempt attempt, Action work)
    {
        try
        {
            work();
        }
        catch (Exception error)
        {
            Host.Log.Error("login", error);
            StartRoutine(TryPopLoginFailed(attempt, HttpRequest.USER_ERR_CODE_PARSE));
        }
    }

    private LoginRequestV2 CreateRequest(CredentialType type) => new()
    {
        ProjectId = ProjectConfig.K_PROJECT_ID,
        Credential = CreateCredential(type),
        FileDataId = MainFile,
        Audit = new LoginRequestV2.Types.AutoAudit { Enable = true, Version = ProjectConfig.APP_VERSION },
        CheckVersionUpdate = new LoginRequestV2.Types.CheckVersionUpdate
        {
            Language = KRemoteConfigManager.Language,
            UpdateType = UpdateType.MustUpdate,
            Params = { KRemoteConfigManager.ThisProgram },
        },
    };

    private Credential CreateCredential(CredentialType type)
    {
        var credential = new Credential { Type = type, Partition = Partition };
        if (type == CredentialType.Device)
            credential.DeviceId = KPlatformUtils.GetUUID();
        else if (type == CredentialType.SessionToken)
            credential.SessionToken = Network.SessionToken;
        else if (type == CredentialType.Facebook)
            credential.FacebookToken = IdentityToken(type);
        else if (type == CredentialType.AppleSignIn)
            credential.AppleIdentityToken = IdentityToken(type);
        return credential;
    }

    private void HandleLogin(Attempt attempt, LoginReplyV2? reply, int code)
    {
        KMainWaitingDialog.HideWaiting();
        if (reply is not { ErrCode: ErrorCode.Ok })
        {
            StartRoutine(TryPopLoginFailed(attempt, code));
            return;
        }

        if (!IsComplete(reply))
        {
            StartRoutine(TryPopLoginFailed(attempt, HttpRequest.USER_ERR_CODE_PARSE));
            return;
        }

        TimeUtils.SyncTime((long)reply.ServerTime);
        if (attempt.Context != LoginContext.GAME_START)
            OnLoginBindOrLogoutOrReloginSuccess(attempt, reply);
        else
            OnGameStartLogin(attempt, reply);
    }

    /// <summary>Half a reply must never pass for a new player: he would lose everything.</summary>
    private static bool IsComplete(LoginReplyV2 reply) =>
        reply is { Account.Id.Length: > 0, SessionToken.Length: > 0, File: null or { Data: not null } }
        && TimeUtils.IsSensible(reply.ServerTime);

    private void OnGameStartLogin(Attempt attempt, LoginReplyV2 reply)
    {
        // who has just signed in has said who he is
        var mayBeAnother = attempt.Type is CredentialType.Device or CredentialType.SessionToken && IsNewGuest(reply.File);
        if (mayBeAnother && Host.Service<OwnServer>().NextGuest(reply.Account.Id) is { } guest)
            StartRoutine(AskIfItIs(guest, attempt, reply));
        else if (attempt.Type == CredentialType.Device && !reply.IsUniqueDeviceWithinProject)
            StartRoutine(TryPopWelcomeOnGameStart(attempt, reply));
        else
            OnGameStartLoginSucc(attempt, reply);
    }

    /// <summary>He has ended no run that he could lose, and no other account of his leads here.</summary>
    private static bool IsNewGuest(FileV2? file) => file == null
        || (file.Data.SocialInfos.Count == 0 && file.Data.BattleRecordsRl.Count == 0);

    private void OnGameStartLoginSucc(Attempt attempt, LoginReplyV2 reply)
    {
        var notice = canNotPlay ? TooOldNotice() : reply.CheckVersionUpdate;
        if (notice is { IsForceUpdate: true } && !DebugSetting.SkipChinaCheck)
        {
            StartRoutine(TryStopPlay(notice));
            return;
        }

        Dialogs.PopDialog(Dialogs.FindDialog<WelcomeDialog>());
        Game.InitTask.Pause = false;
        TakeOver(attempt, reply);
    }

    /// <summary>Loads the tables of the player's group, if it changed, and then his record.</summary>
    private void TakeOver(Attempt attempt, LoginReplyV2 reply, Action? done = null) =>
        KRemoteConfigManager.SetGroupId(reply.AbtestGroupId, () => RunOrFail(attempt, () =>
        {
            Game.ApplyRemoteDataToUserData(reply);
            Network.SessionToken = reply.SessionToken;
            KGlobalValues.LoginState = LoginState.LOGIN_SUCCESS;

            // what opened the account belongs to it
            if (attempt.Starter is CredentialType.Facebook or CredentialType.AppleSignIn)
                UserData.Current.OnSocialBind(attempt.Starter);
            done?.Invoke();
        }));

    private static CheckVersionUpdate TooOldNotice() => new()
    {
        UpdateType = UpdateType.MustUpdate,
        VersionUpdateTitle = GameUtils.Localization("TID_UI_UPDATE_NOTICE_TITLE_2"),
        VersionUpdateContent = GameUtils.Localization("TID_UI_UPDATE_NOTICE_DESC_2"),
    };

    /// <summary>The device has opened several accounts, so the player chooses before the start-up goes on.</summary>
    private IEnumerator TryPopWelcomeOnGameStart(Attempt attempt, LoginReplyV2 reply)
    {
        Game.InitTask.Pause = true;
        yield return WaitOpeningVideo();
        ShowWelcome(LoginContext.GAME_START, () => OnGameStartLoginSucc(attempt, reply));
    }

    /// <summary>This version can't be played any more: the start-up ends here.</summary>
    private IEnumerator TryStopPlay(CheckVersionUpdate notice)
    {
        Game.InitTask.Pause = true;
        yield return WaitOpeningVideo();
        MainUpdateDialog.Show(notice, onLaterHandle: null);
    }

    /// <summary>The device may have lost what opened the player's account. He is still here, and so is his valley.</summary>
    private IEnumerator AskIfItIs(FileV2 guest, Attempt attempt, LoginReplyV2 reply)
    {
        yield return WaitOpeningVideo();
        var name = guest.Data.UserName == "" ? guest.UserId : guest.Data.UserName;
        KCommonMessageDialog.Create(
            null, GameUtils.Localization("TID_CODE_GO_ON_AS", name, ValleyCard.ProgressOf(guest.Data)),
            canCloseByMask: false, canCloseByBackKey: false, Answer, overlay: true,
            ColoredButton.Create(ButtonName.BTN_RED, "TID_CODE_SOMEBODY_ELSE"),
            ColoredButton.Create(ButtonName.BTN_GREEN, "TID_UI_CONTINUE"));

        void Answer(ButtonName pressed, KCommonMessageDialog box)
        {
            box.CloseDialog();
            if (pressed == ButtonName.BTN_RED)
            {
                OnGameStartLogin(attempt, reply);
                return;
            }

            Host.Service<OwnServer>().GoOnAs(guest);
            StartLogin(attempt with { Type = CredentialType.Device, Starter = CredentialType.Device });
        }
    }

    private IEnumerator TryPopLoginFailed(Attempt failed, int code)
    {
        yield return WaitOpeningVideo();
        var text = Network.DiskTrouble(code)
            ?? $"{GameUtils.Localization("TID_CODE_LOGIN_FAIL")}\n{GameUtils.Localization("TID_CODE_ERROR", code)}";
        ShowFailure(text, () => Retry(failed, code));
    }

    private static void ShowFailure(string text, Action? closed = null) => KCommonMessageDialog.Create(
        null, text, canCloseByMask: false, canCloseByBackKey: false, (_, box) => box.CloseDialog(closed), overlay: true,
        ColoredButton.Create(ButtonName.BTN_GREEN, "TID_UI_OTA_REQUEST_RETRY"));

    private void Retry(Attempt failed, int code)
    {
        LastLoginTryTimes++;

        // The token is worth nothing any more, nor does it prove who owns a social account.
        var next = failed.Type == CredentialType.SessionToken && code == (int)ErrorCode.InvalidToken
            ? failed with { Type = CredentialType.Device, Starter = CredentialType.Device }
            : failed;

        // meanwhile the player may choose another way in
        var number = ++lastTry;
        this.Delay(RetryDelay, () =>
        {
            if (number == lastTry)
                StartLogin(next);
        });
    }

    /// <summary>Nothing may cover the opening video; without the video there is the loading screen behind a message.</summary>
    private static IEnumerator WaitOpeningVideo()
    {
        if (KGlobalValues.loadingMode != LoadingMode.INTRO)
            yield break;

        if (Dialogs.FindDialog<VideoDialog>() is { } video)
        {
            video.ShowSkip();
            yield return Wait.Until(() => video.LoopPointReached || !video.IsAlive);
        }

        Game.ShowLoading();
    }

    /// <summary>One try to log in: with what, why, and what the player began it with.</summary>
    private readonly record struct Attempt(CredentialType Type, LoginContext Context, CredentialType Starter);
}
