namespace Varrowmede.Data.Loot;

public enum RandomType
{
    /// <summary>As many different entries as the row says, drawn by weight.</summary>
    WEIGHT,

    /// <summary>Each entry by its own chance.</summary>
    PROBABILITY,

    /// <summary>Every entry.</summary>
    ALL_PICK,
}

/// <summary>Changes the weight of an entry for one roll; false leaves it as it is.</summary>
public delegate bool DropAdjuster<TWeight, in T>(RandomType type, T data, TWeight before, out TWeight after);

/// <summary>A row that loot is rolled from. Its entries are numbered from 0.</summary>
public interface IDrop<TWeight, T, TResult>
{
    int Id { get; }

    RandomType RandomType { get; }

    /// <summary>How many entries a weighted row gives.</summary>
    int RandomParam { get; }

    TWeight[] Weight { get; }

    /// <summary>What an adjuster judges the entry by.</summary>
    T ProvideDataForAdjuster(int idx);

    /// <summary>False when the entry gives nothing.</summary>
    bool ProvideResult(int idx, out TResult? result);
}
