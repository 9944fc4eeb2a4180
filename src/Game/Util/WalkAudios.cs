using System.Numerics;
using Varrowmede.Engine;

namespace Varrowmede.Util;

/// <summary>The steps of a walking figure, which sound of the ground below it.</summary>
public sealed class WalkAudios : Component
{
    private const string walkSwitchGroup = "move";
    private const string moveSound = "foot_player";

    /// <summary>Names the ground at a place, such as "water" or "wood". Set by the battle.</summary>
    public Func<Vector3, string>? GroundAt { get; set; }

    /// <summary>Plays one step.</summary>
    public void Tick()
    {
        KAudio.Instance.PlaySound(moveSound);
        if (GroundAt != null)
            KAudio.Instance.SetSwitch(walkSwitchGroup, GroundAt(Node.WorldPosition));
    }
}
