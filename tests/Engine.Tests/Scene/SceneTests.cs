/*
 * Drives a stage by hand and looks at what it draws. Places are moved and ticks passed first, then
 * Stage.Draw fills a fresh DrawList, from whose vertices and texts the results are read.
 * KeepPlaces must come before a move, since drawing blends from the kept place to the present one.
 */
using System.Numerics;
using Varrowmede.Engine.Scene;

namespace Varrowmede.Engine.Tests.Scene;

public sealed class SceneTests : HostFixture
{
    private readonly Stage stage;

    public SceneTests() => stage = new Node("stage").Add<Stage>();

    [Theory]
    [InlineData(0, 0)]
    [InlineData(-3.5f, 7.25f)]
    public void Pixel_of_a_place_leads_back_to_it(float x, float z)
    {
        stage.Camera.Centre = new Vector2(1, 9);
        var size = new Vector2(540, 960);
        var pixel = stage.Camera.ToPixels(new Vector3(x, 0, z), size);

        var place = stage.Camera.ToGround(pixel, size);
        Assert.Equal(x, place.X, 3);
        Assert.Equal(z, place.Z, 3);
        // The 540 pixels show 16 units of ground around the centre x of 1, so x = 0 falls on 270 -
        // 33.75 = 236.25.
        Assert.Equal(270 + (x - 1) * 540 / 16, pixel.X, 2);
    }

    [Fact]
    public void Drawing_glides_between_two_ticks_but_not_across_a_jump()
    {
        var bar = new Node("bar", stage.Node).Add<BarView>();
        Tick(1);
        stage.KeepPlaces();
        bar.Node.Position = new Vector3(1, 0, 0);
        Assert.Equal(0.25f, DrawnX(0.25f), 3);

        stage.KeepPlaces();
        bar.Node.Position = new Vector3(5, 0, 0);
        // A step of 4 counts as a jump: blending would give 1 + 0.25 * 4 = 2, but the bar is drawn
        // at 5 at once.
        Assert.Equal(5, DrawnX(0.25f), 3);
    }

    [Fact]
    public void Effect_ends_by_the_clock_of_its_stage_and_its_node_is_used_again()
    {
        var first = stage.Play("effects/hit", default);
        Tick(10);
        stage.Paused = true;
        // These ticks must not count for the effect, for its time stands still while the stage is
        // paused.
        Tick(100);
        Assert.False(first.IsOver);

        stage.Paused = false;
        Tick(30);
        Assert.False(first.Node.IsActive);
        // The finished view is handed out again even for another address, so a caller must not
        // hold on to an effect that is over.
        Assert.Same(first, stage.Play("effects/dust", default));
    }

    [Fact]
    public void Sparks_are_thrown_along_the_way_of_a_fast_node_and_die()
    {
        var view = new Node("torch", stage.Node).Add<EffectView>();
        view.Play("effects/smoke");
        DrawnSparks();
        Tick(25);
        view.Node.Position = new Vector3(1, 0, 0);
        Assert.InRange(DrawnSparks(), 4, 5);

        view.Stop();
        Tick(100);
        Assert.Equal(0, DrawnSparks());
        Assert.True(view.IsOver);
    }

    [Fact]
    public void Numbers_of_quick_hits_never_cover_each_other()
    {
        var list = new DrawList();
        for (var tick = 0; tick < 100; tick++)
        {
            // A new number comes each sixth tick at the same place, so older ones have to make
            // room.
            if (tick % 6 == 0)
                stage.Say("23", default, Colour.White);
            Tick(1);
            stage.Draw(list, 1);
            // the newest is large for a moment
            var settled = list.Texts.FindAll(text => text.Size < 0.56f);
            Assert.All(settled, text => Assert.DoesNotContain(settled, other => other != text
                && MathF.Abs(other.At.X - text.At.X) < text.Size && MathF.Abs(other.At.Y - text.At.Y) < text.Size * 0.7f));
        }
    }

    private int DrawnSparks()
    {
        var list = new DrawList();
        stage.Draw(list, 1);
        // A spark is drawn as four vertices.
        return list.Air.Count / 4;
    }

    private float DrawnX(float between)
    {
        var list = new DrawList();
        stage.Draw(list, between);
        // The mean of the first two vertices is the middle of the bar, whatever its width.
        return (list.Air.Vertices[0].Position.X + list.Air.Vertices[1].Position.X) / 2;
    }
}
