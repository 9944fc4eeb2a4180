using System.Numerics;
using Varrowmede.Engine.Timing;

namespace Varrowmede.Engine.Ui;

/// <summary>Shows a part of something larger, moved by finger, mouse wheel or code.</summary>
public sealed class ScrollView : Control, IDragHandler, IWheelHandler
{
    /// <summary>What is left of the speed after a second of gliding.</summary>
    private const float Glide = 0.135f;
    private const float WheelStep = 160;
    private const float SpringSeconds = 0.1f;

    private bool isHeld;
    private Vector2 wheelGoal;
    private Tween? motion;
    private Vector2 toldPosition;

    /// <summary>Called with the <see cref="NormalisedPosition"/> whenever the content has moved.</summary>
    public List<Action<Vector2>> Scrolled { get; } = [];

    /// <summary>What is moved: a child of the scroll view, whose own rectangle is the window.</summary>
    public Rect Content { get; set; } = null!;

    /// <summary>Lies over the lower end as long as more is below it.</summary>
    public Image? More { get; set; }

    public bool IsHorizontal { get; set; }

    public bool IsVertical { get; set; } = true;

    /// <summary>Glides on after the finger has left.</summary>
    public bool HasInertia { get; set; } = true;

    /// <summary>Gives way beyond its ends and springs back.</summary>
    public bool IsElastic { get; set; } = true;

    /// <summary>Canvas units a second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>0 is the left and the lower end, 1 the right and the upper one.</summary>
    public Vector2 NormalisedPosition
    {
        get
        {
            var (view, content) = (Rect.Local, ContentBox);
            var hidden = content.Size - view.Size;
            return new Vector2(
                hidden.X > 0 ? (view.Min.X - content.Min.X) / hidden.X : 0,
                hidden.Y > 0 ? (view.Min.Y - content.Min.Y) / hidden.Y : 1);
        }

        set
        {
            Halt();
            var (view, content) = (Rect.Local, ContentBox);
            Shift(view.Min - content.Min - value * (content.Size - view.Size));
            Shift(Overshoot());
        }
    }

    private Drawing.Box ContentBox
    {
        get
        {
            var (box, place) = (Content.Local, Content.LocalPosition);
            return new Drawing.Box(box.Min + place, box.Max + place);
        }
    }

    /// <summary>Moves a node of the content to the middle of the view, or as near as the ends allow.</summary>
    public void ScrollTo(Node child, float seconds = 0)
    {
        Halt();
        var way = Rect.Local.Centre - Rect.ToLocal(child.Rect!.GetCentre());
        var start = Content.AnchoredPosition;
        Shift(way);
        Shift(Overshoot());
        if (seconds > 0)
            MoveTo(start, Content.AnchoredPosition, seconds, EaseType.CubicInOut);
    }

    void IDragHandler.OnTouch(PointerEvent touch) => Halt();

    void IDragHandler.OnDragStart(PointerEvent touch)
    {
        Halt();
        isHeld = CanInteract;
    }

    void IDragHandler.OnDrag(PointerEvent touch)
    {
        if (!isHeld)
            return;

        var before = Overshoot();
        Shift(touch.Delta);
        var after = Overshoot();
        var size = Rect.Size;
        Shift(IsElastic ? new Vector2(Resist(before.X, after.X, size.X), Resist(before.Y, after.Y, size.Y)) : after);
        // the finger's speed over the last few ticks, so that a short stop before the release does not count
        Velocity = Vector2.Lerp(Velocity, touch.Delta / Clock.Step, 0.4f);
    }

    void IDragHandler.OnDragEnd(PointerEvent touch)
    {
        isHeld = false;
        if (!HasInertia || touch.Pointer.IsCancelled)
            Velocity = Vector2.Zero;
    }

    void IWheelHandler.OnWheel(Vector2 turn)
    {
        if (!CanInteract || isHeld)
            return;

        var start = Content.AnchoredPosition;
        var goal = motion is { IsDone: false } ? wheelGoal : start;
        Halt();
        var step = IsVertical ? new Vector2(turn.X, -turn.Y) : new Vector2(turn.X + turn.Y, 0);
        Content.AnchoredPosition = goal;
        Shift(step * WheelStep);
        Shift(Overshoot());
        wheelGoal = Content.AnchoredPosition;
        MoveTo(start, wheelGoal, 0.18f, EaseType.CubicOut);
    }

    protected override void OnUpdate()
    {
        if (!isHeld && Velocity != Vector2.Zero)
        {
            Shift(Velocity * Clock.Step);
            Velocity *= MathF.Pow(Glide, Clock.Step);
            if (Velocity.LengthSquared() < 1)
                Velocity = Vector2.Zero;
        }

        if (!isHeld && motion is not { IsDone: false })
            SpringBack();
        if (More != null)
            More.Colour = Colour.White.Fade(Math.Clamp((Rect.Local.Min.Y - ContentBox.Min.Y) / More.Rect.Size.Y, 0, 1));
        var position = NormalisedPosition;
        if (position == toldPosition)
            return;

        toldPosition = position;
        Tell(Scrolled, position);
    }

    /// <summary>
    /// Takes back a part of what a drag has gone beyond an end: half at first, all of it half a view away.
    /// </summary>
    private static float Resist(float before, float after, float size)
    {
        var grown = MathF.Abs(after) - MathF.Abs(before);
        return grown <= 0 ? 0 : MathF.Sign(after) * grown * MathF.Min(1, 0.5f + MathF.Abs(before) / size);
    }

    private void SpringBack()
    {
        var past = Overshoot();
        if (past == Vector2.Zero)
            return;

        Velocity = new Vector2(past.X == 0 ? Velocity.X : 0, past.Y == 0 ? Velocity.Y : 0);
        var isNear = !IsElastic || past.LengthSquared() < 1;
        Shift(isNear ? past : past * (1 - MathF.Exp(-Clock.Step / SpringSeconds)));
    }

    private void Halt()
    {
        motion?.Kill();
        Velocity = Vector2.Zero;
    }

    private void MoveTo(Vector2 start, Vector2 goal, float seconds, EaseType ease) =>
        motion = Tween.Of(start, goal, seconds, place => Content.AnchoredPosition = place, ease).Run(this);

    private void Shift(Vector2 way) =>
        Content.AnchoredPosition += new Vector2(IsHorizontal ? way.X : 0, IsVertical ? way.Y : 0);

    /// <summary>
    /// The way back to where the content fills the view, or starts at its upper left when it is smaller.
    /// </summary>
    private Vector2 Overshoot()
    {
        var (view, content) = (Rect.Local, ContentBox);
        var (low, high) = (view.Min - content.Min, view.Max - content.Max);
        return new Vector2(
            IsHorizontal ? WayBack(low.X, high.X, high.X > low.X ? low.X : 0) : 0,
            IsVertical ? WayBack(low.Y, high.Y, high.Y > low.Y ? high.Y : 0) : 0);
    }

    /// <param name="low">Way from the content's lower end to the view's.</param>
    /// <param name="high">Way from the content's upper end to the view's.</param>
    /// <param name="small">The way for a content that is smaller than the view.</param>
    private static float WayBack(float low, float high, float small) =>
        high > low ? small : low < 0 ? low : MathF.Max(high, 0);
}
