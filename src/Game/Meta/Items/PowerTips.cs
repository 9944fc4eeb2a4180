using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Meta.Items;

/// <summary>Tells for a moment by how much the hero has become stronger.</summary>
[Layout("kit/power_tips")]
public sealed class PowerTips : View
{
    /// <summary>Does something to the hero's equipment, and lets everybody know how his power has changed.</summary>
    public static T Tell<T>(Component teller, Func<T> work, bool isWorn = false)
    {
        var player = UserData.Current;
        var before = player.GetPlayerPower();
        var result = work();
        if (player.GetPlayerPower() != before)
            KGameEventComponent.Create(teller.Node).Send(GameEvents.ShowPowerTips.Create(before, player.GetPlayerPower(), isWorn));
        return result;
    }

    protected override void OnCreate() => KGameEventComponent.Create(Node).Listen<GameEvents.ShowPowerTips>(Show);

    private void Show(GameEvents.ShowPowerTips change)
    {
        if (change.newPower <= change.oldPower)
            return;

        Node.Get<Text>()!.Value = $"+{change.newPower - change.oldPower}";
        Node.Get<ClipPlayer>()!.Play("rise");
    }
}
