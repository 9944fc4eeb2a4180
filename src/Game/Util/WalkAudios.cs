using Varrowmede.Engine;
using Varrowmede.Engine.Models;

namespace Varrowmede.Util;

/// <summary>The steps of a walking figure, which sound of the ground below it.</summary>
public sealed class WalkAudios : Component
{
    private const string walkSwitchGroup = "move";
    private const string moveSound = "foot_player";
    private const string WalkClip = "Walk";
    private const int StepsInClip = 2;

    private int step;

    public ModelView? Figure { get; set; }

    /// <summary>Names the ground, such as "sand" or "wood".</summary>
    public string Ground { get; set; } = "land";

    /// <summary>Whether he stands in water now.</summary>
    public Func<bool>? IsInWater { get; set; }

    /// <summary>Plays one step.</summary>
    public void Tick()
    {
        KAudio.Instance.SetSwitch(walkSwitchGroup, IsInWater?.Invoke() == true ? "water" : Ground);
        KAudio.Instance.PlaySound(moveSound);
    }

    protected override void OnUpdate()
    {
        if (Figure is not { IsAlive: true, Playing: WalkClip } walking)
            return;

        var now = (int)(walking.Fraction * StepsInClip);
        if (now != step)
            Tick();
        step = now;
    }
}
