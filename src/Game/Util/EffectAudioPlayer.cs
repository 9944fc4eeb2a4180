using Varrowmede.Engine;

namespace Varrowmede.Util;

/// <summary>Plays one of its sounds each time its node appears.</summary>
public sealed class EffectAudioPlayer : Component
{
    public IReadOnlyList<string> audioNames { get; set; } = [];

    public float delay { get; set; }

    protected override void OnEnable()
    {
        if (audioNames.Count > 0)
            this.Delay(delay, () => KAudio.Instance.PlayRandomSound(audioNames));
    }
}
