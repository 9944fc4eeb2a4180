using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Tools;

/// <summary>The parts of a screen on which developers choose a server. It does nothing yet.</summary>
public sealed class DebugServerSelect : View
{
    public Toggle? toggleTemplate;
    public Button? btnTemplate;
    public Node? dropdownTemplate;
    public Rect? root;
    public Button? onPlay;
}
