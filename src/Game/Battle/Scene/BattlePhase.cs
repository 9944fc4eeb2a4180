namespace Varrowmede.Battle.Scene;

/// <summary>How far a room is played. Each step happens once, in this order; only leaving leads back to the start.</summary>
public enum BattlePhase
{
    STARTING,
    FIGHTING,

    /// <summary>The last monster is gone; what follows from that is under way.</summary>
    CLEARING,

    /// <summary>The hero may leave.</summary>
    OPEN,
    LEAVING,

    /// <summary>The run is over.</summary>
    FINISHED,
}
