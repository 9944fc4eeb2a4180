using Varrowmede.Engine.Ui;
using Varrowmede.Net;
using Varrowmede.Runtime;
using Varrowmede.Util;
using static Varrowmede.Protocol.Api.Credential.Types;

namespace Varrowmede.Ui;

/// <summary>Asks how the player wants to be known. It stays until the login closes it.</summary>
public sealed class WelcomeDialog(Action<CredentialType> chosen) : KGameDialogBase<WelcomeView>
{
    public override ResBar ResBarMask => ResBar.ResNone;

    public static void Show(Action<CredentialType> chosen) => new WelcomeDialog(chosen).Open(overlay: true);

    public override void OnBackKey() { }

    protected override void OnCreate()
    {
        base.OnCreate();
        var hasOthers = KGameRuntime.Instance.GetLogic<KSocialLogic>() is { IsOffered: true };
        view.btnFb.Node.SetActive(hasOthers);
        view.btnApple.Node.SetActive(hasOthers);
        GameUtils.AddListener(view.btnDevice, () => chosen(CredentialType.Device));
        GameUtils.AddListener(view.btnFb, () => chosen(CredentialType.Facebook));
        GameUtils.AddListener(view.btnApple, () => chosen(CredentialType.AppleSignIn));
    }
}

[Layout("Welcome_Dialog")]
public sealed class WelcomeView : DialogViewBase
{
    public required Button btnDevice;

    /// <summary>Accounts of other services, where there are any.</summary>
    public required Button btnFb, btnApple;
}
