namespace Varrowmede.Battle.Scene;

/// <summary>Why a battle stands still. It goes on when no reason is left.</summary>
public enum PauseType
{
    FLOW,
    PAUSE_DIALOG,
    SPACE,
    PLAYER_DIE,
    NETWORK,
    TASK_DIALOG,
    INTRO,

    /// <summary>The player looks at another window.</summary>
    AWAY,
}
