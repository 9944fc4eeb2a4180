using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Gifts;

/// <summary>Leads to the gifts of the first days as long as there are any, with a dot while one waits.</summary>
public sealed class LoginRewardButton : PartBase
{
    public required Button button;
    public required Node redDot;

    protected override float RefreshInterval => 1;

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(button, () => new MainBeginnerLoginRewardDialog().Open());
    }

    protected override void Refresh()
    {
        var gifts = UserData.Current.LoginReward;
        var isOpen = gifts.IsLoginRewardActivityOpenedYet() && gifts.IsLoginRewardActivityOpen();
        button.Node.SetActive(isOpen);
        redDot.SetActive(isOpen && gifts.CanGetLoginReward());
    }
}
