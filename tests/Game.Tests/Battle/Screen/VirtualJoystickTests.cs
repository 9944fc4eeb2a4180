/*
 * Checks the on-screen joystick by feeding pointer and key input to the host. The constructor
 * builds a small tree of nodes, binds a stick to it and ticks once; each test then presses, slides
 * and releases, with a tick after the input so that the stick can take it in.
 */
using System.Numerics;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Screen.Controls;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Game.Tests.Battle.Screen;

public sealed class VirtualJoystickTests : HostTest
{
    private static readonly Vector2 Start = new(500, 700);
    private readonly VirtualJoystick stick;

    public VirtualJoystickTests()
    {
        stick = Show();
        Host.Tick();
    }

    /// <summary>
    /// What was played with last outlives the stick: the first one is destroyed with its whole
    /// screen, yet the next starts hidden because of the W key. A touch brings it back within a
    /// tick.
    /// </summary>
    [Fact]
    public void Whoever_plays_with_keys_sees_no_stick_in_his_next_battle_until_he_touches_the_screen()
    {
        Host.Input.Press(Key.W);
        Host.Tick();
        stick.Node.Parent!.Destroy();
        Host.Input.Release(Key.W);
        var next = Show();
        Host.Tick();
        Assert.False(next.joystickRoot.Node.IsActive);
        Host.Input.Press(Start);
        Host.Tick();
        Assert.True(next.joystickRoot.Node.IsActive);
    }

    /// <summary>
    /// A slide of 15 is still rest and gives zero. At 30 the stick takes hold there, so a further
    /// pull to (30, 300) counts from that point: X is 30 - 30 = 0, and the screen's 300 goes into
    /// Z. The handle stops at MAX_RADIUS while the vector keeps the full length. Cancel clears it
    /// though the finger is still down.
    /// </summary>
    [Fact]
    public void It_takes_hold_where_the_thumb_left_its_rest_and_may_be_pulled_far()
    {
        Host.Input.Press(Start);
        Slide(Start + new Vector2(15, 0));
        Assert.Equal(Vector3.Zero, stick.InputVector);
        Slide(Start + new Vector2(30, 0));
        Slide(Start + new Vector2(30, 300));
        Assert.Equal(new Vector3(0, 1, 300), stick.InputVector);
        Assert.Equal(VirtualJoystick.MAX_RADIUS, stick.joystickHandle.AnchoredPosition.Y, 0.01f);
        stick.Cancel();
        Assert.Equal(Vector3.Zero, stick.InputVector);
    }

    /// <summary>
    /// Ten slides of 30 pixels to the right, then release. Exactly one event must come, with a
    /// distance between 0.5 and 3 and not the 300 pixels, and a direction along X.
    /// </summary>
    [Fact]
    public void Letting_go_tells_of_the_last_stroke()
    {
        var strokes = new List<(float Distance, Vector3 Way)>();
        Host.Service<KEventManager>().Listen<BattleEvents.OnJoystickCancel>(
            stroke => strokes.Add((stroke.distance, stroke.dir)), stick.Node);
        Host.Input.Press(Start);
        for (var i = 1; i <= 10; i++)
            Slide(Start + new Vector2(30 * i, 0));
        Host.Input.Release();
        Host.Tick();
        var (distance, way) = Assert.Single(strokes);
        Assert.InRange(distance, 0.5f, 3);
        Assert.Equal(1, way.X);
        Assert.False(stick.IsTouching);
    }

    /// <summary>
    /// Bind comes last because the stick's parts are taken from a tree that must already hold them
    /// under these names.
    /// </summary>
    private static VirtualJoystick Show()
    {
        var screen = new Node("screen");
        screen.Add<Canvas>();
        var area = new Node("area", screen) { Tag = "NotStopJoystick" };
        area.Add<Rect>().Fill();
        area.Add<Image>();
        // The inner call runs first and creates the root, and the handle is then hung below it.
        // The pointer goes beside the handle, so the root is looked up again.
        Part("joystickHandle", Part("joystickRoot", area));
        Part("joystickPointer", area.Find("joystickRoot")!);
        return Layouts.Bind<VirtualJoystick>(area);
    }

    private static Node Part(string name, Node parent)
    {
        var part = new Node(name, parent);
        part.Add<Rect>();
        return part;
    }

    private void Slide(Vector2 to)
    {
        Host.Input.Move(to);
        Host.Tick();
    }
}
