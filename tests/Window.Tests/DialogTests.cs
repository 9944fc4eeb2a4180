namespace Varrowmede.Window.Tests;

public sealed class DialogTests
{
    /// <summary>The pictures stay there to be looked at.</summary>
    [Fact]
    public void Every_dialog_opens()
    {
        var folder = Path.Combine(Path.GetTempPath(), "varrowmede-dialogs");
        var (exitCode, output) = VirtualScreen.Run("Varrowmede", "dialogs", folder);
        Assert.True(exitCode == 0, output);
    }
}
