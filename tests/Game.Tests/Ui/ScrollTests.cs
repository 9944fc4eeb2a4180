/*
 * Checks how a list is scrolled to a given row, at once or over time, and when scrolling is
 * switched off. The constructor builds the list from bare nodes and puts it at its top. The
 * content is 1000 units high and the view 400, so 600 units can be scrolled, and the normalised
 * position runs from 1 at the top to 0 at the bottom. Bounds within the view reach from 200 at its
 * upper edge to -200 at its lower one.
 */
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Ui.Widgets;

namespace Varrowmede.Game.Tests.Ui;

/// <summary>Ten rows of 100 units, of which four can be seen. Row 0 is the upper one.</summary>
public sealed class ScrollTests : HostTest
{
    private readonly ScrollView scroll;
    private readonly List<Rect> rows = [];
    private readonly ExScrollView view;

    public ScrollTests()
    {
        var canvas = MakeRect(Host.Root, new Vector2(300, 400)).Node;
        canvas.Add<Canvas>();
        scroll = MakeRect(canvas, new Vector2(300, 400)).Node.Add<ScrollView>();
        scroll.Node.Add<Image>();
        scroll.Content = MakeRect(scroll.Node, new Vector2(300, 1000));
        for (var i = 0; i < 10; i++)
        {
            rows.Add(MakeRect(scroll.Content.Node, new Vector2(300, 100)));
            // Measured from the middle of the content to the middle of the row: row 0 at 450, row
            // 9 at -450, which fills the 1000 units without a gap.
            rows[i].AnchoredPosition = new Vector2(0, 450 - (i * 100));
        }

        scroll.NormalisedPosition = Vector2.One;
        view = scroll.Node.Add<ExScrollView>();
    }

    private float Position => scroll.NormalisedPosition.Y;

    [Fact]
    public void A_row_comes_to_the_middle_or_as_near_as_the_ends_allow()
    {
        var calls = 0;
        // The middle of row 4 lies 450 below the top and that of the view 200, so 250 of 600 are
        // scrolled. Row 0 would need -150 and row 9 would need 750, so both stop at an end.
        foreach (var (row, expected) in new[] { (0, 1f), (4, 1 - (250 / 600f)), (9, 0f) })
        {
            // With speed 0 the row is there and the callback made before the method returns.
            view.ScrollToCenter(rows[row], axis: 1, speed: 0, () => calls++);
            Assert.Equal(expected, Position, 3);
        }

        Assert.Equal(3, calls);
    }

    [Fact]
    public void The_last_wish_counts_and_the_player_has_the_last_word()
    {
        List<string> calls = [];
        view.ScrollToCenter(rows[9], axis: 1, speed: 4, () => calls.Add("first"));
        Tick(0.1);
        // Speed counts in normalised position per second: 1 - 4 * 0.1 = 0.6. The way back of 0.4
        // takes 0.1 seconds, and the callback of the replaced request is never made.
        Assert.Equal(0.6f, Position, 0.02f);
        view.ScrollToCenter(rows[0], axis: 1, speed: 4, () => calls.Add("second"));
        Tick(0.12);
        Assert.Equal(["second"], calls);

        view.ScrollToCenter(rows[9], axis: 1, speed: 0.1f, () => calls.Add("third"));
        Host.Input.Move(scroll.Rect.GetCentre());
        // The wheel ends the third request, so its callback stays out too. The list rests 160
        // units below the top, where the wheel has put it.
        Host.Input.TurnWheel(new Vector2(0, -1));
        Tick(1);
        Assert.Equal(1 - (160 / 600f), Position, 0.02f);
        Assert.Equal(["second"], calls);
    }

    [Fact]
    public void A_row_comes_to_the_nearer_edge_and_tells_whether_it_is_cut()
    {
        Assert.Equal((false, true), (view.IsMaskClippedPart(rows[3], axis: 1), view.IsMaskClippedAll(rows[4], axis: 1)));
        // Row 4 starts just below the view and is taken to the upper edge, which scrolls 400
        // units. Row 5 then lies between 100 and 0 and is taken to the lower edge, which scrolls
        // back to 200.
        view.ScrollIntoViewPort(rows[4], axis: 1, speed: 0);
        Assert.Equal(200, view.GetBoundsWithViewRect(rows[4]).Max.Y, 1f);
        view.ScrollIntoViewPort(rows[5], axis: 1, speed: 0);
        Assert.Equal(-200, view.GetBoundsWithViewRect(rows[5]).Min.Y, 1f);
        view.ScrollIntoViewPortFirst(rows[4], axis: 1, speed: 10);
        Tick(0.05);
        // The lower edge of row 4 travels from -100 to -200. At 0.05 seconds it is on its way, at
        // 0.15 it has arrived.
        Assert.InRange(view.GetBoundsWithViewRect(rows[4]).Min.Y, -190, -110);
        Tick(0.1);
        Assert.Equal(-200, view.GetBoundsWithViewRect(rows[4]).Min.Y, 1f);
    }

    [Fact]
    public void A_list_that_fits_stands_still()
    {
        var check = scroll.Node.Add<OnlyScrollWhenNeed>();
        Assert.True(check.Check());
        // Content as large as the view leaves nothing to scroll, so Check also turns the scroll
        // view off.
        scroll.Content.Size = scroll.Rect.Size;
        Assert.False(check.Check());
        Assert.False(scroll.Enabled);
    }

    private static Rect MakeRect(Node parent, Vector2 size)
    {
        var rect = new Node("part", parent).Add<Rect>();
        rect.Size = size;
        return rect;
    }

    private void Tick(double seconds)
    {
        // The microsecond keeps a rounding error in the summed time from costing one tick more.
        for (var end = Host.Time.Now + seconds - 1e-6; Host.Time.Now < end;)
            Host.Tick();
    }
}
