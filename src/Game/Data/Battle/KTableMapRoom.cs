using Varrowmede.Protocol;

namespace Varrowmede.Data.Battle;

public enum RoomType
{
    NULL,
    START,
    FIGHT,
    REWARD,
    EVENT,
    PORTAL,
    BOSS,
}

/// <summary>The rooms from which the floors of the room mode are laid out.</summary>
public sealed class KTableMapRoom : KTable<int, KTableMapRoom.Entry>
{
    public override void AfterTablesLoaded()
    {
        foreach (var room in Entries)
            room.Monsters = ReadNumbers(room, room.MonsterDrop);
    }

    public sealed class Entry : RoomRow, IRoomEntry
    {
        [RowOf<KTableMapTerrain>] public int TerrainId { get; init; }
        public RoomType RoomType { get; init; }

        /// <summary>The chest of a reward room, the character of an event room or of a last room, and of a first one if any.</summary>
        public string TypeParam { get; init; } = "";
        [RowOf<KTableMonsterDrop>] public int MonsterWeightGroup { get; init; }

        /// <summary><see cref="RoomRow.MonsterDrop"/> as numbers, in order and with repetitions.</summary>
        public IReadOnlyList<int> Monsters { get; internal set; } = [];

        /// <summary>The floor, or null where the row names none.</summary>
        public KTableMapTerrain.Entry? TerrainEntry => KTableManager.GetMapTerrainByID(TerrainId);

        public int ChapterId => TerrainEntry?.ChapterId ?? 0;

        public bool IsBossLevel => RoomType == RoomType.BOSS;

        public bool IsPrepareLevel => false;

        public int RewardDropId => 0;

        public GameMode GameMode => GameMode.Roguelike;

        public bool InFinalChapter => ChapterEntry?.IsFinalChapter == true;

        public bool HigherThanKeyLevel => TerrainEntry?.Id >= ChapterEntry?.UnlockFloor;

        public bool IsFinalLevel =>
            TerrainEntry is { } floor && KTableManager.GetMapTerrain().GroupByChapter[floor.ChapterId][^1] == floor;

        public int LevelProgress => TerrainEntry?.LevelProgress ?? 0;

        private KTableChapter.Entry? ChapterEntry => KTableManager.GetChapterByID(ChapterId);

        /// <summary>A room plays its own maps until its chapter is passed, and those of its pool from then on.</summary>
        public bool IsUseMapPool(bool chapterPassed) => MapDrop != 0 && (Map[0].Length == 0 || chapterPassed);

        /// <summary>The maps that the room may be played on, without gaps.</summary>
        public IReadOnlyList<string> GetMaps(bool chapterPassed)
        {
            var pool = IsUseMapPool(chapterPassed) ? KTableManager.GetMapDropByID(MapDrop) : null;
            var maps = pool?.Map.Where(map => map.Length > 0).ToList();
            return maps is { Count: > 0 } ? maps : [.. Map.Where(map => map.Length > 0)];
        }

        /// <summary>The weights for as many maps, by their place in <see cref="GetMaps"/>.</summary>
        public int[] GetWeights(int mapCount, bool chapterPassed)
        {
            var usePool = IsUseMapPool(chapterPassed);
            return [.. Enumerable.Range(0, mapCount).Select(i => usePool ? 1 : WeightMap.ElementAtOrDefault(i))];
        }
    }
}
