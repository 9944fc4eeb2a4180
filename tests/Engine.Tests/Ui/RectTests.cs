/*
 * Checks the arithmetic that turns layout attributes into rectangles, where y grows upwards but a
 * box counts from the top. The tests build nodes through Show and compare corners, sizes or
 * centres in canvas units; the canvas is 1080 wide and 1920 high until a test resizes the display.
 * The later tests change an offset, a position or the parent and expect the other ways to read the
 * place to agree.
 */
using System.Numerics;

namespace Varrowmede.Engine.Tests.Ui;

public sealed class RectTests : InterfaceFixture
{
    /// <summary>Lower left corner, width and height in a parent of 400 x 200 at 100, 500.</summary>
    [Theory]
    [InlineData("size=\"50 20\"", 275, 590, 50, 20)]
    [InlineData("anchor=\"top right\" x=\"-25\" y=\"-10\" size=\"50 20\"", 450, 680, 50, 20)]
    [InlineData("anchor=\"top right\" pivot=\"top right\" size=\"50 20\"", 450, 680, 50, 20)]
    [InlineData("anchor=\"bottom wide\" pivot=\"bottom\" size=\"-20 30\"", 110, 500, 380, 30)]
    [InlineData("inset=\"10 20 30 40\"", 110, 540, 360, 140)]
    [InlineData("box=\"10 20 50 60\"", 110, 620, 50, 60)]
    [InlineData("box=\"10 20 50 60\" anchor=\"fill\"", 110, 620, 50, 60)]
    [InlineData("sprite=\"ui/plus\"", 272, 570, 56, 60)]
    public void Attributes_give_the_place(string attributes, float x, float y, float width, float height)
    {
        // The parent's lower edge is at 1920 - 1220 - 200 = 500 and its upper one at 700. A child
        // with box 10 20 50 60 thus begins at x = 100 + 10 and y = 700 - 20 - 60 = 620.
        var root = Show($"<Node box=\"100 1220 400 200\"><Image name=\"it\" {attributes}/></Node>");
        var corners = new Vector2[4];
        root.Find("it")!.Rect!.GetCorners(corners);

        Assert.Empty(Mistakes);
        Assert.Equal(new Vector2(x, y), corners[0]);
        Assert.Equal(new Vector2(x, y + height), corners[1]);
        Assert.Equal(new Vector2(x + width, y + height), corners[2]);
    }

    [Fact]
    public void On_a_taller_screen_a_box_keeps_its_way_from_what_it_holds_on_to()
    {
        Host.Display.Resize(new Vector2(540, 1100));
        var root = Show("""
            <Node name="low" anchor="bottom" box="0 1800 100 100"/>
            <Node name="high" anchor="top" box="0 20 100 100"/>
            """);

        // Boxes are reckoned on a height of 1920: the low one ends 1920 - 1800 - 100 = 20 above
        // the bottom, so its centre stays at 20 + 50 = 70 although the canvas is now 2200 high.
        Assert.Equal(new Vector2(50, 70), root.Find("low")!.Rect!.GetCentre());
        Assert.Equal(new Vector2(50, 2200 - 70), root.Find("high")!.Rect!.GetCentre());
    }

    [Fact]
    public void Offsets_sizes_and_positions_tell_the_same_place()
    {
        var rect = Show("""<Node name="it" anchor="bottom wide" size="0 100"/>""").Find("it")!.Rect!;
        // The left edge stays at 0 and the right one goes to 1080 - 80, which gives the width 1000
        // and the centre 500.
        rect.OffsetMax = rect.OffsetMax with { X = -80 };
        Assert.Equal(new Vector2(1000, 100), rect.Size);
        Assert.Equal(500, rect.GetCentre().X);

        rect.Node.Position += new Vector3(7, 0, 0);
        Assert.Equal(507, rect.GetCentre().X);
        Assert.Equal(507, rect.Node.WorldPosition.X);
    }

    [Fact]
    public void A_node_can_move_to_another_parent_without_moving_on_the_screen()
    {
        var root = Show("""
            <Node name="from" box="100 100 200 200" scale="2"><Node name="it" anchor="left" x="20" size="10"/></Node>
            <Node name="to" box="500 900 300 300"/>
            """);
        var it = root.Find("it")!;
        var before = it.Rect!.GetCentre();
        // The old parent doubles what it holds and the new one does not, so the offset has to be
        // worked out anew to keep the centre.
        it.SetParent(root.Find("to")!, keepWorld: true);
        Assert.Equal(before, it.Rect.GetCentre());
    }
}
