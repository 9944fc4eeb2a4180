using Varrowmede.Protocol;

namespace Varrowmede.Data.Battle;

/// <summary>What a battle asks about the room or level that it plays.</summary>
public interface IRoomEntry
{
    int Id { get; }

    /// <summary>Traps hurt by this share more.</summary>
    float TerrainFactor { get; }

    float MaxHpScaleMob { get; }

    int MaxHpAdjustMob { get; }

    float MaxHpScaleBoss { get; }

    int MaxHpAdjustBoss { get; }

    float AttackScaleMob { get; }

    int AttackAdjustMob { get; }

    float AttackScaleBoss { get; }

    int AttackAdjustBoss { get; }

    bool IsBossLevel { get; }

    bool IsPrepareLevel { get; }

    int RewardDropId { get; }

    GameMode GameMode { get; }

    int ChapterId { get; }

    /// <summary>The monsters that stand in for the placeholders of a map, separated by commas.</summary>
    string MonsterDrop { get; }

    bool InFinalChapter { get; }

    /// <summary>Whoever gets here opens the next chapter.</summary>
    bool HigherThanKeyLevel { get; }

    bool IsFinalLevel { get; }

    /// <summary>The place among the levels or floors of the chapter, from 1.</summary>
    int LevelProgress { get; }
}
