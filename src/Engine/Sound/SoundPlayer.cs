namespace Varrowmede.Engine.Sound;

public enum SoundBus
{
    Music,
    Effects,
}

/// <summary>
/// Plays sounds and music by the names of their files, whatever folder of <c>assets/sounds</c> they lie in. Without a
/// sound device every call is accepted in silence.
/// </summary>
public sealed class SoundPlayer
{
    private const string Folder = "sounds/";

    private readonly AssetStore assets;
    private readonly SoundMixer mixer = new();
    private readonly Dictionary<string, Task<SoundClip>> clips = [];
    private readonly Random random = new();
    private Dictionary<string, string>? addresses;
    private bool isOpen;
    private Task lastEffect = Task.CompletedTask;
    private string? music;
    private string musicState = "";

    internal SoundPlayer(AssetStore assets)
    {
        this.assets = assets;
        assets.AddLoader(Folder, RecipeReader.Read);
        assets.Changed += Forget;
    }

    /// <summary>How dull the music sounds, from 0 to 1, as when the hero is nearly beaten.</summary>
    public float Muffle
    {
        get => mixer.Muffle;
        set => mixer.Muffle = value;
    }

    private Dictionary<string, string> Addresses => addresses ??=
        assets.AddressesBelow(Folder).GroupBy(NameOf).ToDictionary(same => same.Key, same => same.First());

    /// <summary>The address of a sound, whose folder tells what it belongs to; null when there is none.</summary>
    public string? AddressOf(string name) => Addresses.GetValueOrDefault(name);

    /// <summary>Starts a sound. On a node it can be stopped with others there, and a repeating one ends with it.</summary>
    /// <param name="rise">Semitones by which it is higher than written.</param>
    public void Play(string name, Node? on = null, int rise = 0)
    {
        if (!isOpen || Find(name) is not var (played, recipe))
            return;

        var speed = (1 + recipe.Vary * (random.NextDouble() * 2 - 1)) * Math.Pow(2, rise / 12d);
        mixer.Start(
            new Voice(played, SoundBus.Effects, ClipOf(played, recipe))
            {
                On = on, Loops = recipe.Loop, Speed = speed, IsSolo = recipe.Solo,
            },
            recipe.Limit);
    }

    /// <summary>Ends all sounds of that name.</summary>
    public void Stop(string name)
    {
        if (isOpen && Find(name) is var (played, _))
            mixer.End(voice => voice.Name == played);
    }

    /// <summary>Ends all sounds on a node.</summary>
    public void StopOn(Node node) => mixer.End(voice => voice.On == node);

    /// <summary>Ends everything, music included.</summary>
    public void StopAll()
    {
        music = null;
        ChangeMusic(onBar: false);
        mixer.End(_ => true);
    }

    /// <summary>Holds the effects that play now; new ones are heard.</summary>
    public void Pause() => mixer.Hold(true);

    public void Resume() => mixer.Hold(false);

    /// <summary>Renders what a piece of music begins with, so that it is there when it shall play.</summary>
    public void PrepareMusic(string name)
    {
        if (isOpen)
            MusicOf(name, state: "");
    }

    /// <summary>Fades to another piece of music; null fades out.</summary>
    public void PlayMusic(string? name)
    {
        if (name == music)
            return;

        music = name;
        if (name != null)
            ForgetMusicBeside(name);
        ChangeMusic(onBar: false);
    }

    /// <summary>Chooses what of the music plays, such as "Boss", from the next bar on.</summary>
    public void SetMusicState(string state)
    {
        if (state == musicState)
            return;

        musicState = state;
        ChangeMusic(onBar: true);
    }

    /// <summary>Loudness of a bus from 0 to 1.</summary>
    public void SetVolume(SoundBus bus, float volume) => mixer.SetVolume(bus, volume);

    /// <summary>Says that a device listens. Effects are rendered now, one after the other, on a worker.</summary>
    public void Open()
    {
        isOpen = true;
        foreach (var address in Addresses.Values)
        {
            if (assets.Load<SoundRecipe>(address) is { Tones.Length: > 0 } recipe)
                ClipOf(NameOf(address), recipe);
        }

        ChangeMusic(onBar: false);
    }

    /// <summary>Writes the next samples, left and right by turns. The device may call it on a thread of its own.</summary>
    public void Fill(Span<float> output) => mixer.Fill(output);

    private static string NameOf(string address) => address[(address.LastIndexOf('/') + 1)..];

    private void ChangeMusic(bool onBar)
    {
        if (isOpen)
            mixer.ChangeMusic(music == null ? [] : MusicOf(music, musicState), onBar);
    }

    /// <summary>The pieces that sound together in a state, the first one where the music has no such state.</summary>
    private Dictionary<string, Task<SoundClip>> MusicOf(string name, string state)
    {
        string[] names = Find(name)?.Recipe.States switch
        {
            null => [],
            { Count: 0 } => [name],
            var states => states.GetValueOrDefault(state) ?? states.First().Value,
        };
        var pieces = new Dictionary<string, Task<SoundClip>>();
        foreach (var piece in names)
        {
            if (Find(piece) is var (played, recipe))
                pieces[played] = ClipOf(played, recipe);
        }

        return pieces;
    }

    /// <summary>A piece takes some 14 MB, so only those of the present music are kept.</summary>
    private void ForgetMusicBeside(string name)
    {
        var needed = Find(name)?.Recipe.States.Values.SelectMany(pieces => pieces).Append(name) ?? [];
        foreach (var other in clips.Keys.Except(needed).ToList())
        {
            if (Find(other)?.Recipe.Tracks.Length > 0)
                clips.Remove(other);
        }
    }

    /// <summary>What a name plays: its own recipe, or that of the sound that it is like.</summary>
    private (string Name, SoundRecipe Recipe)? Find(string name)
    {
        var recipe = Load(name);
        if (recipe?.Like is { } other)
            (name, recipe) = (other, Load(other));
        return recipe == null ? null : (name, recipe);

        SoundRecipe? Load(string wanted) => assets.Load<SoundRecipe>(AddressOf(wanted) ?? Folder + wanted);
    }

    private Task<SoundClip> ClipOf(string name, SoundRecipe recipe)
    {
        if (clips.TryGetValue(name, out var clip))
            return clip;

        // music takes long and is wanted at once, so it does not queue behind the effects
        var before = recipe.Tracks.Length > 0 ? Task.CompletedTask : lastEffect;
        clip = before.ContinueWith(_ => SoundRenderer.Render(recipe), TaskScheduler.Default);
        if (recipe.Tracks.Length == 0)
            lastEffect = clip;
        return clips[name] = clip;
    }

    private void Forget(string address)
    {
        if (!address.StartsWith(Folder, StringComparison.Ordinal))
            return;

        addresses = null;
        clips.Remove(NameOf(address));
    }
}
