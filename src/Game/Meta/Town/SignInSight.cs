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

    /// <summary>What the portrait takes at the left side. Long signs move out of its way; a small one would leave its place.</summary>
    private const float Portrait = 165;

    /// <summary>Further down it would no longer belong to its place.</summary>
    public float Reach { get; set; } = 110;

    protected override void OnLateUpdate()
    {
        var (rect, place) = (Node.Rect!, Node.Parent!.Rect!.ToCanvas);
        var top = Vector2.Transform(rect.Local.Max, place);
        var covered = top.Y - (Host.Display.Size.Y - (top.X > ButtonsStart ? Buttons : Counters));
        rect.AnchoredPosition = new Vector2(0, -Math.Clamp(covered / place.M22, 0, Reach));
        if (rect.Size.X > Portrait)
            MakeWay(rect, (Portrait - Vector2.Transform(rect.Local.Min, place).X) / place.M11);
    }

    /// <summary>Moves out from behind the portrait, or fades where that would be too far.</summary>
    private void MakeWay(Rect rect, float hidden)
    {
        rect.AnchoredPosition += new Vector2(Math.Clamp(hidden, 0, Reach), 0);
        Node.GetOrAdd<Group>().Alpha = 1 - Math.Clamp((hidden / Reach) - 1, 0, 1);
    }
}
