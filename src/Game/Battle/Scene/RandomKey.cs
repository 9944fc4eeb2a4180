namespace Varrowmede.Battle.Scene;

/// <summary>What chance decides in a battle. Each has a stream of its own, so that none shifts another.</summary>
public enum RandomKey
{
    SKILL = 1,
    DROP,
    NPC,
    NPC_CONTENT,
    MAP,
    MONSTER,
    ROOM,

    /// <summary>What the end of a battle gives, so that it is the same if it has to be given again.</summary>
    ENDING,
}
