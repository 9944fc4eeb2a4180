using Varrowmede.Engine.Ui;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Ui;

public sealed class HomeTests
{
    [Fact]
    public void Settings_open_by_a_tap()
    {
        using var game = GameFixture.Start();
        game.Tick(1);
        var menu = MenuDialog.GetCurrent()!;
        game.Host.Input.Tap(menu.Node.FindAll<Button>().First(b => b.Node.Name == "btnSetting").Node);
        game.Tick(1);
        Assert.Equal([Dialog.Main_Dialog, Dialog.Setting_Dialog], OnScreen.Dialogs);
        Assert.Empty(game.Errors);
    }
}
