namespace Varrowmede.Battle.Map;

/// <summary>Which tiles block whom.</summary>
public static class ObstacleTools
{
    /// <summary>What a creature may not cross.</summary>
    public static Obstacles NotPass(CreatureMoveType moveType) =>
        moveType == CreatureMoveType.FLY ? Obstacles.NONE : Obstacles.STONE | Obstacles.WATER;

    /// <summary>What a creature may not stop on.</summary>
    public static Obstacles NotMoveTo(CreatureMoveType moveType) =>
        moveType == CreatureMoveType.FLY ? Obstacles.STONE : Obstacles.STONE | Obstacles.WATER;

    public static Obstacles AsObstacle(BattleObjectCategory category) =>
        category < BattleObjectCategory.OBSTACLE_END - 1 ? (Obstacles)category : Obstacles.NONE;
}
