namespace Varrowmede.Battle.Map;

/// <summary>What stands on a map cell, and what a collider is to the side that asks. Up to CHEST these are bits.</summary>
public enum BattleObjectCategory
{
    EMPTY = 0,
    TILE_BORDER = 1,
    TILE_STONE = 2,
    TILE_WATER = 4,
    ENEMY = 8,
    CHEST = 16,
    OBSTACLE_END = 1 << 20,
    TILE_NAIL = 1100000,
    TILE_SAW = 1100001,
    BORN_POINT = 1100002,
    TRIGGER_LINE = 1100003,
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
