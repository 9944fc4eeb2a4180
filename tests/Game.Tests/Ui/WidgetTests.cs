using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Ui;
using Varrowmede.Ui.Widgets;

namespace Varrowmede.Game.Tests.Ui;

public sealed class WidgetTests : HostTest
{
    [Theory]
    [InlineData(0.3, true, "down up click")]
    [InlineData(0.7, true, "down long up end:True click")]
    [InlineData(0.7, false, "down long up end:False")]
    public void Long_press_is_told_apart_from_a_tap(double seconds, bool staysInside, string told)
    {
        List<string> heard = [];
        var node = new Node("button", AddCanvas());
        node.Add<Rect>();
        node.Add<Image>();
        var listener = EventTriggerListener.AddEventTrigger(node);
        listener.onPointerDown = _ => heard.Add("down");
        listener.onPointerUp = _ => heard.Add("up");
        listener.onPointerClick = _ => heard.Add("click");
        listener.AddLongPressListener(_ => heard.Add("long"), 0.5f, (_, isInside) => heard.Add($"end:{isInside}"));

        Host.Input.Press(node.Rect!.GetCentre());
        Tick(seconds);
        if (!staysInside)
            Host.Input.Move(Vector2.Zero);
        Host.Input.Release();
        Tick(1);
        Assert.Equal(told, string.Join(' ', heard));
    }

    [Fact]
    public void Number_runs_on_from_where_it_is()
    {
        var node = new Node("label");
        node.Add<Text>();
        var label = node.Add<AnimatedChangeLabel>();
        label.AnimTo(1000, 0.5f);
        Tick(0.2);
        var reached = label.current;
        Assert.InRange(reached, 100, 900);
        Assert.Equal(reached, label.AnimTo(50, 0.5f));
        Tick(0.6);
        Assert.Equal("50", node.Get<Text>()!.Value);
    }

    [Theory]
    [InlineData("@[65]nd @[128512]", "And \U0001F600")]
    [InlineData("@[99999999999]@[55296]@[1114112]gone", "gone")]
    [InlineData("@[6x] @[] @65", "@[6x] @[] @65")]
    public void Code_points_become_characters(string raw, string text) => Assert.Equal(text, UnicodeMatcher.Format(raw));

    private Node AddCanvas()
    {
        var canvas = new Node("canvas");
        canvas.Add<Rect>().Fill();
        canvas.Add<Canvas>();
        return canvas;
    }

    private void Tick(double seconds)
    {
        for (var end = Host.Time.Now + seconds; Host.Time.Now < end;)
            Host.Tick();
    }
}
