using System.Security.Cryptography;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Net;
using Varrowmede.Protocol.Api;
using Varrowmede.Util;
using static Varrowmede.Protocol.Api.Credential.Types;

namespace Varrowmede.Platform.Desktop;

/// <summary>
/// Asks who the player is: by mail address and password, or by a code that it makes for him. The answer is how he is called and
/// the proof that he is the one, or nothing when he goes.
/// </summary>
internal sealed class SignInWindow : SystemWindow<(string Name, string Token)?>
{
    private const int ShortestPassword = 8;

    /// <summary>The first letters of a code are a name, the others its secret.</summary>
    private const int CodeLength = 16, CodeName = 6;

    /// <summary>Without those that are taken for each other.</summary>
    private const string CodeLetters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";

    private readonly SignInView view;
    private readonly bool isCode;
    private bool isAsking, hasFailed;

    private SignInWindow(SignInView view, bool isCode, Action<(string Name, string Token)?> answered)
        : base(answered, ifClosed: null) => (this.view, this.isCode) = (view, isCode);

    private bool IsCodeShown => isCode && !view.iptName.Interactable;

    public static void Open(bool isCode, Action<(string Name, string Token)?> answered)
    {
        var view = Layouts.Build<SignInView>(isCode ? "layouts/sign_in_code" : "layouts/sign_in");
        var window = view.Node.Add(new SignInWindow(view, isCode, answered));
        GameUtils.AddListener(view.btnClose, window.Close);
        GameUtils.AddListener(view.btnNew, window.Begin);
        GameUtils.AddListener(view.btnSignIn, window.SignIn);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (Host.Input.WentDown(Key.Tab))
            (view.iptName.HasFocus ? view.iptSecret ?? view.iptName : view.iptName).Focus();
        if (!Host.Input.WentDown(Key.Enter))
            return;

        if (view.iptName is { HasFocus: false, Value: "", Interactable: true })
            this.Delay(0, view.iptName.Focus);
        else if (view.iptSecret is { HasFocus: false, Value: "" } secret)
            this.Delay(0, secret.Focus);
        else if (view.btnSignIn.CanInteract)
            SignIn();
    }

    /// <summary>
    /// Who has seen a code has written it down: it opens his valley, however he goes. The service learns of it only now, so that
    /// one of which nothing came opens no empty valley.
    /// </summary>
    protected override void Close()
    {
        if (IsCodeShown && !hasFailed)
            SignIn();
        else if (!isAsking)
            base.Close();
    }

    private static string Format(string code) => string.Join('-', code.Chunk(4).Select(letters => new string(letters)));

    private static string Read(string typed) => string.Concat(typed.ToUpperInvariant().Where(char.IsAsciiLetterOrDigit));

    /// <summary>The player is new to the service.</summary>
    private void Begin()
    {
        if (IsCodeShown)
            Clipboard.Copy(view.iptName.Value);
        else if (isCode)
            ShowCode(RandomNumberGenerator.GetString(CodeLetters, CodeLength));
        else if (!IsAddress(view.iptName.Value))
            Complain("TID_SIGN_IN_NO_ADDRESS");
        else if (view.iptSecret!.Value.Length < ShortestPassword)
            Complain("TID_SIGN_IN_SHORT_PASSWORD", ShortestPassword);
        else
            Ask(view.iptName.Value, isNew: true);
    }

    private void SignIn()
    {
        if (isCode && Read(view.iptName.Value).Length != CodeLength)
            Complain("TID_SIGN_IN_NO_CODE");
        else if (!isCode && (!IsAddress(view.iptName.Value) || view.iptSecret!.Value == ""))
            Complain("TID_SIGN_IN_NO_ADDRESS");
        else
            Ask(isCode ? Read(view.iptName.Value) : view.iptName.Value, isNew: IsCodeShown);
    }

    private static bool IsAddress(string typed) =>
        typed.Trim().Split('@') is [{ Length: > 0 }, { Length: > 0 } place] && !place.Contains(' ');

    private async void Ask(string name, bool isNew)
    {
        if (isAsking)
            return;

        isAsking = true;
        Complain("TID_UI_ACCOUNT_LOADING");
        view.buttons.GetOrAdd<Group>().Interactable = false;
        var (shown, secret) = isCode ? (name[..CodeName], name[CodeName..]) : (name.Trim(), view.iptSecret!.Value);
        var (reply, _) = await Network.DoRequest<SignInReply>(
            new SignInRequest
            {
                Type = isCode ? CredentialType.AppleSignIn : CredentialType.Facebook,
                Name = shown, Secret = secret, IsNew = isNew,
            },
            withToken: false);
        if (!IsAlive)
            return;

        isAsking = false;
        view.buttons.GetOrAdd<Group>().Interactable = true;
        if (reply is not { ErrCode: ErrorCode.Ok })
        {
            hasFailed = true;
            Complain(reply?.ErrCode switch
            {
                ErrorCode.SensitiveName => "TID_SIGN_IN_TAKEN",
                ErrorCode.LoginFailed => "TID_SIGN_IN_UNKNOWN",
                ErrorCode.TryAgain => "TID_SIGN_IN_SLOWLY",
                _ => "TID_CODE_NETWORK_ERROR",
            });
            TryAgain(isWrong: reply?.ErrCode == ErrorCode.LoginFailed);
            return;
        }

        Answer((shown, reply.Token));
    }

    /// <summary>The next thing he types is the next try.</summary>
    private void TryAgain(bool isWrong)
    {
        if (isWrong && view.iptSecret != null)
            view.iptSecret.Value = "";
        (view.iptSecret ?? view.iptName).Focus();
    }

    /// <summary>He has to keep it somewhere else, so it waits until he has.</summary>
    private void ShowCode(string code)
    {
        view.iptName.Value = Format(code);
        view.iptName.Interactable = hasFailed = false;
        Complain("TID_SIGN_IN_KEEP_CODE");
        view.btnNew.Label!.Value = GameUtils.Localization("TID_SIGN_IN_COPY");
        view.btnSignIn.Label!.Value = GameUtils.Localization("TID_SIGN_IN_HAVE_IT");
    }

    private void Complain(string tid, params object[] arguments) =>
        view.txtState.Value = GameUtils.Localization(tid, arguments);

    [Layout("sign_in", "sign_in_code")]
    private sealed class SignInView : View
    {
        public required TextField iptName;
        public TextField? iptSecret;

        /// <summary>What is missing, or what comes next.</summary>
        public required Text txtState;
        public required Node buttons;
        public required Button btnNew;
        public required Button btnSignIn;
        public required Button btnClose;
    }
}
