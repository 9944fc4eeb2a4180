/*
 * Checks the way from raw input to clicks: who is hit, what counts as a click, what locks hold
 * back, and how presses and keys appear tick by tick. Input is queued by Press, Move, Release or
 * Tap and takes effect only when Tick runs, so each test ticks before it looks. Listen hooks the
 * buttons of a layout up to the clicked list, which the click tests compare in order. A press and
 * its release are spread over two ticks, and the tick counts in the tests follow from that.
 */
using System.Numerics;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Engine.Tests.Ui;

public sealed class TouchTests : InterfaceFixture
{
    /// <summary>
    /// Names in the order of their clicks. The test framework makes a new instance for each case,
    /// so it starts empty.
    /// </summary>
    private readonly List<string> clicked = [];

    /// <summary>Who gets a tap in the middle of the screen.</summary>
    [Theory]
    [InlineData("<Button name=\"a\"/><Button name=\"b\"/>", "b")]
    [InlineData("<Button name=\"a\" order=\"3\"/><Button name=\"b\" order=\"2\"/>", "a")]
    [InlineData("<Button name=\"a\"/><Image/>", "")]
    [InlineData("<Button name=\"a\"/><Image touch=\"no\"/><Text text=\"words\"/>", "a")]
    [InlineData("<Button name=\"a\"/><Node ghost=\"yes\"><Image/></Node>", "a")]
    [InlineData("<Button name=\"a\"/><Button name=\"b\" active=\"no\"/>", "a")]
    [InlineData("<Button name=\"a\"/><Button name=\"b\" interactable=\"no\"/>", "")]
    [InlineData("<Button name=\"a\"><Image/></Button>", "a")]
    [InlineData("<Button name=\"a\"/><Node clip=\"yes\" size=\"50\" x=\"300\"><Button name=\"b\" size=\"900\"/></Node>", "a")]
    public void The_topmost_that_takes_touches_gets_the_tap(string elements, string expected)
    {
        // An empty expectation means that something on top swallowed the tap: a plain image does,
        // and so does a button that is not interactable. In the row with the clip, b reaches from
        // -150 to 750 around the middle, but its parent shows only 275 to 325, so the tap goes to
        // a.
        Listen(Show(elements));
        Host.Input.Press(Host.Display.Size / 2);
        Host.Input.Release();
        Tick(2);
        Assert.Equal(expected, string.Join(' ', clicked));
    }

    [Fact]
    public void A_click_needs_press_and_release_on_the_same_thing()
    {
        var root = Listen(Show("""<Button name="a" box="0 0 200 200"/><Button name="b" box="300 0 200 200"/>"""));
        var (a, b) = (root.Find("a")!.Rect!.GetCentre(), root.Find("b")!.Rect!.GetCentre());
        Host.Input.Press(a);
        Host.Input.Move(b);
        Host.Input.Release();
        Tick(2);
        Host.Input.Press(b);
        // Press and release are both on b here, but a cancelled release must not click.
        Host.Input.Release(cancelled: true);
        Tick(2);
        Assert.Empty(clicked);

        Host.Input.Press(b);
        // Leaving the button does no harm as long as the finger is back on it at the release.
        Host.Input.Move(a);
        Host.Input.Move(b);
        Host.Input.Release();
        Tick(2);
        Assert.Equal(["b"], clicked);
    }

    [Fact]
    public void Locks_hold_their_part_until_their_owner_ends()
    {
        var root = Listen(Show("""
            <Node name="menu"><Button name="a" box="0 0 200 200"/></Node>
            <Button name="b" box="300 0 200 200"/>
            """));
        var ownerOfAll = new Node("dialog").Add<SampleOwner>();
        // Without a node this lock holds everything. Nobody keeps or disposes it; it ends with its
        // owner, so destroying the dialog below has to lift it.
        _ = new InputLock(ownerOfAll);
        using (new InputLock(Owner, root.Find("menu")))
        {
            TapBoth();
            // Up to here neither button clicked. Now only the lock on the menu is left, so the
            // second round reaches b but not a.
            ownerOfAll.Node.Destroy();
            TapBoth();
            Assert.Equal(["b"], clicked);
        }

        TapBoth();
        Assert.Equal(["b", "a", "b"], clicked);

        void TapBoth()
        {
            Host.Input.Tap(root.Find("a")!);
            Host.Input.Tap(root.Find("b")!);
            // Two taps at two ticks each.
            Tick(4);
        }
    }

    [Fact]
    public void A_quick_tap_is_seen_in_two_ticks_and_the_touch_exists_in_that_of_its_release()
    {
        Host.Input.Press(Vector2.One);
        Host.Input.Release();
        // This press is queued behind the release of the first touch. That release has to wait for
        // the second tick, so that the first one can show Began, and the new touch waits with it.
        Host.Input.Press(Vector2.One, id: 1);
        Tick(1);
        Assert.Equal([PointerPhase.Began], Host.Input.Touches.Select(touch => touch.Phase));
        Tick(1);
        Assert.Equal([PointerPhase.Ended, PointerPhase.Began], Host.Input.Touches.Select(touch => touch.Phase));
        // The ended touch was still listed in the tick of its release and is gone in the next.
        Tick(1);
        Assert.Equal([1], Host.Input.Touches.Select(touch => touch.Id));
    }

    [Fact]
    public void Keys_have_edges_and_steer_the_stick()
    {
        Host.Input.Press(Key.D);
        Host.Input.Press(Key.Up);
        Host.Input.Press(Key.Back);
        Host.Input.Release(Key.Back);
        Tick(1);
        Assert.True(Host.Input.WentDown(Key.Back));
        // Right and up together must not be faster than one alone: the stick is about (0.71,
        // 0.71), not (1, 1).
        Assert.Equal(1, Host.Input.Stick.Length(), 4);
        Assert.True(Host.Input.Stick is { X: > 0.7f, Y: > 0.7f });

        Tick(1);
        Assert.False(Host.Input.WentDown(Key.Back));
        Assert.True(Host.Input.WentUp(Key.Back));
        // D is still held, so a further press is a repeat: it strikes again but is no new edge.
        Host.Input.Press(Key.D);
        Tick(1);
        Assert.True(Host.Input.Strikes(Key.D));
        Assert.False(Host.Input.WentDown(Key.D));
        Host.Input.ReleaseAll();
        Tick(1);
        Assert.Equal(Vector2.Zero, Host.Input.Stick);
    }

    [Fact]
    public void A_button_may_end_itself_in_its_click_and_a_failing_handler_stops_no_other()
    {
        var button = Show("""<Button name="a"/>""").Find("a")!.Get<Button>()!;
        button.Clicked.Add(() => throw new InvalidOperationException("broken"));
        // The second handler destroys the button while its click is still being handed out; the
        // third must run nevertheless.
        button.Clicked.Add(button.Node.Destroy);
        button.Clicked.Add(() => clicked.Add("last"));
        Host.Input.Tap(button.Node);
        Tick(3);
        Assert.Equal(["last"], clicked);
        Assert.Contains(Logged, message => message.Contains("broken"));
    }

    private Node Listen(Node root)
    {
        // Inactive buttons are hooked up too, so that a tap that wrongly reaches one shows in the
        // list.
        foreach (var button in root.FindAll<Button>(includeInactive: true))
            button.Clicked.Add(() => clicked.Add(button.Node.Name));
        return root;
    }

    private sealed class SampleOwner : Component;
}
