/*
 * Checks the way from recipe text to heard samples: RecipeReader turns text into recipes,
 * SoundRenderer turns those into clips, and SoundMixer mixes the clips into an output buffer. The
 * mixer tests use clips of known level, let frames pass with Play and compare the last sample.
 * Since the mixer keeps its state between calls, the order and length of the Play calls decide
 * where in a piece the next change falls.
 */
using Varrowmede.Engine.Sound;

namespace Varrowmede.Engine.Tests;

public sealed class SoundTests : HostFixture
{
    private readonly SoundMixer mixer = new();

    [Fact]
    public void Every_recipe_of_the_game_sounds()
    {
        var addresses = Host.Assets.AddressesBelow("sounds/").ToList();
        Assert.NotEmpty(addresses);
        foreach (var address in addresses)
        {
            var recipe = Host.Assets.Load<SoundRecipe>(address);
            Assert.True(recipe != null, string.Join(' ', Logged));
            // Like may be null, which means that the recipe refers to no other sound by it; a name
            // that is given has to lead to an address.
            foreach (var name in recipe.States.Values.SelectMany(names => names).Append(recipe.Like))
                Assert.True(name == null || Host.Sounds.AddressOf(name) != null, $"{address} names {name}, which is missing.");
            // A recipe with neither tones nor tracks has nothing of its own to render, so only its
            // names are checked.
            if (recipe.Tones.Length + recipe.Tracks.Length == 0)
                continue;

            var clip = SoundRenderer.Render(recipe);
            // Samples are 16-bit, so the peak must pass about a tenth of the full 32767.
            Assert.True(clip.Samples.Max() > 3000, $"{address} is hardly heard.");
            Assert.True(recipe.Tracks.Length > 0 || recipe.Loop || clip.Length < 4 * SoundClip.Rate, $"{address} is too long.");
        }
    }

    [Theory]
    [InlineData("""{ "volume": 1 }""", "a(0,0)", "a sound needs tones")]
    [InlineData("""{ "tracks": [{ "tone": {}, "bars": [] }] }""", "a(0,0)", "a track needs bars.")]
    [InlineData("""{ "tones": [{ "pitch": "H4" }] }""", "a(1,", "'H4' is no note.")]
    [InlineData("{ \"tracks\": [{ \"tone\": {}, \"bars\": [\"A4 .\",\n\"A4 . .\"] }] }", "a(2,2)", "this bar has 3 steps")]
    [InlineData("{ \"tracks\": [{ \"tone\": {}, \"bars\": [\"A4 .\",\n\"A4 Cx4\"] }] }", "a(2,5)", "'Cx4' is no note.")]
    public void A_broken_recipe_tells_its_mistake(string text, string place, string sentence)
    {
        var error = Assert.Throws<ContentException>(() => RecipeReader.Read(new AssetFile("a", text))).Error;
        Assert.StartsWith(place, $"a({error.Line},{error.Column})", StringComparison.Ordinal);
        Assert.StartsWith(sentence, error.Mistake, StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("A4", 440)]
    [InlineData("C4", 261.626f)]
    [InlineData("Bb1", 58.27f)]
    [InlineData("F#5", 739.99f)]
    [InlineData("95.5", 95.5f)]
    public void Pitches_are_notes_or_numbers(string pitch, float hertz) =>
        Assert.Equal(hertz, ToneSynth.HertzOf(pitch), 0.01f);

    [Fact]
    public void A_layer_of_music_joins_on_the_bar_and_in_step()
    {
        // ramps, so that the loudness tells the place in the piece
        mixer.ChangeMusic(new() { ["calm"] = Ramp(40_000, bar: 10_000) }, onBar: true);
        Play(32_000);
        mixer.ChangeMusic(new() { ["calm"] = Ramp(40_000, 10_000), ["fight"] = Ramp(40_000, 10_000) }, onBar: true);
        // Frame 36,000 of the ramp is 0.36 loud. The fight layer was asked for at frame 32,000 but
        // waits for the bar at 40,000, so calm is still alone.
        Assert.Equal(0.36f, Play(4_000), 0.01f);
        Play(7_000);
        // 45,000 frames have passed and calm has begun again at 40,000, so both layers stand at
        // frame 5,000 with 0.05 each. A layer out of step would give another sum.
        Assert.Equal(2 * 0.05f, Play(2_000), 0.01f);

        mixer.ChangeMusic(new() { ["boss"] = Ramp(50_000, 10_000) }, onBar: true);
        Play(5_000 + 15_000);
        // The boss waits 5,000 frames for the bar at 10,000 and starts from its beginning; 15,000
        // and 2,000 frames later it is at 0.17.
        Assert.Equal(0.17f, Play(2_000), 0.01f);
    }

    [Fact]
    public void Music_plays_until_the_next_piece_is_rendered()
    {
        var boss = new TaskCompletionSource<SoundClip>();
        mixer.ChangeMusic(new() { ["calm"] = Task.FromResult(Steady(0.5f)) }, onBar: false);
        Play(44_100);
        mixer.ChangeMusic(new() { ["boss"] = boss.Task }, onBar: true);
        // The bar passes while the boss clip is unfinished, and calm goes on instead of leaving a
        // silence.
        Assert.Equal(0.5f, Play(88_200), 0.01f);
        boss.SetResult(Steady(0.25f));
        Assert.Equal(0.25f, Play(44_100), 0.01f);
    }

    [Fact]
    public void Effects_keep_their_limit_and_end_with_their_node()
    {
        for (var i = 0; i < 5; i++)
        {
            mixer.Start(Effect("hit"), limit: 2);
            mixer.Start(Effect("hit"), limit: 2);
            Play(4_000);
        }

        // Ten voices were started, but two are heard. Each has a level of 0.1 and comes out at
        // 0.08.
        Assert.Equal(2 * 0.08f, Play(100), 0.001f);

        mixer.Start(Effect("hum", Owner.Node), limit: 4);
        mixer.Hold(true);
        Assert.Equal(0, Play(100));
        mixer.Hold(false);
        // Holding silences the voices without ending them, so the two hits and the hum are all
        // back.
        Assert.Equal(3 * 0.08f, Play(100), 0.001f);
        Owner.Node.Destroy();
        Play(4_000);
        Assert.Equal(2 * 0.08f, Play(100), 0.001f);
    }

    [Fact]
    public void After_two_verses_comes_the_bridge()
    {
        var track = new Track(new Tone(), ["A4 .", "B4 ."], Bridge: ["C4 -"]);
        // The two bars are played twice before the bridge, and its single bar is repeated to fill
        // two. Neither "." nor "-" makes a note of its own.
        Assert.Equal("A4 B4 A4 B4 C4 C4 A4 B4", string.Join(' ', TrackNotes.Read(track, verse: 2, bridge: 2).Select(note => note.Pitch)));
    }

    [Fact]
    public void Music_steps_back_for_a_solo()
    {
        mixer.ChangeMusic(new() { ["calm"] = Task.FromResult(Steady(0.5f)) }, onBar: false);
        Assert.Equal(0.5f, Play(44_100), 0.01f);
        // The solo is silent, so that what is measured is the music alone. Its 60,000 samples are
        // 30,000 frames: it still runs after 22,050 and is over after 44,100 more.
        mixer.Start(new Voice("fanfare", SoundBus.Effects, Task.FromResult(new SoundClip(new short[60_000]))) { IsSolo = true }, limit: 1);
        Assert.Equal(0.315f, Play(22_050), 0.01f);
        Assert.Equal(0.5f, Play(44_100), 0.01f);
    }

    /// <summary>
    /// Two samples make a frame, one for each channel, and i / 2 gives both the same value. Frame n
    /// is n / 100,000 of full loudness.
    /// </summary>
    private static Task<SoundClip> Ramp(int length, int bar) => Task.FromResult(new SoundClip(
        [.. Enumerable.Range(0, 2 * length).Select(i => (short)(i / 2 * 0.4f * short.MaxValue / 40_000))], 0, bar));

    private static SoundClip Steady(float level) => new([.. Enumerable.Repeat((short)(level * short.MaxValue), 2000)]);

    private static Voice Effect(string name, Node? on = null) => new(name, SoundBus.Effects, Task.FromResult(Steady(0.1f)))
    {
        Loops = true,
        On = on,
    };

    /// <summary>Lets a number of frames pass and answers the last sample.</summary>
    private float Play(int frames)
    {
        // 200 samples are 100 frames, so a count of frames is rounded up to the next hundred.
        var output = new float[200];
        for (var i = 0; i < frames; i += 100)
            mixer.Fill(output);
        return output[^1];
    }
}
