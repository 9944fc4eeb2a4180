using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Meta.Items;

/// <summary>Tells for a moment by how much the hero has become stronger.</summary>
[Layout("kit/power_tips")]
public sealed class PowerTips : View
{
    private static readonly Colour Stronger = new(0x8B, 0xE0, 0x5A);
    private static readonly Colour Weaker = new(0xFF, 0x6B, 0x4A);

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
        var gain = change.newPower - change.oldPower;
        if (gain == 0)
            return;

        var text = Node.Get<Text>()!;
        (text.Value, text.Colour) = ($"{gain:+0;-0}", gain > 0 ? Stronger : Weaker);
        Node.Get<ClipPlayer>()!.Play("rise");
    }
}
