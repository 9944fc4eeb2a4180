namespace Varrowmede.Data.Battle;

/// <summary>A stretch of a chapter. Whoever has come through may find a chest there.</summary>
public interface IChestLevel
{
    int Id { get; }

    int ChapterId { get; }

    /// <summary>The place in the chapter, from 1.</summary>
    int LevelProgress { get; }

    /// <summary>A drop menu; 0: there is no chest.</summary>
    int RewardDropId { get; }
}
