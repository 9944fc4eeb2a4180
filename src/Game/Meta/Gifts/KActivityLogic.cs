using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Gifts;

/// <summary>Offers the gift of the day to a player who comes home.</summary>
public sealed class KActivityLogic : KLogicBase
{
    protected override void registerEvents() =>
        GetEventComp().Listen<GameEvents.PopMainBeginnerLoginRewardDialog>(popup =>
        {
            if (UserData.Current.LoginReward.CanGetLoginReward())
                popup.SetPopStatus(new MainBeginnerLoginRewardDialog().Open() != null);
        });
}
