using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui;

/// <summary>
/// Things side by side in a scroll view, of which one stands in the middle and is chosen. It changes by a drag, the wheel, or
/// a tap on a neighbour.
/// </summary>
public abstract class Carousel : View, IDragHandler, IWheelHandler
{
    /// <summary>The part of the way to the next one after which a drag ends there.</summary>
    private const float EnoughForNext = 0.15f;
    private const float SnapSeconds = 0.3f;

    private Tween? snap;
    private float shownOffset = float.NaN;

    /// <summary>The row that moves.</summary>
    public required Node content;

    protected abstract int Count { get; }

    /// <summary>From the middle of one to that of the next.</summary>
    protected abstract float Step { get; }

    /// <summary>The place of the one in the middle, from 0.</summary>
    protected int Selected { get; private set; }

    protected ScrollView Scroll => Node.Get<ScrollView>()!;

    /// <summary>How far they have moved to the left.</summary>
    protected float Offset
    {
        get => -content.Rect!.AnchoredPosition.X;
        private set => content.Rect!.AnchoredPosition = content.Rect.AnchoredPosition with { X = -value };
    }

    private int Last => Math.Max(Count - 1, 0);

    /// <summary>Lets another one glide to the middle.</summary>
    public void MoveTo(int index)
    {
        index = Math.Clamp(index, 0, Last);
        if (index == Selected || !Scroll.CanInteract)
            return;

        Leave();
        SnapTo(index);
    }

    void IDragHandler.OnDragStart(PointerEvent touch)
    {
        if (Scroll.CanInteract)
            Leave();
    }

    void IDragHandler.OnDrag(PointerEvent touch) { }

    void IDragHandler.OnDragEnd(PointerEvent touch)
    {
        if (!Scroll.CanInteract)
            return;

        var way = Offset / Step - Selected;
        var places = MathF.Abs(way) < EnoughForNext ? 0 : Math.Max(1, (int)MathF.Round(MathF.Abs(way)));
        SnapTo(Selected + MathF.Sign(way) * places);
    }

    void IWheelHandler.OnWheel(Vector2 turn) => MoveTo(Selected - MathF.Sign(turn.X + turn.Y));

    /// <summary>Puts one into the middle at once.</summary>
    protected void StandAt(int index)
    {
        snap?.Kill();
        Selected = Math.Clamp(index, 0, Last);
        Offset = Selected * Step;
        Host.Display.Refresh();
        Follow();
    }

    /// <summary>They begin to move.</summary>
    protected virtual void OnLeave() { }

    /// <summary>One has come to rest in the middle.</summary>
    protected abstract void OnSnappingFinished();

    /// <summary>Shows one by its way from the middle: 0 there, -1 and 1 at the places beside it and beyond.</summary>
    protected abstract void Place(int index, float way);

    /// <summary>All have their places.</summary>
    protected virtual void OnMoved() { }

    protected override void OnLateUpdate()
    {
        if (Offset != shownOffset)
            Follow();
    }

    private void Leave()
    {
        snap?.Kill();
        OnLeave();
    }

    private void SnapTo(int index)
    {
        Selected = Math.Clamp(index, 0, Last);
        snap = Tween.Of(Offset, Selected * Step, SnapSeconds, value => Offset = value, EaseType.CubicOut)
            .Then(OnSnappingFinished).Run(this);
    }

    private void Follow()
    {
        shownOffset = Offset;
        for (var i = 0; i < Count; i++)
            Place(i, Math.Clamp(i - Offset / Step, -1, 1));
        OnMoved();
    }
}
