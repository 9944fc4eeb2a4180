using Varrowmede.Util;

namespace Varrowmede.Battle.Map;

/// <summary>What the run and the player's record have to say when a floor is laid out.</summary>
public sealed record FloorRequest
{
    /// <summary>Characters met on earlier floors of this run; they don't come again.</summary>
    public IReadOnlyCollection<int> OccuredNpcs { get; init; } = [];

    /// <summary>Draws the task that somebody may offer in the first room; null when this floor offers none.</summary>
    public Func<SeededRandom, int>? GenerateTaskId { get; init; }

    /// <summary>Rooms of a passed chapter take their maps from the larger pools.</summary>
    public bool ChapterPassed { get; init; }

    /// <summary>The row that the first event room shows instead of the drawn one; 0: none.</summary>
    public int FirstEventRoom { get; init; }

    /// <summary>The same for the first reward room.</summary>
    public int FirstRewardRoom { get; init; }
}
