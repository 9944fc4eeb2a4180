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
}
