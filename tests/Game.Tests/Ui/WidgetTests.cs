/*
 * Tries out small widgets one by one: touch listeners, clips, icons, labels, picture sequences,
 * pages and text codes. Most tests build a node, often under a canvas that fills the screen, put
 * the widget on it, feed it input or events and tick the host. Input and animation move on with
 * the ticks, so the order of press, tick, move and release matters. Several tests share the item
 * layout, which brings a button, a clip player and a clip of about a quarter of a second.
 */
using System.Numerics;
using Varrowmede.Battle.Events;
using Varrowmede.Engine;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Shop;
using Varrowmede.Ui;
using Varrowmede.Ui.Widgets;
using Varrowmede.Ui.Widgets.Spare;

namespace Varrowmede.Game.Tests.Ui;

public sealed class WidgetTests : HostTest
{
    private const string Item = "layouts/kit/item";
    private const string ItemClip = "item_content_appear";

    /// <summary>
    /// The limit is 0.5 seconds. A press of 0.3 is a plain tap. One of 0.7 is a long press, which
    /// is told on release whether the finger was still inside; only then does a click follow.
    /// </summary>
    [Theory]
    [InlineData(0.3, true, "down up click")]
    [InlineData(0.7, true, "down long up end:True click")]
    [InlineData(0.7, false, "down long up end:False")]
    public void Long_press_is_told_apart_from_a_tap(double seconds, bool staysInside, string told)
    {
        List<string> heard = [];
        var listener = AddListener(AddCanvas());
        listener.onPointerDown = _ => heard.Add("down");
        listener.onPointerUp = _ => heard.Add("up");
        listener.onPointerClick = _ => heard.Add("click");
        listener.AddLongPressListener(_ => heard.Add("long"), 0.5f, (_, isInside) => heard.Add($"end:{isInside}"));

        Host.Input.Press(listener.Node.Rect!.GetCentre());
        Tick(seconds);
        if (!staysInside)
            Host.Input.Move(Vector2.Zero);
        Host.Input.Release();
        // Leaves time for a long press that was not cancelled to show itself after the release.
        Tick(1);
        Assert.Equal(told, string.Join(' ', heard));
    }

    [Fact]
    public void Drags_go_to_the_innermost_that_listens_to_them()
    {
        List<string> heard = [];
        var outer = AddListener(AddCanvas());
        var inner = AddListener(outer.Node);
        outer.onDrag = _ => heard.Add("outer");
        // The inner node listens to no drag yet, so the outer one gets it.
        Drag();
        inner.onBeginDrag = _ => heard.Add("begin");
        inner.onEndDrag = _ => heard.Add("end");
        // One drag handler on the inner node is enough to take the whole drag: the outer one hears
        // nothing, although the inner has no onDrag.
        Drag();
        Assert.Equal(["outer", "begin", "end"], heard);

        void Drag()
        {
            Host.Input.Press(inner.Node.Rect!.GetCentre());
            // A tick after each step lets press, move and release arrive one after the other.
            Host.Tick();
            Host.Input.Move(Vector2.Zero);
            Host.Tick();
            Host.Input.Release();
            Host.Tick();
        }
    }

    [Fact]
    public void What_was_touched_last_is_selected()
    {
        var (selections, updates) = (0, 0);
        var listener = AddListener(AddCanvas());
        listener.onSelect = _ => selections++;
        listener.onUpdateSelected = _ => updates++;
        for (var i = 0; i < 2; i++)
        {
            Host.Input.Tap(listener.Node);
            Host.Tick();
            Host.Tick();
        }

        Host.Input.Press(Vector2.Zero);
        Host.Tick();
        // The second tap finds the listener selected already, so there is one selection. The four
        // ticks of the two taps bring one update each; the press elsewhere ends the selection
        // before the fifth.
        Assert.Equal((1, 4), (selections, updates));
    }

    /// <summary>
    /// A button that is off plays its clip only with forceShow.
    /// </summary>
    [Theory]
    [InlineData(true, false, true)]
    [InlineData(false, false, false)]
    [InlineData(false, true, true)]
    public void Button_that_is_off_stands_still_unless_told_otherwise(bool isOn, bool forceShow, bool plays)
    {
        var button = Layouts.Build(Item, AddCanvas()).Get<Button>()!;
        button.Interactable = isOn;
        var animation = button.Node.Add<ButtonAnimation>();
        (animation.enterClipName, animation.forceShow) = (ItemClip, forceShow);
        Host.Input.Press(button.Rect.GetCentre());
        Host.Tick();
        Assert.Equal(plays, button.Node.Get<ClipPlayer>()!.IsPlaying);
    }

    [Fact]
    public void Clip_stands_still_while_the_battle_does()
    {
        var item = Layouts.Build(Item, AddCanvas());
        var clips = item.Get<ClipPlayer>()!;
        var pauser = item.Add<AnimationPauser>();
        var ends = 0;
        Pause(true);
        // Started during a pause, so the clip has to wait for the first tick after it.
        clips.Play(ItemClip, () => ends++);
        Pause(false);
        Tick(0.1);
        Pause(true);
        var reached = clips.Time;
        Tick(1);
        // A paused clip keeps its time, and the pauser gives an empty name for it.
        Assert.Equal((reached, ""), (clips.Time, pauser.GetCurAnimationName()));
        Pause(false);
        Assert.Equal(ItemClip, pauser.GetCurAnimationName());
        // With the 0.1 seconds from before the pause the clip has now run 0.3, more than its 0.26,
        // and so it ends once.
        Tick(0.2);
        Assert.Equal(1, ends);

        void Pause(bool pause) => pauser.GetEventComp().Send(BattleEvents.OnBattlePauseStateChanged.Create(pause));
    }

    [Fact]
    public void Log_tells_how_long_a_clip_took()
    {
        var item = Layouts.Build(Item, AddCanvas());
        item.Name = "chest";
        // Has to be there before Play, since the start of the clip is logged as well. Both lines
        // carry the name of the node, the second also the time in seconds.
        item.Add<AnimatorStateListener>();
        item.Get<ClipPlayer>()!.Play(ItemClip);
        Tick(1);
        Assert.Equal(
            ["<AnimatorStateListener>播放进入动画：chest", "<AnimatorStateListener>退出入场动画chest Timer :0.26"],
            Log);
    }

    [Fact]
    public void Picture_is_found_by_its_trimmed_name()
    {
        var selector = new Node("icon").Add<SpriteSelector>();
        var image = selector.Node.Add<Image>();
        var gem = Host.Assets.Load<Sprite>("ui/icon-gem")!;
        // The names in the list are trimmed but the searched one is not, so "gold" finds the first
        // entry and " gold " finds nothing. Of two entries with the same trimmed name the first
        // wins.
        selector.sprites.AddRange([new(" gold ", gem, selector.Node), new("gold", Sprite.Missing)]);
        Assert.Null(selector.SelectSprite(" gold "));
        Assert.Null(image.Sprite);
        // The result is the node of the entry. The image takes over the sprite and also its size.
        Assert.Equal(selector.Node, selector.SelectSprite("gold"));
        Assert.Equal((gem, gem.Size), (image.Sprite, image.Rect.Size));
    }

    [Fact]
    public void Icon_is_tinted_with_all_its_pictures()
    {
        var node = Layouts.Build(Item, AddCanvas());
        var images = node.FindAll<Image>(includeInactive: true);
        // Without an icon set the call colours nothing.
        node.Add<RootTextAndImage>().SetIconColor(Colour.Ink);
        Assert.DoesNotContain(images, image => image.Colour == Colour.Ink);

        // Naming one image as the icon is enough for all images of the item to take the colour,
        // inactive ones included.
        node.Get<RootTextAndImage>()!.icon = images[1];
        node.Get<RootTextAndImage>()!.SetIconColor(Colour.Ink);
        Assert.All(images, image => Assert.Equal(Colour.Ink, image.Colour));
    }

    [Fact]
    public void Chosen_values_can_be_replaced_for_a_while()
    {
        var chosen = new MultiEnumSelector { values = [(int)DayOfWeek.Monday, (int)DayOfWeek.Friday] };
        Assert.Equal([DayOfWeek.Monday, DayOfWeek.Friday], chosen.GetEnums<DayOfWeek>());
        // The same array comes back while nothing has changed, so callers must not write to it.
        Assert.Same(chosen.GetEnums<DayOfWeek>(), chosen.GetEnums<DayOfWeek>());

        chosen.Override([DayOfWeek.Sunday]);
        Assert.Equal([DayOfWeek.Sunday], chosen.GetHashChecker<DayOfWeek>());
        // Count follows the replacement, while Contains does not find the replaced value. Restore
        // brings back the two values from the start.
        Assert.Equal((1, false), (chosen.Count, chosen.Contains((int)DayOfWeek.Sunday)));
        chosen.Restore();
        Assert.Equal(2, chosen.GetEnums<DayOfWeek>().Length);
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
        // The wide range leaves open how the number speeds up or slows down; it has to be under
        // way.
        Assert.InRange(reached, 100, 900);
        // AnimTo returns the number from which it starts, here the one reached and not the 1000
        // that was aimed at.
        Assert.Equal(reached, label.AnimTo(50, 0.5f));
        Tick(0.6);
        Assert.Equal("50", label.GetText());

        label.AnimTo(2000, 0.5f);
        // Puts the final number there at once, with a comma for the thousands.
        label.EndAnim(finish: true);
        Assert.Equal("2,000", label.GetText());
    }

    /// <summary>
    /// Each digit is the index of the picture shown after one more period. To and fro, the last
    /// picture is not repeated at the turn: 0 1 2 3 2 1 0. In a circle 0 follows the last one, and
    /// a single picture just stays.
    /// </summary>
    [Theory]
    [InlineData(2, true, "0101010")]
    [InlineData(4, true, "0123210")]
    [InlineData(3, false, "0120120")]
    [InlineData(1, false, "0000000")]
    public void Pictures_follow_each_other_in_a_circle_or_to_and_fro(int count, bool isPingPong, string shown)
    {
        var node = new Node("film");
        var image = node.Add<Image>();
        var film = node.Add<SequenceFrameAnimation>();
        film.isPingPong = isPingPong;
        film.sprites.AddRange(Enumerable.Range(1, count).Select(number => $"ui/gems-{number}"));
        var seen = "";
        for (var i = 0; i < shown.Length; i++)
        {
            // A picture stays for spritePerFrame steps of the clock, so each round ticks one
            // picture's time. The first round still shows picture 0.
            Tick(film.spritePerFrame * Clock.Step);
            seen += film.sprites.IndexOf(image.Address);
        }

        Assert.Equal(shown, seen);
    }

    [Fact]
    public void Pages_change_by_themselves_and_by_a_swipe()
    {
        var canvas = AddCanvas();
        var pages = Layouts.Build<MainShopView>("layouts/pages/MainShopPage", canvas).packages;
        pages.Node.SetActive(true);
        List<Node> cards = [.. Enumerable.Range(0, 3).Select(_ => Layouts.Build("layouts/shop/package_card", pages.content.Node))];
        pages.Init(cards);
        // The page turns by itself after 5 seconds: not yet at 4.9, but at 5.1.
        Tick(4.9);
        Assert.Equal(0, pages.CurrentIndex);
        Tick(0.2);
        Assert.Equal(1, pages.CurrentIndex);
        // A swipe of 15 units is too short and leaves page 1. One of 80 to the left leads to page
        // 2, the next wraps round to 0, and one to the right wraps back to 2.
        foreach (var (way, page) in new[] { (-15, 1), (-80, 2), (-80, 0), (80, 2) })
        {
            var start = pages.Node.Rect!.GetCentre();
            Host.Input.Press(start);
            Host.Tick();
            Host.Input.Move(start + new Vector2(way, 0));
            Host.Tick();
            Host.Input.Release();
            // Lets the cards come to rest before their places are compared.
            Tick(1);
            Assert.Equal(page, pages.CurrentIndex);
            Assert.Equal(pages.Node.Rect!.GetCentre().X, cards[page].Rect!.GetCentre().X, 1);
        }
    }

    /// <summary>
    /// 65 becomes "A" and 128512 an emoji. A number that is too large, a lone surrogate such as
    /// 55296 or one past the last code point 1114111 vanishes. Text without digits alone between
    /// the brackets stays as it is.
    /// </summary>
    [Theory]
    [InlineData("@[65]nd @[128512]", "And \U0001F600")]
    [InlineData("@[99999999999]@[55296]@[1114112]gone", "gone")]
    [InlineData("@[6x] @[] @65", "@[6x] @[] @65")]
    public void Code_points_become_characters(string raw, string text) => Assert.Equal(text, UnicodeMatcher.Format(raw));

    private static EventTriggerListener AddListener(Node parent)
    {
        var node = new Node("button", parent);
        node.Add<Rect>();
        node.Add<Image>();
        return EventTriggerListener.AddEventTrigger(node);
    }

    private Node AddCanvas()
    {
        var canvas = new Node("canvas");
        canvas.Add<Rect>().Fill();
        canvas.Add<Canvas>();
        return canvas;
    }

    private void Tick(double seconds)
    {
        // Runs whole steps until the time is reached, so it can end up to one step late. The times
        // in the tests keep clear of the limits that they check.
        for (var end = Host.Time.Now + seconds; Host.Time.Now < end;)
            Host.Tick();
    }
}
