using System.Numerics;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Engine.Ui.Drawing;

namespace Varrowmede.Ui.Widgets;

/// <summary>
/// Brings parts of a scroll view into sight: to one of its edges or to its middle. It lies on the scroll view's node. Axis
/// 0 is across, 1 is down. A speed of 0 moves at once; whatever the player does himself ends a movement.
/// </summary>
public sealed class ExScrollView : View, IDragHandler, IWheelHandler
{
    private Tween? scrollTo;

    /// <summary>The content as it lies in the view.</summary>
    public Box ContentBounds => GetBoundsWithViewRect(Scroll.Content);

    private ScrollView Scroll => Node.Get<ScrollView>()!;

    private Box Window => Scroll.Rect.Local;

    /// <summary>The scroll view itself decides whether it can be dragged.</summary>
    bool IDragHandler.TakesDrags => false;

    void IDragHandler.OnDrag(PointerEvent touch) => StopScrollTo();

    void IWheelHandler.OnWheel(Vector2 turn) => StopScrollTo();

    public void StopScrollTo()
    {
        scrollTo?.Kill();
        scrollTo = null;
    }

    /// <summary>The upright box around a part of the content, seen from the view's pivot.</summary>
    public Box GetBoundsWithViewRect(Rect target)
    {
        Matrix3x2.Invert(Scroll.Rect.ToCanvas, out var toView);
        return target.Local.Transform(target.ToCanvas * toView);
    }

    /// <summary>Brings a part to the edge of the view that it is nearer to in the content.</summary>
    /// <param name="speed">Lengths of the part in a second.</param>
    public void ScrollIntoViewPort(Rect target, int axis, float speed, Action? callback = null)
    {
        var bounds = GetBoundsWithViewRect(target);
        MoveContent(
            IsKeepLeftInParentContent(target, axis) ? Window.Min - bounds.Min : Window.Max - bounds.Max,
            axis, bounds.Size[axis] * speed, callback);
    }

    /// <summary>Brings a part to the left or the lower edge.</summary>
    public void ScrollIntoViewPortFirst(Rect target, int axis, float speed, Action? callback = null)
    {
        var bounds = GetBoundsWithViewRect(target);
        MoveContent(Window.Min - bounds.Min, axis, bounds.Size[axis] * speed, callback);
    }

    /// <summary>Brings a part to the middle, or as near as the ends allow.</summary>
    /// <param name="speed">Shares of the whole way from end to end in a second.</param>
    public void ScrollToCenter(Rect target, int axis, float speed, Action? callback = null)
    {
        var goal = Scroll.NormalisedPosition;
        goal[axis] = CenterOnItem(target)[axis];
        GlideTo(goal, speed, callback);
    }

    public void ScrollToCenter(Rect target, float speed, Action? callback = null) =>
        GlideTo(CenterOnItem(target), speed, callback);

    /// <summary>The <see cref="ScrollView.NormalisedPosition"/> at which a part lies in the middle.</summary>
    public Vector2 CenterOnItem(Rect target)
    {
        var way = GetBoundsWithViewRect(target).Centre - Window.Centre;
        var hidden = ContentBounds.Size - Window.Size;
        var share = new Vector2(hidden.X > 0 ? way.X / hidden.X : 0, hidden.Y > 0 ? way.Y / hidden.Y : 0);
        return Vector2.Clamp(Scroll.NormalisedPosition + share, Vector2.Zero, Vector2.One);
    }

    /// <summary>Whether an edge of the view cuts a part off.</summary>
    public bool IsMaskClippedPart(Rect? target, int axis) => IsSeen(target, axis, out var bounds)
        && (bounds.Min[axis] < Window.Min[axis] || bounds.Max[axis] > Window.Max[axis]);

    /// <summary>Whether nothing of a part is in the view.</summary>
    public bool IsMaskClippedAll(Rect? target, int axis) => IsSeen(target, axis, out var bounds)
        && (bounds.Max[axis] <= Window.Min[axis] || bounds.Min[axis] >= Window.Max[axis]);

    /// <summary>Whether a part lies in the left or the lower half of the content.</summary>
    public bool IsKeepLeftInParentContent(Rect target, int axis) =>
        GetBoundsWithViewRect(target).Centre[axis] < ContentBounds.Centre[axis];

    public void PrintScrollNormalPosition() => Host.Log.Info("ui", $"{Node} stands at {Scroll.NormalisedPosition}");

    private bool IsSeen(Rect? target, int axis, out Box bounds)
    {
        var isSeen = target is { Node.IsActive: true } && axis is 0 or 1;
        bounds = isSeen ? GetBoundsWithViewRect(target!) : default;
        return isSeen;
    }

    private void MoveContent(Vector2 way, int axis, float speed, Action? callback)
    {
        var from = Scroll.Content.AnchoredPosition;
        var goal = from;
        goal[axis] += way[axis];
        Run(from, goal, speed, place => Scroll.Content.AnchoredPosition = place, callback);
    }

    private void GlideTo(Vector2 goal, float speed, Action? callback) =>
        Run(Scroll.NormalisedPosition, goal, speed, place => Scroll.NormalisedPosition = place, callback);

    private void Run(Vector2 from, Vector2 goal, float speed, Action<Vector2> set, Action? callback)
    {
        StopScrollTo();
        var seconds = speed > 0 && IsActive ? Vector2.Distance(from, goal) / speed : 0;
        scrollTo = Tween.Of(from, goal, seconds, set, EaseType.Linear).Run(this).Then(() => callback?.Invoke());
    }
}
