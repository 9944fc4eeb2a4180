using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Util;

namespace Varrowmede.Ui;

/// <summary>Hands over the gems for the first bound account.</summary>
public sealed class MainAccountRewardDialog : KGameDialogBase<MainAccountRewardView>
{
    /// <summary>False when there is nothing to hand over.</summary>
    public static bool TryShow()
    {
        if (!UserData.Current.CollectBindAccountReward())
            return false;

        KMainWaitingDialog.HideWaiting();
        return new MainAccountRewardDialog().Open(overlay: true) != null;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        view.txtRewardCount.Value = GameUtils.ToLocalizedString(KTableUtil.GameConfig.AccountReward);
        GameUtils.AddListener(view.btnTakeReward, OnClose);
    }

    protected override void OnClose()
    {
        UserData.Current.PlayPendingAnim(new Vector3(view.imgIcon.Node.Rect!.GetCentre(), 0));
        base.OnClose();
    }
}

[Layout("Main_Account_Reward_Dialog")]
public sealed class MainAccountRewardView : DialogViewBase
{
    /// <summary>The gems fly from here to their counter.</summary>
    public required Image imgIcon;
    public required Text txtRewardCount;
    public required Button btnTakeReward;
    public required Button btnClose;
}
