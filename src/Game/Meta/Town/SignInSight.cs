using System.Numerics;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Meta.Town;

/// <summary>A sign of the map, below the node of its place. It hangs a little lower where counters would cover it.</summary>
public sealed class SignInSight : View
{
    /// <summary>What the counters take of the picture, from above.</summary>
    private const float Counters = 120;

    /// <summary>Further down it would no longer belong to its place, so it fades instead.</summary>
    public float Reach { get; set; } = 110;

    protected override void OnLateUpdate()
    {
        var (rect, place) = (Node.Rect!, Node.Parent!.Rect!.ToCanvas);
        var top = Vector2.Transform(rect.Local.Max, place).Y;
        var covered = (top - (Host.Display.Size.Y - Counters)) / place.M22;
        rect.AnchoredPosition = new Vector2(0, -Math.Clamp(covered, 0, Reach));
        Node.GetOrAdd<Group>().Alpha = Math.Clamp(2 - (covered / Reach), 0, 1);
    }
}
