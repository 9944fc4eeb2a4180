using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui.Widgets;

/// <summary>
/// A window on a map that is larger: dragged by one finger, zoomed by two or by the wheel. The map always fills the
/// window, and a zoom that goes too far eases back. Places are those of the map, from its middle.
/// </summary>
public sealed class ScrollDrag : View, IDragHandler, IPressHandler, IWheelHandler
{
    /// <summary>What is left of the speed after a second of gliding.</summary>
    private const float Glide = 0.1f;
    private const float SlowestGlide = 8;
    private const float EaseBackSeconds = 0.12f;
    private const float WheelStep = 1.12f;

    private readonly List<Pointer> fingers = [];
    private Pinch? pinch;
    private Tween? motion;
    private Vector2 velocity;
    private (Vector2 Centre, float Scale)? remembered;

    private float? goalScale;
    private float fittedScale;

    public required Node map;

    /// <summary>Calls with the place on the canvas.</summary>
    public Action<Vector2>? onPointerDown { get; set; }

    /// <summary>The finger has left the map, as a tap or at the end of a drag.</summary>
    public Action<Vector2>? onPointerUp { get; set; }

    public Action? onDrag { get; set; }

    public Action<float>? onScaled { get; set; }

    /// <summary>The place of the map in the middle of the window.</summary>
    public Vector2 Centre { get; private set; }

    public float Scale { get; private set; } = 1;

    /// <summary>The scale, or where the present motion leads.</summary>
    public float GoalScale => goalScale ?? Scale;

    public bool IsZooming => pinch != null;

    /// <summary>False while a dialog covers the foot of the window: the map may end behind it.</summary>
    public bool AutoRestrainBorder { get; set; } = true;

    private Rect Window => Node.Rect!;

    /// <summary>What the map fills. Beside it, a wide window shows what lies round the map.</summary>
    private Vector2 Filled => Window.Size with { X = MathF.Min(Window.Size.X, Display.Width) };

    /// <summary>The scale at which it just does.</summary>
    private float LeastScale
    {
        get
        {
            var share = Filled / map.Rect!.Size;
            return MathF.Max(share.X, share.Y);
        }
    }

    /// <summary>Where a place of the map is on the canvas.</summary>
    public Vector2 ToCanvas(Vector2 place) => Vector2.Transform((place - Centre) * Scale, Window.ToCanvas);

    /// <summary>Jumps to a view of the map.</summary>
    public void LookAt(Vector2 centre, float scale)
    {
        (centre, scale) = Restrain(centre, scale);
        Show(centre, scale);
    }

    /// <summary>
    /// Moves a place of the map to one of the canvas, or to the middle of the window. No touch counts until it is there.
    /// </summary>
    /// <param name="scale">Null: as it is, or will be when it stands still.</param>
    public void FocusMapPosAndScale(
        float seconds, Vector2 place, float? scale = null, Vector2? screenPlace = null, Action? onFinish = null)
    {
        var config = KTableUtil.GameConfig;
        var goal = Math.Clamp(scale ?? GoalScale, config.MapMinSizeLimit, config.MapMaxSizeLimit);
        var aside = screenPlace is { } at ? Window.ToLocal(at) : Vector2.Zero;
        MoveTo(seconds, place - (aside / goal), goal, onFinish);
    }

    /// <summary>Keeps the present view for <see cref="RestorePosAndScale"/>, unless one waits already.</summary>
    public void SetLastPosition() => remembered ??= (Centre, Scale);

    /// <summary>Goes back to the view that was kept.</summary>
    public void RestorePosAndScale(float seconds, Action? onFinish = null)
    {
        AutoRestrainBorder = true;
        var (centre, scale) = remembered ?? (Centre, Scale);
        remembered = null;
        MoveTo(seconds, centre, scale, onFinish);
    }

    /// <summary>Ends gliding.</summary>
    public void SetStaticMode() => velocity = Vector2.Zero;

    void IPressHandler.OnPress(PointerEvent touch)
    {
        if (fingers.Count < 2)
            onPointerDown?.Invoke(touch.Position);
    }

    void IPressHandler.OnRelease(PointerEvent touch)
    {
        if (fingers.Count < 2 && !touch.Pointer.IsCancelled)
            onPointerUp?.Invoke(touch.Position);
    }

    void IDragHandler.OnTouch(PointerEvent touch)
    {
        SetStaticMode();
        fingers.Add(touch.Pointer);
    }

    void IDragHandler.OnDrag(PointerEvent touch)
    {
        if (fingers.Count > 1 || motion is { IsDone: false })
            return;

        LookAt(Centre - (touch.Delta / Scale), Scale);
        // the finger's speed over the last few ticks, so that a short stop before the release does not count
        velocity = Vector2.Lerp(velocity, touch.Delta / Clock.Step, 0.4f);
        onDrag?.Invoke();
    }

    void IWheelHandler.OnWheel(Vector2 turn)
    {
        if (Host.Display.IsOpen(Node))
            Zoom(Host.Input.Mouse.Position, Scale * MathF.Pow(WheelStep, turn.Y));
    }

    protected override void OnUpdate()
    {
        fingers.RemoveAll(finger => !finger.IsDown);
        if (fingers.Count > 1)
        {
            FollowPinch(fingers[0].Position, fingers[1].Position);
            return;
        }

        pinch = null;
        if (motion is { IsDone: false })
            return;

        if (fingers.Count == 0 && velocity != Vector2.Zero)
        {
            LookAt(Centre - (velocity * Clock.Step / Scale), Scale);
            velocity *= MathF.Pow(Glide, Clock.Step);
            if (velocity.Length() < SlowestGlide)
                velocity = Vector2.Zero;
        }

        FitWindow();
        if (AutoRestrainBorder)
            EaseIntoRange();
    }

    /// <summary>In a window of another size the map still fills it, and is still seen whole if it was.</summary>
    private void FitWindow()
    {
        var least = LeastScale;
        if (least != fittedScale)
            LookAt(Centre, Scale == fittedScale ? least : Scale);
        fittedScale = least;
    }

    private void Show(Vector2 centre, float scale)
    {
        var isScaled = scale != Scale;
        (Centre, Scale) = (centre, scale);
        map.Scale = new Vector3(Scale, Scale, 1);
        map.Rect!.AnchoredPosition = -Centre * Scale;
        if (isScaled)
            onScaled?.Invoke(Scale);
    }

    /// <summary>The nearest view that shows no edge. A map that is no larger than the window stays in its middle.</summary>
    private (Vector2 Centre, float Scale) Restrain(Vector2 centre, float scale)
    {
        scale = MathF.Max(scale, LeastScale);
        var way = Vector2.Max((map.Rect!.Size - (Filled / scale)) / 2, Vector2.Zero);
        var lowest = new Vector2(-way.X, AutoRestrainBorder ? -way.Y : -map.Rect.Size.Y);
        return (Vector2.Clamp(centre, lowest, way), scale);
    }

    private void EaseIntoRange()
    {
        var config = KTableUtil.GameConfig;
        var goal = Math.Clamp(Scale, config.MapMinSize, config.MapMaxSize);
        if (goal == Scale)
            return;

        var next = float.Lerp(Scale, goal, 1 - MathF.Exp(-Clock.Step / EaseBackSeconds));
        LookAt(Centre, MathF.Abs(next - goal) < 0.002f ? goal : next);
    }

    /// <summary>Two fingers: what lay between them at the beginning stays there.</summary>
    private void FollowPinch(Vector2 one, Vector2 other)
    {
        SetStaticMode();
        var distance = MathF.Max(Vector2.Distance(one, other), 1);
        pinch ??= new Pinch((one + other) / 2, distance, Scale);
        Zoom(pinch.Middle, distance / pinch.Distance * pinch.Scale);
    }

    private void Zoom(Vector2 about, float scale)
    {
        if (motion is { IsDone: false })
            return;

        var config = KTableUtil.GameConfig;
        var goal = MathF.Max(LeastScale, Math.Clamp(scale, config.MapMinSizeLimit, config.MapMaxSizeLimit));
        var aside = Window.ToLocal(about);
        LookAt(Centre + (aside / Scale) - (aside / goal), goal);
        onDrag?.Invoke();
    }

    private void MoveTo(float seconds, Vector2 centre, float scale, Action? onFinish)
    {
        SetStaticMode();
        var (from, fromScale) = (Centre, Scale);
        motion?.Kill(complete: true);
        (centre, scale) = Restrain(centre, scale);
        goalScale = scale;
        var touches = new InputLock(this);
        motion = Tween.Of(
            0f, 1f, seconds, share => Show(Vector2.Lerp(from, centre, share), float.Lerp(fromScale, scale, share)),
            EaseType.CubicInOut).Run(this);
        motion.Then(() =>
        {
            goalScale = null;
            touches.Dispose();
            onFinish?.Invoke();
        });
    }

    private sealed record Pinch(Vector2 Middle, float Distance, float Scale);
}
