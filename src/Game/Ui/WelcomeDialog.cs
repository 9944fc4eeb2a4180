/*
 * Offers the ways to sign in and hands the credential type of the tapped button to the callback
 * given to Show. The dialog neither signs in nor closes itself.
 */
using Varrowmede.Engine.Ui;
using Varrowmede.Net;
using Varrowmede.Util;
using static Varrowmede.Protocol.Api.Credential.Types;

namespace Varrowmede.Ui;

/// <summary>Asks how the player wants to be known. It stays until the login closes it.</summary>
public sealed class WelcomeDialog(Action<CredentialType> chosen) : KGameDialogBase<WelcomeView>
{
    public override ResBar ResBarMask => ResBar.ResNone;

    public static void Show(Action<CredentialType> chosen) => new WelcomeDialog(chosen).Open(overlay: true);

    /// <summary>
    /// Left empty so that the back key can't dismiss the question unanswered.
    /// </summary>
    public override void OnBackKey() { }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Only these two depend on what is offered; the device button is left as it is.
        view.btnFb.Node.SetActive(KSocialLogic.IsOffered(CredentialType.Facebook));
        view.btnApple.Node.SetActive(KSocialLogic.IsOffered(CredentialType.AppleSignIn));
        // Nothing is locked after a tap, so chosen may be called again while the dialog stays
        // open.
        GameUtils.AddListener(view.btnDevice, () => chosen(CredentialType.Device));
        GameUtils.AddListener(view.btnFb, () => chosen(CredentialType.Facebook));
        GameUtils.AddListener(view.btnApple, () => chosen(CredentialType.AppleSignIn));
    }
}

[Layout("Welcome_Dialog")]
public sealed class WelcomeView : DialogViewBase
{
    public required Button btnDevice;

    /// <summary>With a mail address.</summary>
    public required Button btnFb;

    /// <summary>With a code.</summary>
    public required Button btnApple;
}
