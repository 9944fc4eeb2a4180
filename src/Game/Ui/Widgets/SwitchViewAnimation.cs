using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui.Widgets;

/// <summary>
/// Shows one of its pages, and changes to the next by itself or when the player swipes. A touch that goes up or down moves
/// the scroll view around it.
/// </summary>
public sealed class SwitchViewAnimation : View, IDragHandler
{
    private const float SmoothTime = 0.5f;
    private const float SwitchTime = 5;
    private const float ShortestSwipe = 20;

    private readonly List<Node> pages = [];
    private IDragHandler? outer;
    private Vector2 dragStart;
    private float sinceSwitch;
    private bool isDragged;

    /// <summary>The place of the page on the strip, which has no end on either side.</summary>
    private int slot;

    /// <summary>The strip that slides.</summary>
    public required Rect content;
    public required ScrollDotsView dots;

    public int CurrentIndex { get; private set; }

    private float Width => Node.Rect!.Size.X;

    /// <summary>Takes other pages and begins with the first. Nothing happens when they are the same.</summary>
    public void Init(IReadOnlyList<Node> shown)
    {
        if (pages.SequenceEqual(shown))
            return;

        pages.Clear();
        pages.AddRange(shown);
        (CurrentIndex, slot) = (0, 0);
        Tween.Kill(content);
        content.AnchoredPosition = Vector2.Zero;
        foreach (var (i, page) in pages.Index())
            Place(page, i);
        dots.Init(pages.Count > 1 ? pages.Count : 0, limitLength: false);
        ShowDot();
    }

    void IDragHandler.OnTouch(PointerEvent touch) => dragStart = touch.Position;

    void IDragHandler.OnDragStart(PointerEvent touch)
    {
        isDragged = true;
        var way = Vector2.Abs(touch.Position - dragStart);
        outer = way.Y > way.X || pages.Count < 2 ? Node.Parent?.FindUp<ScrollView>() : null;
        outer?.OnDragStart(touch);
    }

    void IDragHandler.OnDrag(PointerEvent touch) => outer?.OnDrag(touch);

    void IDragHandler.OnDragEnd(PointerEvent touch)
    {
        isDragged = false;
        outer?.OnDragEnd(touch);
        var way = touch.Position.X - dragStart.X;
        if (outer == null && Math.Abs(way) > ShortestSwipe)
            Switch(way < 0 ? 1 : -1);
    }

    protected override void OnUpdate()
    {
        if (isDragged || pages.Count < 2)
            return;

        sinceSwitch += Clock.Step;
        if (sinceSwitch > SwitchTime)
            Switch(1);
    }

    private void Switch(int step)
    {
        slot += step;
        CurrentIndex = (CurrentIndex + step + pages.Count) % pages.Count;
        Place(pages[CurrentIndex], slot);
        Tween.Kill(content);
        Tween.Of(content.AnchoredPosition, new Vector2(-slot * Width, 0), SmoothTime, place => content.AnchoredPosition = place, EaseType.CubicOut)
            .Run(content);
        ShowDot();
    }

    private void Place(Node page, int at) => page.Rect!.AnchoredPosition = new Vector2(at * Width, 0);

    private void ShowDot()
    {
        dots.ScrollTo(CurrentIndex);
        sinceSwitch = 0;
    }
}
