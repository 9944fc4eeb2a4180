/*
 * Paints interfaces into a QuadList and checks the corners, the number of quads and the draw
 * batches. Trees come from markup through Show; positions are in canvas units and turn up as the
 * corners' coordinates. Some tests resize the display first, and moving things are painted with a
 * share between two ticks. The last test leaves drawing aside and checks how Pacer turns real time
 * into ticks.
 */
using System.Numerics;
using Varrowmede.Engine.Scene;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui;
using Varrowmede.Engine.Ui.Drawing;

namespace Varrowmede.Engine.Tests.Ui;

public sealed class DrawingTests : InterfaceFixture
{
    private readonly QuadList quads = new();

    [Fact]
    public void A_whole_screen_needs_few_draw_calls()
    {
        Host.Display.Resize(new Vector2(270, 480));
        Host.Display.SettleSize();
        Layouts.Build("layouts/kit/everything", Show(""));
        Tick(1);
        Host.Display.Paint(quads);
        Assert.Empty(Mistakes);
        Assert.InRange(quads.Count, 200, 2000);
        // Quads are gathered into batches, and a screen full of different controls must not break
        // them into more than four.
        Assert.InRange(quads.Batches.Count, 1, 4);
    }

    [Fact]
    public void A_sprite_that_is_broken_while_it_is_seen_is_told_and_marked()
    {
        var folder = Directory.CreateTempSubdirectory("assets");
        var file = Path.Combine(folder.CreateSubdirectory("ui").FullName, "it.svg");
        File.WriteAllText(file, """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"/>""");
        // A host of its own is needed here, because its asset folder is changed while it runs.
        using var host = new Host(new HostOptions { AssetFolder = folder.FullName });
        using var scope = host.Enter();
        var mistakes = new List<string>();
        host.Assets.Failed += error => mistakes.Add(error.Mistake);
        var node = new Node("it");
        node.Add<Canvas>();
        node.Add(new Image { Address = "ui/it" });
        Paint();

        File.WriteAllText(file, """<svg viewBox="0 0 9 9"/>""");
        // Two writes in quick succession could bear the same time; a time far ahead makes the
        // change plain to Refresh.
        File.SetLastWriteTimeUtc(file, new DateTime(2030, 1, 1));
        host.Assets.Refresh();
        Paint();
        Assert.Equal(["a sprite is an <svg xmlns=\"http://www.w3.org/2000/svg\">."], mistakes);

        File.Delete(file);
        // The new size asks for a new drawing of the sprite, and the deleted file then gives the
        // second mistake.
        node.Rect!.Size *= 2;
        Paint();
        Assert.Equal(2, mistakes.Count);
        folder.Delete(recursive: true);

        void Paint()
        {
            host.Display.Paint(quads);
            // Sprites are drawn in tasks. Waiting for their pixels before the tick keeps the
            // outcome from depending on how fast they are.
            Task.WaitAll(host.Service<Atlas>().Pages.SelectMany(page => page.News).Select(block => block.Pixels));
            host.Tick();
        }
    }

    [Fact]
    public void What_leaves_its_window_is_cut()
    {
        Show("""<Node clip="yes" box="100 200 50 50"><Picture/><Image box="25 -30 100 100"/></Node>""");
        Host.Display.Paint(quads);
        // The Picture has nothing to show and adds no quad. The image begins at x = 125 and is cut
        // at the window's right side, 150.
        Assert.Equal(1, quads.Count);
        Assert.Equal(
            [new(125, 250), new(125, 200), new(150, 200), new(150, 250)],
            quads.Corners.ToArray().Select(corner => Vector2.Round(corner.Position)));
    }

    [Theory]
    [InlineData(1600, 900)]
    [InlineData(1601, 900)]
    [InlineData(1367, 768)]
    [InlineData(640, 533)]
    public void What_spreads_covers_every_column_of_a_wide_window(int width, int height)
    {
        Host.Display.Resize(new Vector2(width, height));
        var picture = Display.Width * Host.Display.PixelsPerUnit;
        // The canvas must be a whole number of pixels wide, or its edge would fall within a
        // column.
        Assert.Equal((MathF.Round(picture), Display.MinHeight), (MathF.Round(picture, 3), Host.Display.Size.Y));
        Show("""<Image anchor="fill" spread="yes"/>""");
        Host.Display.Paint(quads);
        var across = quads.Corners.ToArray().Select(corner => corner.Position.X).ToList();
        Assert.True(across.Min() <= 0 && across.Max() >= width, $"{across.Min()} to {across.Max()}");
    }

    /// <summary>
    /// The box reaches from 100 to 300. A straight fill shows 50 of its 200 units; a turning one
    /// starts at the top, so a quarter covers the right or the left half.
    /// </summary>
    [Theory]
    [InlineData("right", 0.25f, 100, 150)]
    [InlineData("left", 0.25f, 250, 300)]
    [InlineData("clockwise", 0.25f, 200, 300)]
    [InlineData("counterclockwise", 0.25f, 100, 200)]
    public void A_filled_image_shows_its_part(string way, float fill, float left, float right)
    {
        Show($"""<Image sprite="ui/ring" box="100 100 200 200" way="{way}" fill="{fill}"/>""");
        Host.Display.Paint(quads);
        var across = quads.Corners.ToArray().Select(corner => corner.Position.X).ToList();
        Assert.Equal((left, right), (MathF.Round(across.Min(), 2), MathF.Round(across.Max(), 2)));
    }

    [Fact]
    public void Between_two_ticks_things_glide_but_new_parents_do_not_fling_them()
    {
        var root = Show("""<Node name="far" box="500 500 9 9"/><Image name="it" box="100 100 50 50"/>""");
        var it = root.Find("it")!;
        Host.Display.KeepPlaces();
        Tick(1);
        it.Rect!.AnchoredPosition += new Vector2(10, 0);
        // Half of the way from the kept 100 to the present 110.
        Assert.Equal(105, Left());

        it.SetParent(root.Find("far")!, keepWorld: true);
        // Its place in the parent has changed greatly but not its place on the screen, so it is
        // drawn there without gliding.
        Assert.Equal(110, Left());

        float Left()
        {
            quads.Clear();
            Host.Display.Paint(quads, 0.5f);
            return quads.Corners[0].Position.X;
        }
    }

    [Fact]
    public void A_label_follows_a_figure_as_far_as_the_screen_goes()
    {
        var stage = new Node("stage").Add<Stage>();
        stage.Camera.Centre = new Vector2(0, 10);
        var figure = new Node("figure", stage.Node) { Position = new Vector3(4, 0, 10) };
        var label = Show("""<Node name="it" size="9 9"/>""").Find("it")!;
        label.Add(new Follow { Target = figure, StaysInside = true });
        Tick(1);
        // The figure is 4 units right of the camera's centre, and 16 units fill the width, so the
        // label stands a quarter of 1080 from the middle.
        Assert.Equal(new Vector2(540 + 1080 / 4, 960), label.Rect!.GetCentre());

        figure.Position = new Vector3(99, 0, -99);
        Tick(1);
        const float Margin = 32;
        // Half of the label's 9 units and the margin keep its centre away from the lower right
        // corner.
        Assert.Equal(new Vector2(1080 - 4.5f - Margin, 4.5f + Margin), label.Rect.GetCentre());

        // a wide window shows more beside the canvas
        Host.Display.Resize(new Vector2(2000, 1920));
        Host.Display.SettleSize();
        Tick(1);
        // Side is the room beside the canvas, and the label may go that much further.
        Assert.Equal(1080 + Host.Display.Side - 4.5f - Margin, label.Rect.GetCentre().X);
        Assert.True(Host.Display.Side > 0);
    }

    [Fact]
    public void Real_time_becomes_ticks_and_lost_time_is_not_made_up_for()
    {
        var pacer = new Pacer();
        Assert.Equal(0, pacer.Advance(0.015, 1));
        // A tick is 0.02 seconds, so 0.015 is three quarters of one.
        Assert.Equal(0.75f, pacer.Between, 3);
        Assert.Equal(1, pacer.Advance(0.015, 1));
        // 0.01 was left over, and 0.03 at half speed adds 0.015: one tick, with 0.005 left.
        Assert.Equal(1, pacer.Advance(0.03, 0.5f));
        // Nine seconds would be 450 ticks. At most ten are given and the rest is dropped, so the
        // next call has nothing to catch up on.
        Assert.InRange(pacer.Advance(9, 1), 1, 10);
        Assert.Equal(0, pacer.Advance(0.001, 1));
    }
}
