using System.Numerics;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Meta.Town;

/// <summary>A sign of the map, below the node of its place. It hangs a little lower where counters and buttons would cover it.</summary>
public sealed class SignInSight : View
{
    /// <summary>What the counters take of the picture, from above, and the buttons below them at the right side.</summary>
    private const float Counters = 120;
    private const float Buttons = 310;
    private const float ButtonsStart = 780;

    /// <summary>The portrait at the left side.</summary>
    private const float Portrait = 180;
    private const float PortraitEnd = 160;

    /// <summary>Further down it would no longer belong to its place.</summary>
    public float Reach { get; set; } = 110;

    protected override void OnLateUpdate()
    {
        var (rect, place) = (Node.Rect!, Node.Parent!.Rect!.ToCanvas);
        var top = Vector2.Transform(rect.Local.Max, place);
        var left = Vector2.Transform(rect.Local.Min, place).X;
        var taken = top.X > ButtonsStart ? Buttons : left < PortraitEnd ? Portrait : Counters;
        var covered = top.Y - (Host.Display.Size.Y - taken);
        rect.AnchoredPosition = new Vector2(0, -Math.Clamp(covered / place.M22, 0, Reach));
    }
}
