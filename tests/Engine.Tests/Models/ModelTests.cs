/*
 * Checks how model files are read, combined and played. Write puts XML into the models folder of
 * the host's assets, and Load fetches it through the library, optionally with a second model that
 * is held. Files must be written before they are loaded. Playback is driven by Tick at 0.02
 * seconds a tick, which the expected fractions count on.
 */
using System.Numerics;
using Varrowmede.Engine.Models;
using Varrowmede.Engine.Scene;

namespace Varrowmede.Engine.Tests.Models;

/// <summary>
/// The test framework builds a new object for each case, so each gets a fresh folder and files of
/// the same name do not meet.
/// </summary>
public sealed class ModelTests() : HostFixture(
    new HostOptions { AssetFolder = Directory.CreateTempSubdirectory("models").FullName })
{
    public override void Dispose()
    {
        // The host ends first, so that it no longer uses the folder when that is deleted.
        base.Dispose();
        Directory.Delete(Host.Assets.Folder, recursive: true);
    }

    [Theory]
    [InlineData("<part shape='bax'/>", "'shape' is one of none, box, ball, capsule, cylinder, cone, lathe, plate, not 'bax'.")]
    [InlineData("<part size='1 2'/>", "'size' takes 1 or 3 numbers, not 2.")]
    [InlineData("<part color='#FFFFFF'/>", "<part> has no attribute 'color'.")]
    [InlineData("<part colour='red'/>", "'colour' is a colour like #RRGGBB, not 'red'.")]
    [InlineData("<part shape='lathe'/>", "a Lathe needs 'points'.")]
    [InlineData("<clip name='Go'><track part='leg' what='turn' keys='0 1'/></clip>", "clip 'Go' moves 'leg', which the model does not have.")]
    [InlineData("<action name='Bite' length='1' hits='1.5'/>", "a hit of 'Bite' lies outside its length.")]
    [InlineData("<action name='Bite' point='mouth'/>", "there is no point 'mouth'.")]
    [InlineData("<part>", "The 'part' start tag on line 2 position 2 does not match the end tag of 'model'.")]
    public void Broken_file_names_its_line_and_shows_a_stand_in(string line, string mistake)
    {
        Write("broken", $"<model>\n{line}\n</model>");
        var model = Load("broken");

        // An unclosed part is noticed at the closing model tag, one line further down.
        var number = line == "<part>" ? 3 : 2;
        // Cuts the message at its first slash, so that what stands before it does not matter; the
        // remainder must begin with file and line.
        Assert.StartsWith($"models/broken.xml({number},", Assert.Single(Logged).Split('/', 2)[1]);
        Assert.EndsWith(": " + mistake, Logged[0]);
        Assert.NotEmpty(model.Parts);
    }

    [Fact]
    public void A_figure_leans_away_from_a_blow_and_rises_again()
    {
        var place = new Place(Vector3.Zero, Quaternion.Identity, Vector3.One);
        var jolts = new Jolts();
        // The full lean of 0.5 is reached 0.12 seconds after the blow, moving the point above by
        // sin 0.5, about 0.48, along X. After 0.4 seconds the place must be exactly the old one,
        // not merely close.
        jolts.Tilt(now: 1, Vector3.UnitX, angle: 0.5f);
        Assert.Equal(MathF.Sin(0.5f), jolts.Move(place, time: 1.12).Point(Vector3.UnitY).X, 0.01f);
        Assert.Equal(place, jolts.Move(place, time: 1.4));
    }

    [Fact]
    public void Action_of_the_weapon_tells_when_and_where_it_strikes()
    {
        Write("man", "<model><part name='hand'/></model>");
        Write("axe", """
            <model>
              <point name="edge" at="0 1 2"/>
              <action name="Chop" length="0.5" hits="0.2" point="edge"><cue time="0.1" kind="charge"/></action>
            </model>
            """);

        // The action comes from the held model, not from the man. No part has an offset, so the
        // point comes out as written, at (0, 1, 2).
        var chop = Load("man", "axe").Actions["Chop"];
        Assert.Equal((0.5f, 0.2f, new Vector3(0, 1, 2)), (chop.Length, chop.Hits[0], chop.Points[0]));
        Assert.Equal(new Cue(0.1f, "charge", 0), chop.Cues[0]);
    }

    // The clip lasts 2 seconds and its action 0.4, so it plays five times as fast. Ten ticks are
    // 0.2 seconds, or second 1 of the clip, where the arm is halfway to Z = 4.
    [Fact]
    public void Clip_is_stretched_to_its_action_and_stands_still_when_frozen_or_paused()
    {
        Write("man", """
            <model>
              <part name="arm"/>
              <clip name="Hit" length="2"><track part="arm" what="move" keys="0 0 | 2 0 0 4" ease="line"/></clip>
              <action name="Hit" length="0.4"/>
            </model>
            """);
        Load("man");
        var stage = new Node("stage").Add<Stage>();
        var view = new Node("man", stage.Node).Add<ModelView>();
        view.Show("models/man");

        Assert.Equal(0.4f, view.Play(view.Model.Actions["Hit"]));
        Tick(10);
        Assert.Equal(0.5f, view.Fraction, 3);
        Assert.Equal(2, view.PlaceOf("arm").Z, 3);

        // Five paused and five frozen ticks must not count. Ten of the twenty ticks remain: after
        // nine more the action still runs, and the tenth ends it.
        stage.Paused = true;
        Tick(5);
        stage.Paused = false;
        view.Frozen = true;
        Tick(5);
        Assert.Equal(0.5f, view.Fraction, 3);

        view.Frozen = false;
        Tick(9);
        Assert.False(view.IsOver);
        Tick(1);
        Assert.True(view.IsOver);

        // An unknown action lasts 0 seconds and is over at once, so a caller waiting for its end
        // is not held up.
        Assert.Equal(0, view.Play("None"));
        Assert.True(view.IsOver);
    }

    [Fact]
    public void Clothes_change_colours_and_add_to_the_parts_of_whoever_wears_them()
    {
        Write("man", "<model height='2'><part name='body'><part name='arm' colour='#FF0000'/></part></model>");
        // The coat names the man as its base. Its arm matches by name and changes colour in place,
        // the button is added below it, and the height of 2 is taken from the base.
        Write("man_coat", "<model over='models/man'><part name='arm' colour='#0000FF'><part name='button'/></part></model>");
        var dressed = Load("man_coat");
        Assert.Equal((2, "body arm button"), (dressed.Height, string.Join(' ', dressed.Parts.Select(part => part.Part.Name))));
        Assert.Equal(new Colour(0, 0, 255), dressed.Part("arm")!.Value.Colour);
    }

    private void Write(string name, string text)
    {
        var folder = Directory.CreateDirectory(Path.Combine(Host.Assets.Folder, "models"));
        File.WriteAllText(Path.Combine(folder.FullName, name + ".xml"), text);
    }

    private ModelData Load(string name, string? held = null) =>
        Host.Service<ModelLibrary>().Load("models/" + name, held == null ? null : "models/" + held);
}
