using System.Numerics;
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle.Events;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Storage;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Battle.Screen.Controls;

/// <summary>
/// The stick that comes to wherever the thumb is put. Arrow keys and WASD push it too. When it is let go, it tells how the
/// last stroke went, so that a flick or a double tap can mean something.
/// </summary>
public sealed class VirtualJoystick : TouchHandler
{
    /// <summary>How far the knob goes; the stick may be pulled farther.</summary>
    public const float MAX_RADIUS = PlayerMove.FullDeflection;

    /// <summary>How far the thumb must slide before the stick takes hold.</summary>
    private const float MIN_RADIUS = 20;

    /// <summary>Height of a canvas on which it has its drawn size.</summary>
    private const float UsualHeight = 1920;
    private const float LargestScale = 1.3f;

    /// <summary>Where it rests at the left of a window that has room beside the picture.</summary>
    private const float HomeAtSide = 500;

    private const float SampleTime = 0.03f;
    private const int Samples = 4;

    private const string PlaysWithKeys = "k.battle.keys";

    /// <summary>A flick by key.</summary>
    private const float PushTime = 2 * Clock.Step;

    public required Rect joystickRoot;
    public required Rect joystickHandle;
    public required Node joystickPointer;

    private readonly Queue<Vector2> pointList = new();
    private Vector3 pushed;
    private Vector2 home;
    private float side;
    private Vector2 centre;
    private Vector2 thumb;
    private Vector2 keys;
    private Vector2 lastKeys = Vector2.UnitY;
    private float touchTimer;
    private float lastRecordTimer;
    private float firstClickTime;
    private bool isFirstDrag = true;
    private bool passThreshold;
    private bool usesKeys;

    /// <summary>Direction in x and y, and how far it is pushed in z; zero at rest.</summary>
    public Vector3 InputVector => keys == Vector2.Zero ? pushed : new Vector3(keys, MAX_RADIUS);

    /// <summary>
    /// A flick and a double tap at once, for whoever plays with keys. At rest it goes where the keys have pushed last, and
    /// pushes first as a thumb would, so that a hero who stands and shoots hears it too.
    /// </summary>
    public void Flick()
    {
        var isAtRest = InputVector == Vector3.Zero;
        if (isAtRest)
            pushed = new Vector3(lastKeys, MAX_RADIUS);
        var way = InputVector;
        this.Delay(PushTime, () =>
        {
            if (isAtRest)
                pushed = Vector3.Zero;
            var (limits, now) = (KTableUtil.GameConfigRl, (float)Host.Time.Now);
            TellStroke(limits.SwipeTime, limits.SwipeDistance, way, now, now);
        });
    }

    /// <summary>Lets the stick rest. A thumb that stays down has to slide again.</summary>
    public void Cancel()
    {
        passThreshold = false;
        pushed = Vector3.Zero;
        keys = Vector2.Zero;
        (touchTimer, lastRecordTimer) = (0, 0);
        side = Host.Display.Side;
        joystickRoot.AnchoredPosition = side > HomeAtSide
            ? home with { X = HomeAtSide - side - (Display.Width / 2) }
            : home;
        centre = joystickRoot.LocalPosition;
        ShowKnob(Vector2.Zero);
    }

    protected override void OnCreate()
    {
        // on a tall screen it grows with the hand that holds it
        var scale = MathF.Min(Host.Display.Size.Y / UsualHeight, LargestScale);
        joystickRoot.Node.Scale = new Vector3(scale, scale, 1);
        home = joystickRoot.AnchoredPosition *= scale;
        usesKeys = Host.Service<Preferences>().GetInt(PlaysWithKeys) == 1;
        joystickRoot.Node.SetActive(!usesKeys);
        Cancel();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        ReadKeys();
        if (!IsTouching)
        {
            if (side != Host.Display.Side)
                Cancel();
            return;
        }

        touchTimer += Clock.Step;
        if (touchTimer - lastRecordTimer <= SampleTime)
            return;

        lastRecordTimer = touchTimer;
        Record();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Cancel();
    }

    protected override void OnTouchBegan(Vector2 position)
    {
        ShowStick(true);
        if (isFirstDrag)
            Tracking.Tutorial(Tracking.TutorialType.room20010101Guide1);
        isFirstDrag = false;
        passThreshold = false;
        thumb = centre = Node.Rect!.ToLocal(position);
        (touchTimer, lastRecordTimer) = (0, 0);
        pointList.Clear();
    }

    protected override void OnTouchMoved(Vector2 position)
    {
        thumb = Node.Rect!.ToLocal(position);
        var way = thumb - centre;
        if (passThreshold)
        {
            pushed = way == Vector2.Zero ? Vector3.Zero : new Vector3(Vector2.Normalize(way), way.Length());
            ShowKnob(way);
        }
        else if (way.Length() > MIN_RADIUS)
        {
            passThreshold = true;
            joystickRoot.LocalPosition = centre = thumb;
        }
    }

    protected override void OnTouchEnded(Vector2 position)
    {
        thumb = Node.Rect!.ToLocal(position);
        Record();
        var distance = Vector2.Distance(pointList.Last(), pointList.Peek()) / MAX_RADIUS;
        var (time, way, now) = (touchTimer, pushed, (float)Host.Time.Now);
        Cancel();
        TellStroke(time, distance, way, firstClickTime, now);
        firstClickTime = now;
    }

    private void TellStroke(float time, float distance, Vector3 way, float firstClick, float secondClick)
    {
        var events = KGameEventComponent.Create(Node);
        events.Send(BattleEvents.OnJoystickCancel.Create(time, distance, way));
        events.Send(BattleEvents.OnDoubleClick.Create(firstClick, secondClick));
    }

    private void ReadKeys()
    {
        if (keys == Host.Input.Stick)
            return;

        keys = Host.Input.Stick;
        if (keys != Vector2.Zero)
            lastKeys = keys;
        ShowStick(false);
        if (!IsTouching)
            ShowKnob(keys * MAX_RADIUS);
    }

    /// <summary>Whoever plays with keys needs no stick on his screen, nor in his next battle.</summary>
    private void ShowStick(bool isTouched)
    {
        if (usesKeys == !isTouched || (!isTouched && IsTouching))
            return;

        usesKeys = !isTouched;
        Host.Service<Preferences>().Set(PlaysWithKeys, usesKeys ? 1 : 0);
        joystickRoot.Node.SetActive(isTouched);
    }

    private void Record()
    {
        if (pointList.Count == Samples)
            pointList.Dequeue();
        pointList.Enqueue(thumb);
    }

    private void ShowKnob(Vector2 way)
    {
        var length = way.Length();
        joystickHandle.AnchoredPosition = length > MAX_RADIUS ? way * (MAX_RADIUS / length) : way;
        joystickPointer.SetActive(length > 0);
        if (length > 0)
            joystickPointer.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(-way.X, way.Y));
    }
}
