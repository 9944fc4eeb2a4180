namespace Varrowmede.Engine.Sound;

public enum SoundBus
{
    Music,
    Effects,
}

/// <summary>
/// Plays sounds and music by name from <c>assets/sounds</c>. Without a sound device every call is accepted in silence.
/// </summary>
public sealed class SoundPlayer
{
    /// <summary>Starts a sound, for a node if one is given. An unknown name is logged once.</summary>
    public void Play(string name, Node? on = null) { }

    /// <summary>Ends all sounds of that name.</summary>
    public void Stop(string name) { }

    /// <summary>Ends all sounds of a node.</summary>
    public void StopOn(Node node) { }

    /// <summary>Ends everything, music included.</summary>
    public void StopAll() { }

    /// <summary>Fades to another piece of music; null fades out.</summary>
    public void PlayMusic(string? name) { }

    /// <summary>Chooses what the current music plays, such as "Boss"; each piece names its own states.</summary>
    public void SetMusicState(string state) { }

    /// <summary>Loudness of a bus from 0 to 1.</summary>
    public void SetVolume(SoundBus bus, float volume) { }
}
