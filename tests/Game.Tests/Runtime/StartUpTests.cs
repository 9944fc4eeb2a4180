using Varrowmede.Runtime;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Runtime;

public sealed class StartUpTests
{
    [Fact]
    public void The_game_starts_to_its_home_menu()
    {
        using var game = GameFixture.Start();
        Assert.Equal([Dialog.Main_Dialog], StandInDialogs.Instance.Open);
        Assert.Empty(game.Errors);
    }
}
