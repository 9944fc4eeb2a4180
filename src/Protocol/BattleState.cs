/*
 * Gives the battle states of all mode families one way to their common data, and fills in their
 * nested messages on construction. The chapter and RL states hold a BasicData of their own; the
 * others wrap a chapter state and pass on its BasicData. Construction therefore cascades: a simple
 * state makes a chapter state, which makes the basic data, which makes its statistics.
 */
namespace Varrowmede.Protocol;

/// <summary>The state of a running battle. Each family of game modes has its own; this part is common to all.</summary>
public interface IExSerializedData
{
    BasicBattleSerializedData BasicData { get; }
}

public sealed partial class BasicBattleSerializedData
{
    partial void OnConstruction() => Statistics = new BattleStatistics();
}

public sealed partial class BattleSerializedDataChapter : IExSerializedData
{
    partial void OnConstruction() => BasicData = new BasicBattleSerializedData();
}

public sealed partial class BattleSerializedDataRL : IExSerializedData
{
    partial void OnConstruction()
    {
        BasicData = new BasicBattleSerializedData();
        Task = new BattleTaskInfo();
    }
}

public sealed partial class BattleSerializedDataSimple : IExSerializedData
{
    /// <summary>
    /// The chapter's own object, not a copy: changes through either path show in both. ChapterData
    /// must not be null here.
    /// </summary>
    public BasicBattleSerializedData BasicData => ChapterData.BasicData;

    partial void OnConstruction() => ChapterData = new BattleSerializedDataChapter();
}

public sealed partial class BattleSerializedDataSimpleEvents : IExSerializedData
{
    public BasicBattleSerializedData BasicData => ChapterData.BasicData;

    partial void OnConstruction()
    {
        ChapterData = new BattleSerializedDataChapter();
        EventData = new BattleRecordEx();
    }
}

public sealed partial class BattleSerializedDataDungeon : IExSerializedData
{
    public BasicBattleSerializedData BasicData => ChapterData.BasicData;

    partial void OnConstruction()
    {
        ChapterData = new BattleSerializedDataChapter();
        StartArgs = new BattleEnterArgsDungeon();
    }
}
