using Varrowmede.Game.Tests.Ui;
using Varrowmede.Platform;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Platform;

public sealed class RatingTests
{
    [Fact]
    public void A_letter_to_the_makers_tells_of_the_machine_and_opens_no_account()
    {
        using var game = GameFixture.Start();
        var opened = "";
        game.Host.SetService(game.Host.Service<BuildSettings>() with { SupportEmail = "help@example.org" });
        game.Host.Service<Links>().Opener = address => opened = Uri.UnescapeDataString(address.AbsoluteUri);
        KGameRuntime.Instance.GetEventComp().Send<GameEvents.GameSetting>();
        game.Tick(0.5);
        OnScreen.Press("OnContact");
        Assert.StartsWith("mailto:help@example.org?", opened, StringComparison.Ordinal);
        Assert.Contains($"#{KPlatformUtils.GetAndroidId()}#Android#", opened);
        Assert.DoesNotContain(KPlatformUtils.GetUUID(), opened);
    }
}
