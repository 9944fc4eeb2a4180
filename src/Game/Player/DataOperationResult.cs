namespace Varrowmede.Player;

/// <summary>
/// How an operation with outcomes of its own ended. In every such enumeration 0 is OK and 1 a senseless request.
/// </summary>
public readonly record struct DataOperationResult<T>(T Result)
    where T : struct, Enum
{
    public static implicit operator DataOperationResult<T>(T result) => new(result);

    public bool Is(T result) => EqualityComparer<T>.Default.Equals(Result, result);
}

/// <summary>The same, with what the caller needs to know besides.</summary>
public readonly record struct DataOperationResult<T, TData>(T Result, TData? Info = default)
    where T : struct, Enum
{
    public static implicit operator DataOperationResult<T, TData>(T result) => new(result);

    public bool Is(T result) => EqualityComparer<T>.Default.Equals(Result, result);
}

public enum PickRewardResultCode
{
    OK,
    EXCEPTION,

    /// <summary>Not everything fitted; the rest went by mail or stayed where it was.</summary>
    STORAGE_FULL,
}

public enum BuildingUpgradeResultCode
{
    OK,
    EXCEPTION,
    COST_NOT_ENOUGH,
    OVER_MAX_LEVEL,
    ADD_BUILDING_ACTION_FULL,
}
