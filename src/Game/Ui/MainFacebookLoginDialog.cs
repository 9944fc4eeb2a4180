/*
 * Offers a guest to bind an account: btnBind closes the dialog and sends a BindSocial event with
 * the Facebook credential type, so the binding itself is left to whoever listens for that event.
 */
using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;
using static Varrowmede.Protocol.Api.Credential.Types;

namespace Varrowmede.Ui;

/// <summary>Invites a guest to bind his mail address, and tells what he gets for the first one.</summary>
public sealed class MainFacebookLoginDialog : KGameDialogBase<MainFacebookLoginView>
{
    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.btnBind, () =>
        {
            CloseDialog();
            GetEventComp().Send(GameEvents.BindSocial.Create(CredentialType.Facebook));
        });
    }

    protected override void Refresh()
    {
        // Refresh runs again when the player's record changes, so the line goes away as soon as
        // the status is anything but CanNotCollect.
        view.txtRewards.SetActive(UserData.Current.SocialBindRwdStatus == SocialRewardState.CanNotCollect);
        view.content.Value = GameUtils.ToLocalizedString(KTableUtil.GameConfig.AccountReward);
    }
}

[Layout("Main_Facebook_Login_Dialog")]
public sealed class MainFacebookLoginView : DialogViewBase
{
    /// <summary>The line with the gift.</summary>
    public required Engine.Node txtRewards;
    public required Text content;
    public required Button btnBind;
    public required Button btnClose;
}
