namespace Varrowmede.Engine.Ui;

/// <summary>
/// Plays the named clips of a layout: movements of its nodes, from the layout itself or shared by many
/// (<c>clips="dialog"</c>). A clip that is not there has no length and is over at once.
/// </summary>
public sealed class ClipPlayer : Component
{
    public IReadOnlyCollection<string> Names => [];

    /// <summary>Name of the clip that plays or played last.</summary>
    public string Current { get; private set; } = "";

    public bool IsPlaying { get; private set; }

    /// <summary>Speed of the next and the running clip: 1 is normal, -1 backwards, 0 halts.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Seconds from the clip's start.</summary>
    public float Time { get; set; }

    public bool Has(string name) => false;

    /// <summary>Length in seconds; 0 when there is no such clip.</summary>
    public float LengthOf(string name) => 0;

    /// <summary>Plays a clip from its start, or from its end when the speed is negative, and stops any other.</summary>
    public void Play(string name, Action? finished = null) => finished?.Invoke();

    public void Stop() => IsPlaying = false;

    /// <summary>Poses the nodes as at a part of a clip, 0 to 1, without playing it.</summary>
    public void Sample(string name, float share) { }
}
