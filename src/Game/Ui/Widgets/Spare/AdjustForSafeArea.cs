using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Platform;

namespace Varrowmede.Ui.Widgets.Spare;

/// <summary>Moves its node up where the screen has a notch.</summary>
public sealed class AdjustForSafeArea : Component
{
    private const float Height = 60;

    protected override void OnStart()
    {
        if (KPlatformUtils.IsIPhoneX())
            Node.Rect!.AnchoredPosition += new Vector2(0, Height);
    }
}
