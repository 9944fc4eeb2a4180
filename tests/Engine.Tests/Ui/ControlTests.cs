/*
 * Works scroll views, sliders, toggles and text fields through Host.Input, as a player would. An
 * input is given first and takes effect in the following Tick, so each test alternates the two and
 * then reads the state of the control or the values that its events have told. Positions are
 * reckoned from the centre of the control's rectangle, with y growing upwards.
 */
using System.Numerics;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Engine.Tests.Ui;

public sealed class ControlTests : InterfaceFixture
{
    /// <summary>
    /// Two buttons of 400 make a content of 800 in a window of 300, so the list can travel 500.
    /// </summary>
    private const string List = """
        <Scroll name="list" box="0 0 400 300">
          <Column name="content" anchor="top wide" pivot="top" size="0">
            <Button name="first" anchor="wide" size="0 400"/><Button name="last" anchor="wide" size="0 400"/>
          </Column>
        </Scroll>
        """;

    /// <param name="bar">A bar over the first button, which only shows something.</param>
    [Theory]
    [InlineData("")]
    [InlineData("""<Slider anchor="fill" interactable="no"/>""")]
    public void Dragging_scrolls_and_takes_the_press_from_what_lies_below(string bar)
    {
        // The pattern ends in the "<" of the next tag, so it fits the first button only; the last
        // one is followed by a line break.
        var root = Show(List.Replace("""size="0 400"/><""", $"""size="0 400">{bar}</Button><"""));
        var scroll = root.Find<ScrollView>()!;
        var clicks = 0;
        root.Find("first")!.Get<Button>()!.Clicked.Add(() => clicks++);
        var start = scroll.Rect.GetCentre();
        Host.Input.Press(start);
        Tick(1);
        // The finger moves in steps of 20 a tick, so that it still has speed when it lets go and
        // the list can glide on.
        for (var way = 20; way <= 100; way += 20)
        {
            Host.Input.Move(start + new Vector2(0, way));
            Tick(1);
        }

        Assert.Equal(100, scroll.Content.AnchoredPosition.Y);
        Host.Input.Release();
        Tick(100);
        Assert.True(scroll.Content.AnchoredPosition.Y > 200, "it glides on");
        Assert.Equal(0, clicks);
    }

    [Fact]
    public void Beyond_its_ends_it_gives_way_and_springs_back()
    {
        var scroll = Show(List).Find<ScrollView>()!;
        var start = scroll.Rect.GetCentre();
        Host.Input.Press(start);
        Tick(1);
        Host.Input.Move(start - new Vector2(0, 200));
        Tick(1);
        // The finger goes 200 past the upper end, but the content follows only part of the way.
        Assert.InRange(scroll.Content.AnchoredPosition.Y, -199, -50);

        Host.Input.Release();
        Tick(60);
        Assert.Equal(0, scroll.Content.AnchoredPosition.Y, 3);
        Assert.Equal(1, scroll.NormalisedPosition.Y, 3);
    }

    [Fact]
    public void Wheel_code_and_jumps_stay_within_the_ends()
    {
        var root = Show(List);
        var scroll = root.Find<ScrollView>()!;
        var told = new List<float>();
        scroll.Scrolled.Add(position => told.Add(position.Y));
        Host.Input.Move(scroll.Rect.GetCentre());
        Host.Input.TurnWheel(new Vector2(0, -1));
        Tick(20);
        Assert.Equal(160, scroll.Content.AnchoredPosition.Y, 3);
        Assert.Equal(scroll.NormalisedPosition.Y, told[^1]);

        scroll.ScrollTo(root.Find("last")!);
        // The last button reaches from 400 to 800. Its centre at 600 is brought to the middle of
        // the window: 600 - 150 = 450.
        Assert.Equal(450, scroll.Content.AnchoredPosition.Y, 3);
        scroll.NormalisedPosition = new Vector2(0, -3);
        // A share below 0 is held at the lower end, 800 - 300 = 500.
        Assert.Equal(500, scroll.Content.AnchoredPosition.Y, 3);
    }

    [Fact]
    public void A_slider_follows_the_finger_in_its_steps()
    {
        var slider = Show("""
            <Slider box="0 0 400 40" to="4" whole="yes" bar="ui/bar-fill-amber" knob="ui/slider-knob"/>
            """).Find<Slider>()!;
        var values = new List<float>();
        slider.Changed.Add(values.Add);
        var left = slider.Rect.GetCentre() - new Vector2(200, 0);
        Host.Input.Press(left + new Vector2(95, 0));
        Tick(1);
        Host.Input.Move(left + new Vector2(900, 0));
        Tick(1);
        // 95 of 400 units on a range of 4 are 0.95, which becomes 1. Far beyond the right end the
        // value stays at 4.
        Assert.Equal([1, 4], values);
        Assert.Equal(1, slider.Fill!.Fill);
    }

    [Fact]
    public void One_choice_switches_the_others_off()
    {
        var toggles = Show("""
            <Row><Toggle choice="yes" value="yes" size="90"/><Toggle choice="yes" size="90"/></Row>
            """).FindAll<Toggle>();
        // The second tap falls on the toggle that is already on; in a choice it must stay on, or
        // none would be chosen.
        for (var taps = 0; taps < 2; taps++)
        {
            Host.Input.Tap(toggles[1].Node);
            Tick(2);
            Assert.Equal([false, true], toggles.Select(toggle => toggle.IsOn));
        }
    }

    [Fact]
    public void A_field_takes_what_is_typed_while_it_has_the_focus()
    {
        var root = Show("""
            <Field name="it" box="0 0 400 100" max="6" text="Name"/><Button name="other" box="500 0 90 90"/>
            """);
        var field = root.Find<TextField>()!;
        var ended = new List<string>();
        field.Ended.Add(ended.Add);
        // Nothing has the focus yet, so this text must not turn up in the field.
        Host.Input.Type("lost");
        Tick(1);
        Host.Input.Tap(field.Node);
        Tick(2);
        // Only the first six characters fit, "Ma<b>r". The tag is kept as plain text.
        Host.Input.Type("Ma<b>rlo\n");
        Tick(1);
        Host.Input.Press(Key.Left);
        Tick(1);
        // With the caret one step to the left, this takes away the ">" and leaves "Ma<br".
        Host.Input.Press(Key.Backspace);
        Tick(1);
        // The balloon needs two chars while one place is left, and no half of it gets in.
        Host.Input.Type("🎈");
        Tick(1);
        Assert.Equal("Ma<br", field.Value);
        Assert.Equal("Ma<br", field.Label!.Value);
        Assert.False(field.Hint!.Node.ActiveSelf);

        Host.Input.Tap(root.Find("other")!);
        Tick(2);
        Assert.Equal(["Ma<br"], ended);
        Assert.False(field.HasFocus);

        // Escape ends the typing, and only the next one may close what lies around it
        field.Focus();
        // In the first round the field uses the key up to end its focus, so WentDown answers no to
        // the rest; in the second it is heard.
        foreach (var isHeard in new[] { false, true })
        {
            Host.Input.Press(Key.Back);
            Host.Input.Release(Key.Back);
            Tick(1);
            Assert.Equal((false, isHeard), (field.HasFocus, Host.Input.WentDown(Key.Back)));
            Tick(1);
        }
    }
}
