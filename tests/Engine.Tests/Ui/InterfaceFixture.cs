using Varrowmede.Engine.Ui.Loading;

namespace Varrowmede.Engine.Tests.Ui;

/// <summary>Builds layouts from text on a canvas that fills the display.</summary>
public abstract class InterfaceFixture : HostFixture
{
    protected InterfaceFixture() => Host.Assets.Failed += error => Mistakes.Add(error.ToString());

    protected List<string> Mistakes { get; } = [];

    /// <summary>Builds some elements into a new layer and lets them settle.</summary>
    protected Node Show(string elements, int order = 0)
    {
        var file = new AssetFile("test", $"<Dialog order=\"{order}\">\n{elements}\n</Dialog>");
        var root = new LayoutBuilder(Host, LayoutFile.Read(file)).Build(Host.Root);
        Host.Display.Refresh();
        return root;
    }
}
