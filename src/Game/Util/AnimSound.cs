using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Util;

/// <summary>Plays a sound at the start or the end of one clip of its node.</summary>
public sealed class AnimSound : Component
{
    private bool wasPlaying;

    public enum EType
    {
        none,
        start,
        end,
    }

    public EType type { get; set; }

    public string animName { get; set; } = "";

    public string soundName { get; set; } = "";

    protected override void OnLateUpdate()
    {
        var clips = Node.Get<ClipPlayer>();
        var isPlaying = clips?.Current == animName && clips.IsPlaying;
        if (isPlaying != wasPlaying && clips?.Current == animName && type == (isPlaying ? EType.start : EType.end))
            KAudio.Instance.PlaySound(soundName);
        wasPlaying = isPlaying;
    }
}
