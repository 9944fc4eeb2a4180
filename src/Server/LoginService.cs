/*
 * Answers logins, the binding of further credentials and the version check. Routes runs each
 * handler in one transaction and calls Bind only with a session that it has accepted. A login
 * turns its credential into an account id, either through an earlier session or through a name,
 * which opens a new account if it is unknown, and replies with a token and the stored record. Bind
 * adds such a name to the session's account.
 */
using Varrowmede.Protocol.Api;
using static Varrowmede.Protocol.Api.Credential.Types;

namespace Varrowmede.Server;

/// <summary>
/// Logs players in and ties their accounts at other services to theirs. The proof of such an account is a secret that only its
/// owner can get from <see cref="SignInService"/>, so knowing it is enough.
/// </summary>
/// <param name="welcome">The first letter of every new player.</param>
internal sealed class LoginService(Accounts accounts, Records records, Mailbox mailbox, ServerClock clock, MailContent? welcome)
{
    /// <summary>
    /// Counted from the creation of the account. After that Mailbox no longer lists the letter,
    /// though its row stays.
    /// </summary>
    private static readonly TimeSpan WelcomeIsKept = TimeSpan.FromDays(30);

    public void AddTo(Routes routes)
    {
        routes.Add<LoginRequestV2, LoginReplyV2>(Login);
        routes.Add<BindCredentialRequestV2, BindCredentialReplyV2>(Bind);
        routes.Add("/v2/login/logout", accounts.Logout);
        routes.Add<CheckVersionUpdateRequest, CheckVersionUpdateReply>((_, _) =>
            new CheckVersionUpdateReply { ErrCode = ErrorCode.Ok, UpdateType = UpdateType.NoNeedUpdate });
    }

    /// <summary>
    /// Empty when nothing was sent or when the type has no name, as with a session token. Login
    /// therefore handles session tokens before it looks at the name, and Bind refuses them.
    /// </summary>
    private static string NameOf(Credential credential) => credential.Type switch
    {
        CredentialType.Device => credential.DeviceId,
        CredentialType.Facebook => credential.FacebookToken,
        CredentialType.AppleSignIn => credential.AppleIdentityToken,
        _ => "",
    };

    private LoginReplyV2 Login(LoginRequestV2 request)
    {
        var credential = request.Credential ?? new Credential();
        var name = NameOf(credential);
        var before = credential.Type == CredentialType.SessionToken ? accounts.FindSession(credential.SessionToken) : null;
        string? accountId;
        if (credential.Type == CredentialType.SessionToken)
            accountId = before?.AccountId;
        else if (name.Length > 0)
            accountId = accounts.Find(credential.Type, name) ?? Create(credential.Type, name);
        else
            return new LoginReplyV2 { ErrCode = ErrorCode.LoginFailed };

        // Only a session token without a session ends here; a name has always led to an account by
        // now.
        if (accountId == null)
            return new LoginReplyV2 { ErrCode = ErrorCode.InvalidToken };

        return new LoginReplyV2
        {
            ErrCode = ErrorCode.Ok,
            Account = new Account { ProjectId = request.ProjectId, Id = accountId },
            SessionToken = accounts.Login(accountId, before),
            File = records.Find(accountId),
            ServerTime = (ulong)clock.Now,
            IsUniqueDeviceWithinProject =
                credential.Type != CredentialType.Device || accounts.CountOf(credential.DeviceId) == 1,
        };
    }

    /// <summary>
    /// Runs within the transaction of the login, so that the account and its letter are stored
    /// together.
    /// </summary>
    private string Create(CredentialType type, string name)
    {
        var id = accounts.Create(type, name);
        if (welcome != null)
            mailbox.Send(id, welcome, WelcomeIsKept);
        return id;
    }

    private BindCredentialReplyV2 Bind(Session session, BindCredentialRequestV2 request)
    {
        var credential = request.Credential ?? new Credential();
        var name = NameOf(credential);
        if (name.Length == 0 || credential.Type == CredentialType.Device)
            return new BindCredentialReplyV2 { ErrCode = ErrorCode.ParamsError };

        // A name that is already this player's own is no conflict. One of another account stays
        // there, and the reply brings that account's record and a new token for it.
        var owner = accounts.Find(credential.Type, name);
        if (owner != null && owner != session.AccountId)
        {
            return new BindCredentialReplyV2
            {
                ErrCode = credential.Type == CredentialType.Facebook
                    ? ErrorCode.FacebookAlreadyBind
                    : ErrorCode.AppleSignInAlreadyBind,
                File = records.Find(owner),
                OriginalSessionToken = accounts.NewToken(owner),
            };
        }

        accounts.Open(credential.Type, name, session.AccountId);
        if (request.DivorceDevice)
            accounts.CloseDevices(session.AccountId);
        return new BindCredentialReplyV2 { ErrCode = ErrorCode.Ok };
    }
}
