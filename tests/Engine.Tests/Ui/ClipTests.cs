/*
 * Plays clips written in markup on a small panel and checks the poses, cues and end callbacks that
 * come of them. The constructor builds the same tree for each test and keeps the panel that is
 * moved and the player that moves it. Play sets the first pose at once and Tick carries it on, at
 * 0.02 seconds a tick, whereas Sample sets a pose without starting anything.
 */
using System.Numerics;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Engine.Tests.Ui;

public sealed class ClipTests : InterfaceFixture
{
    private readonly Node panel;
    private readonly ClipPlayer clips;

    public ClipTests()
    {
        var root = Show("""
            <Node name="it" clips="dialog">
              <Image name="panel" box="100 100 200 200"/>
              <clip name="slide">
                <track node="panel" what="move" keys="0 0 -100 | 0.1 0 0" ease="line"/>
                <track node="panel" what="active" keys="0 1 | 0.08 0"/>
                <cue time="0.05" call="sound" value="whoosh"/>
                <cue time="0.1" call="sound" value="thud"/>
              </clip>
              <clip name="glide"><track node="panel" what="scale" keys="0 1 | 0.5 3"/></clip>
              <clip name="walk" length="0.1" loop="yes"><cue time="0" call="left"/><cue time="0.05" call="right"/></clip>
            </Node>
            """);
        panel = root.Find("panel")!;
        clips = root.Find<ClipPlayer>()!;
    }

    [Fact]
    public void A_clip_takes_its_length_and_calls_back_once()
    {
        var calls = new List<string>();
        clips.Cued.Add((call, value) => calls.Add(call + value));
        clips.Play("slide", () => calls.Add("end"));
        // Read after Play, so this is already the pose of the first key, 100 below the place of
        // rest.
        var place = panel.Rect!.AnchoredPosition;
        Tick(4);
        // Four ticks are 0.08 of 0.1 seconds, so 80 of the 100 units are done. The cue at 0.05 has
        // passed, and the key at 0.08 has just switched the panel off.
        Assert.Equal(place + new Vector2(0, 80), panel.Rect.AnchoredPosition);
        Assert.Equal(["soundwhoosh"], calls);
        Assert.False(panel.ActiveSelf);
        Tick(10);
        // The clip goes on although its own track has hidden the panel. The last cue comes before
        // the end callback, and the spare ticks repeat neither.
        Assert.Equal(["soundwhoosh", "soundthud", "end"], calls);
        Assert.Equal(0.1f, clips.LengthOf("slide"));
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(0.5f, 2)]
    [InlineData(1, 3)]
    public void A_track_is_soft_unless_it_says_otherwise(float share, float scale)
    {
        // Sample takes a share of the length, not seconds: 0.5 is a quarter of a second into this
        // clip.
        clips.Sample("glide", share);
        Assert.Equal(scale, panel.Scale.X);
    }

    [Fact]
    public void A_loop_passes_its_cues_in_every_round()
    {
        var calls = new List<string>();
        clips.Cued.Add((call, _) => calls.Add(call));
        clips.Play("walk");
        Tick(15);
        // Fifteen ticks are three rounds of 0.1 seconds. The cue at time 0 is called in each, but
        // not yet for a fourth round.
        Assert.Equal(["left", "right", "left", "right", "left", "right"], calls);
    }

    [Fact]
    public void A_missing_clip_and_one_on_a_hidden_node_are_over_at_once()
    {
        var ends = 0;
        clips.Play("none", () => ends++);
        Assert.Equal(1, ends);

        clips.Play("dialog_open", () => ends++);
        Tick(1);
        clips.Node.SetActive(false);
        // Hiding the node ends the running clip, calls back and leaves the panel at its full
        // scale, not halfway through opening.
        Assert.Equal(2, ends);
        Assert.Equal(Vector3.One, panel.Scale);
        clips.Play("dialog_open", () => ends++);
        Assert.Equal(3, ends);
    }

    [Fact]
    public void A_clip_takes_over_from_the_present_pose()
    {
        panel.Scale = new Vector3(0.5f);
        clips.Play("dialog_close", fade: 0.1f);
        Assert.Equal(0.5f, panel.Scale.X);
        Tick(2);
        // Two ticks are four tenths of the fade, so the scale is about that far from 0.5 towards
        // the pose of the clip.
        Assert.InRange(panel.Scale.X, 0.65f, 0.75f);
        Tick(5);
        Assert.Equal(0.94f, panel.Scale.X);
    }

    [Fact]
    public void Clips_run_backwards_and_pose_without_playing()
    {
        var rest = panel.Rect!.AnchoredPosition;
        clips.Sample("slide", 0.5f);
        Assert.Equal(rest - new Vector2(0, 50), panel.Rect.AnchoredPosition);
        Assert.False(clips.IsPlaying);

        clips.Speed = -1;
        clips.Play("slide");
        // Backwards, a clip begins at its last key, which is the place of rest, and ends at its
        // first.
        Assert.Equal(rest, panel.Rect.AnchoredPosition);
        Tick(5);
        Assert.Equal(rest - new Vector2(0, 100), panel.Rect.AnchoredPosition);
        Assert.False(clips.IsPlaying);
    }
}
