namespace Varrowmede.Battle.Map;

/// <summary>What stands on a map cell, and what a collider is to the side that asks. Up to CHEST these are bits.</summary>
public enum BattleObjectCategory
{
    [DrawableTile("Floor")] EMPTY = 0,
    TILE_BORDER = 1,
    [DrawableTile("Stone")] TILE_STONE = 2,
    [DrawableTile("Water")] TILE_WATER = 4,
    ENEMY = 8,
    [DrawableTile("Chest")] CHEST = 16,
    OBSTACLE_END = 1 << 20,
    [DrawableTile("Spikes")] TILE_NAIL = 1100000,
    [DrawableTile("Saw")] TILE_SAW = 1100001,
    [DrawableTile("Start")] BORN_POINT = 1100002,
    [DrawableTile("Trigger line")] TRIGGER_LINE = 1100003,
    OUR_SHIELD = 1200000,
    ENEMY_SHIELD = 1200001,
    PLAYER_CORE = 1200002,
    MONSTER_CORE = 1200003,
    US = 1200004,
}

/// <summary>What can block a way or a shot. The numbers are those of <see cref="BattleObjectCategory"/>.</summary>
[Flags]
public enum Obstacles
{
    NONE = 0,
    BORDER = 1,
    STONE = 2,
    WATER = 4,
    ENEMY = 8,
}

public enum CreatureMoveType
{
    WALK = 1,
    FLY = 2,
}
