using Varrowmede.Util;

namespace Varrowmede.Data.Battle;

/// <summary>The floors of the room mode. Their ids rise with the way, because progress compares them by size.</summary>
public sealed class KTableMapTerrain : KTable<int, KTableMapTerrain.Entry>
{
    private readonly Dictionary<int, List<Entry>> groupByChapter = [];

    public IReadOnlyDictionary<int, List<Entry>> GroupByChapter => groupByChapter;

    public override void AfterTablesLoaded()
    {
        groupByChapter.Clear();
        foreach (var floor in Entries)
        {
            floor.LevelProgress = groupByChapter.AddToValueSafe(floor.ChapterId, floor).Count;
            (floor.MinRandomRoomNum, floor.MaxRandomRoomNum) = ReadRange(floor, floor.RandomRoomNum);
            (floor.MinRoomRewardNum, floor.MaxRoomRewardNum) = ReadRange(floor, floor.RoomRewardNum);
            (floor.MinRoomTradeNum, floor.MaxRoomTradeNum) = ReadRange(floor, floor.RoomEventNum);
        }
    }

    private (int Min, int Max) ReadRange(Entry floor, string text)
    {
        if (text.Length == 0)
            return (0, 0);

        if (ReadNumbers(floor, text) is [var min, var max])
            return (min, max);

        Report(floor, $"'{text}' is no range like 1,2");
        return (0, 0);
    }

    public sealed class Entry : KTableEntry, IChestLevel
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";

        /// <summary>The number that the player sees.</summary>
        public int Floor { get; init; }
        [RowOf<KTableChapter>] public int ChapterId { get; init; }

        /// <summary>1: the last room holds a boss; others: a lift.</summary>
        public int BossLevel { get; init; }

        /// <summary>How many rooms the floor has in all: "min,max", as in the next two columns.</summary>
        public string RandomRoomNum { get; init; } = "";
        public string RoomRewardNum { get; init; } = "";
        public string RoomEventNum { get; init; } = "";

        /// <summary>The skills offered on arriving; 0: none.</summary>
        [RowOf<KTableSkillDrop>] public int SkillDrop { get; init; }

        /// <summary>Rooms between the first and the last one on the main way.</summary>
        public int MinStep { get; init; }

        /// <summary>The chest that waits for whoever has passed the floor; 0: none.</summary>
        [RowOf<KTableDropMenu>] public int RewardDropId { get; init; }

        public int MinRandomRoomNum { get; internal set; }

        public int MaxRandomRoomNum { get; internal set; }

        public int MinRoomRewardNum { get; internal set; }

        public int MaxRoomRewardNum { get; internal set; }

        public int MinRoomTradeNum { get; internal set; }

        public int MaxRoomTradeNum { get; internal set; }

        /// <summary>The place among the floors of the chapter, from 1.</summary>
        public int LevelProgress { get; internal set; }
    }
}
