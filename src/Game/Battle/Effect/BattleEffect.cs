using Varrowmede.Battle.Entity;
using Varrowmede.Engine;
using Varrowmede.Engine.Scene;
using Varrowmede.Util;

namespace Varrowmede.Battle.Effect;

/// <summary>Where on an object an effect is fixed.</summary>
public enum EffectRootType
{
    /// <summary>It turns with the figure.</summary>
    SKIN,

    /// <summary>It goes along but does not turn.</summary>
    ANCHOR,

    /// <summary>It stays where the object stood.</summary>
    GLOBAL,
}

public enum EffectPositionType
{
    HEAD,
    BODY,
    FEET,
}

/// <summary>
/// The node of an effect, used again and again. Each use has a number, by which old handles know that theirs is over.
/// </summary>
internal sealed class BattleEffect
{
    public BattleEffect(Node parent)
    {
        Node = new Node("effect", parent);
        Node.SetActive(false);
        View = Node.Add<EffectView>();
        Mark = Node.Add<MarkView>();
        Audio = Node.Add<EffectAudioPlayer>();
    }

    public Node Node { get; }

    public EffectView View { get; }

    /// <summary>The danger that it marks in place of an effect. Without a size it is not seen.</summary>
    public MarkView Mark { get; }

    public EffectAudioPlayer Audio { get; }

    public int Use { get; set; }

    public string Address { get; set; } = "";

    /// <summary>Goes along with it, and ends it with its own end.</summary>
    public BattleObject? Carrier { get; set; }

    public float StartTime { get; set; }

    public bool IsStarted { get; set; }

    public float RemoveTime { get; set; }

    public bool NeedClearOnSceneClear { get; set; }
}
