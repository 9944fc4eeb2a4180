/*
 * Binds social accounts, signs in with them, switches between accounts, logs out, and finishes
 * logins made after the start of the game. A sign-in goes out as a SocialLogin event, and its
 * callback either binds the social account to the open account or starts a login. The answer to a
 * bind leads to the reward, to a choice between two records, or to a failure that signs the social
 * account out. These paths share the waiting dialog, Network.SessionToken and lastTry, which lets
 * a bind notice that a newer login try has begun.
 */
using Varrowmede.Data;
using Varrowmede.Meta.Intro;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;
using static Varrowmede.Protocol.Api.Credential.Types;

namespace Varrowmede.Net;

// Social accounts that open the player's account, and the ways out of it.
public sealed partial class KLoginLogic
{
    // They tell support what went wrong.
    private const int LOGIN_WITH_SOCIAL_LOGIN_SOCIAL_PLATFORM_ERR = 1;
    private const int BIND_SOCIAL_LOGIN_SOCIAL_PLATFORM_ERR = 2;
    /// <summary>
    /// No reply to the bind came at all, while 4 marks a reply that carries an error code.
    /// </summary>
    private const int BIND_SOCIAL_FAILED = 3;
    private const int BIND_SOCIAL_SERVER_FAILED = 4;

    /// <summary>Where the player is reminded to bind an account.</summary>
    public enum SocialBindHintType
    {
        SETTING_BTN,
        SETTING_TAB,
        FACEBOOK_BTN,
    }

    public static bool ShouldShowSocialBindHint(SocialBindHintType type)
    {
        var player = UserData.Current;
        if (!player.IsChapterReached(KTableUtil.GameConfig.AccountRemindChapterId))
            return false;

        // The Facebook button looks at Facebook alone, so another bound account doesn't silence
        // its hint. The two hints in the settings end with BindSomeSocial or once the account
        // tab's flag is stored.
        return type == SocialBindHintType.FACEBOOK_BTN
            ? player.GetSocialInfos(CredentialType.Facebook) == null
            : !player.BindSomeSocial && !KLocalStorage.GetBool(LSKey.SETTING_DLG_ACCOUNT_TAB_OPEND);
    }

    /// <summary>Gives the gift for a bound account, if it is still to be had.</summary>
    public bool ShowBindRewardDialog()
    {
        // This call decides whether there is a gift, so it comes before the dialog. The result
        // also goes to SetPopStatus when a PopBindSocialReward event asked for the dialog.
        if (!UserData.Current.CollectBindAccountReward())
            return false;

        var gift = new GameItem(Currency.GEM, KTableUtil.GameConfig.AccountReward);
        ItemClaimDialog.Show(
            [gift], "TID_UI_ACCOUNT_REWARD_TITLE", "TID_UI_ACCOUNT_REWARD_DESC", playPendingAnim: true, overlay: true);
        return true;
    }

    private static string IdentityToken(CredentialType type) =>
        KSocialLogic.GetSocialProvider(type)?.IdentityToken ?? "";

    private static void ShowWaiting() => KMainWaitingDialog.ShowWaiting("ShowWelcome", "TID_UI_ACCOUNT_LOADING");

    /// <summary>Lets the player choose how to go on: as a guest, or with a social account.</summary>
    private void ShowWelcome(LoginContext context, Action asGuest) => WelcomeDialog.Show(type =>
    {
        if (type == CredentialType.Device)
            asGuest();
        else
            LoginSocialPlatform(type, context);
    });

    private void LoginSocialPlatform(CredentialType type, LoginContext context)
    {
        // KSocialLogic may call back without any provider's answer, as when there is no network.
        // The callback can hide the waiting dialog, so it has to be up before the event goes out.
        ShowWaiting();
        GetEventComp().Send(SocialEvent.SocialLogin.Create(
            type, (signedIn, result) => OnLoginSocialPlatformFinished(signedIn, result, context)));
    }

    private void OnLoginSocialPlatformFinished(CredentialType type, ActionResult result, LoginContext context)
    {
        // Both successful ways leave the waiting dialog up, because a request to the server
        // follows; its handler hides it.
        if (result.Succ && context == LoginContext.BIND)
        {
            BindCredential(type);
        }
        else if (result.Succ)
        {
            // The social account is both Type and Starter, so TakeOver notes it as bound once this
            // login succeeds.
            StartLogin(new Attempt(type, context, type));
        }
        else
        {
            KMainWaitingDialog.HideWaiting();
            // A cancelled sign-in ends without a message or a sign-out. Missing network arrives
            // here too, after KSocialLogic has prompted the player itself.
            if (result.Cancel)
                return;

            // The number ends up in brackets behind the error: a failure "X" reads "X(2)" while
            // binding and "X(1)" while logging in.
            var reason = context == LoginContext.BIND
                ? BIND_SOCIAL_LOGIN_SOCIAL_PLATFORM_ERR
                : LOGIN_WITH_SOCIAL_LOGIN_SOCIAL_PLATFORM_ERR;
            OnSocialFailed(type, $"{result.Error}({reason})");
        }
    }

    private async void BindCredential(CredentialType type)
    {
        // The number is only read, not raised: a bind doesn't make a running login stale, but a
        // login or retry begun meanwhile makes the bind stale.
        var number = lastTry;
        var (reply, _) = await Network.DoRequest<BindCredentialReplyV2>(new BindCredentialRequestV2
        {
            Credential = CreateCredential(type),
            FileDataId = MainFile,
            DivorceDevice = true,
        });
        if (number != lastTry)
            return;

        KMainWaitingDialog.HideWaiting();
        HandleBindCredential(type, reply);
    }

    private void HandleBindCredential(CredentialType type, BindCredentialReplyV2? reply)
    {
        if (reply == null)
        {
            OnSocialFailed(type, $"Network error ({BIND_SOCIAL_FAILED})");
        }
        else if (reply.ErrCode == ErrorCode.Ok)
        {
            // The bind must be noted before the event goes out, since its listener asks the
            // providers of the accounts that GetAllBindSocial lists.
            UserData.Current.OnSocialBind(type);
            GetEventComp().Send(SocialEvent.SocialFetchUserInfo.Create());
            ShowBindRewardDialog();
        }
        else if (reply.ErrCode is ErrorCode.FacebookAlreadyBind or ErrorCode.AppleSignInAlreadyBind
            && reply.OriginalSessionToken.Length > 0)
        {
            // The social account already opens another account. Taking that record logs in with
            // its token; refusing signs the social account out and keeps the open account. Without
            // a token there is no way over, so such a reply ends in the failure below.
            new MainProgressConfirmDialog(reply.File?.Data, isTaken =>
            {
                if (isTaken)
                    SwitchAccount(type, reply.OriginalSessionToken);
                else
                    SignOut(type);
            }).Open(overlay: true);
        }
        else
        {
            OnSocialFailed(type, $"{reply.ErrCode}({BIND_SOCIAL_SERVER_FAILED})");
        }
    }

    /// <summary>Goes on with the account that the social account belongs to.</summary>
    private void SwitchAccount(CredentialType type, string sessionToken)
    {
        Dialogs.ClearAllDialogs();
        Game.ShowLoading();
        // CreateCredential reads this token while StartLogin builds its request, so it must be set
        // first.
        Network.SessionToken = sessionToken;
        // The token opens the account, but Starter keeps the social type, so TakeOver can still
        // note the bind. If the server calls the token invalid, Retry turns both into Device.
        StartLogin(new Attempt(CredentialType.SessionToken, LoginContext.BIND, type));
    }

    private void SignOut(params CredentialType[] types) => GetEventComp().Send(SocialEvent.SocialLogout.Create(types));

    private void OnSocialFailed(CredentialType type, string error)
    {
        // The failed account doesn't stay signed in at its service. ShowFailure gets no action
        // here, so closing the message starts nothing new.
        SignOut(type);
        var text = $"{GameUtils.Localization("TID_CODE_BOUND_FAIL")}\n{GameUtils.Localization("TID_CODE_ERROR", error)}";
        ShowFailure(text);
    }

    private void ConfirmLogout() => KCommonMessageDialog.Create(
        null, "TID_CODE_LOGOUT_CONFIRM_DESC", canCloseByMask: true, canCloseByBackKey: false, OnLogoutAnswered, overlay: true,
        ColoredButton.Create(ButtonName.BTN_RED, "TID_CODE_LOGOUT_CONFIRM_BTN"),
        ColoredButton.Create(ButtonName.BTN_GREEN, "TID_CODE_LOGOUT_CANCEL_BTN"));

    private void OnLogoutAnswered(ButtonName button, KCommonMessageDialog box)
    {
        box.CloseDialog();
        if (button == ButtonName.BTN_RED)
            Logout();
    }

    /// <summary>Leaves the account once everything is saved. A save that fails is repeated, and calls back again.</summary>
    private void Logout() => GetEventComp().Send(UserDataEvents.SaveImmediately.Create(isSaved =>
    {
        // Nothing has been cleared yet, so the player simply stays in the account until a save
        // succeeds.
        if (!isSaved)
            return;

        IntroManager.Instance.CleanUp();
        Dialogs.ClearAllDialogs();
        Game.ShowLoading();
        // The types are fetched before the bindings are cleared, because SignOut needs them
        // afterwards.
        var bound = UserData.Current.GetAllBindSocial();
        UserData.Current.ClearAllBindSocial();
        SignOut([.. bound]);
        // The request starts while the session token is still set. Its answer is ignored, so the
        // logout goes on even if the server can't be reached.
        _ = Network.DoRequest<CommonReply>(Network.URL_LOGOUT, "");
        Network.SessionToken = "";
        KGlobalValues.LoginState = LoginState.NOT_LOGIN;
        ShowWelcome(LoginContext.LOGOUT_OR_RELOGIN, LoginAsGuest);
    }));

    private void LoginAsGuest()
    {
        ShowWaiting();
        StartLogin(new Attempt(CredentialType.Device, LoginContext.LOGOUT_OR_RELOGIN, CredentialType.Device));
    }

    /// <summary>The server has another record: take that one, and leave whatever was going on.</summary>
    private void Relogin()
    {
        // Unlike Logout, this leaves the session token alone, so Login uses it again if there is
        // one.
        KGlobalValues.InBattle = false;
        KAudio.Instance.LoadMainBank();
        Dialogs.ClearAllDialogs();
        Game.ShowLoading();
        Login(LoginContext.LOGOUT_OR_RELOGIN);
    }

    private void OnLoginBindOrLogoutOrReloginSuccess(Attempt attempt, LoginReplyV2 reply)
    {
        // new tables take a while, in which nobody may choose again
        Dialogs.PopDialog(Dialogs.FindDialog<WelcomeDialog>());
        // The events wait until the new record and LOGIN_SUCCESS are in place: the fetch reads the
        // bindings of that record, and KSocialLogic drops user info while nobody is logged in.
        TakeOver(attempt, reply, () =>
        {
            var events = GetEventComp();
            events.Send(GameEvents.LoginFinished.Create());
            events.Send(SocialEvent.SocialFetchUserInfo.Create());
            // After a logout or relogin the intro may restart, and then no menu is shown. After a
            // bind, Restart isn't even called.
            if (attempt.Context != LoginContext.LOGOUT_OR_RELOGIN || !IntroManager.Instance.Restart())
            {
                events.Send(GameEvents.ShowMenu.FromInfo(
                    new LoginToMenuInfo(), GameEvents.ShowMenu.OnFinished.HIDE_APP_LOADIING, clearDialog: false));
            }
        });
    }
}
