using Varrowmede.Protocol;

namespace Varrowmede.Data.Battle;

/// <summary>The levels of the chapters that are played level by level.</summary>
public sealed class KTableChapterLevel : KTable<int, KTableChapterLevel.Entry>
{
    public sealed class Entry : KTableEntry, IRoomEntry
    {
        private KTableChapter.Entry? chapterEntry;

        public int Id { get; init; }
        public string Name { get; init; } = "";
        [RowOf<KTableChapter>] public int ChapterId { get; init; }

        /// <summary>1: preparation, 2: a boss level of the tower, others: ordinary.</summary>
        public int LevelType { get; init; }
        [Asset] public string BgRes { get; init; } = "";
        public int LevelExp { get; init; }
        [Column("map{0}"), Asset("maps/{0}")] public string[] Map { get; } = new string[4];
        [Column("weight_map{0}")] public int[] WeightMap { get; } = new int[4];
        public float TerrainFactor { get; init; }

        /// <summary>Coins of the whole level, spread over its monsters.</summary>
        public int CoinNum { get; init; }

        /// <summary>In event modes: the level's coins in hours of income.</summary>
        public float CoinNumCorrectionFactor { get; init; }

        /// <summary>0: the drop menus are rolled and spread over the monsters; others: they are not.</summary>
        public int DropType { get; init; }
        [RowOf<KTableDropMenu>] public int[] DropMenu { get; } = new int[5];
        public float MaxHpScaleMob { get; init; }
        public int MaxHpAdjustMob { get; init; }
        public float AttackScaleMob { get; init; }
        public int AttackAdjustMob { get; init; }
        public float MaxHpScaleBoss { get; init; }
        public int MaxHpAdjustBoss { get; init; }
        public float AttackScaleBoss { get; init; }
        public int AttackAdjustBoss { get; init; }
        [RowOf<KTableNpcDrop>] public int MiddleNpcDropId { get; init; }
        public float MiddleNpcProbability { get; init; }
        [RowOf<KTableNpcDrop>] public int UpsideNpcDropId { get; init; }
        public float UpsideNpcProbability { get; init; }
        public float UpsideHurtNpcProbability { get; init; }
        [RowOf<KTableNpcDrop>] public int UpsideHurtNpc { get; init; }
        public float UpsideNohurtNpcProbability { get; init; }
        [RowOf<KTableNpcDrop>] public int UpsideNohurtNpc { get; init; }

        /// <summary>A drop menu; in the tower a drop list.</summary>
        public int RewardDropId { get; init; }
        [RowOf<KTableDropMenu>] public int LevelFinishReward { get; init; }
        [RowOf<KTableMapDrop>] public int MapDrop { get; init; }
        [RowOf<KTableMonster>] public string MonsterDrop { get; init; } = "";

        /// <summary>The level's chapter; the first one of the table for a level without any.</summary>
        public KTableChapter.Entry? ChapterEntry => chapterEntry ?? KTableManager.GetChapter().Entries.FirstOrDefault();

        public int LevelProgress { get; internal set; }

        public GameMode GameMode => ChapterEntry?.GameMode ?? default;

        public bool IsBossLevel => GameMode switch
        {
            GameMode.Tower => IsNodeLevel,
            GameMode.BossRush => !IsPrepareLevel,
            _ => KTableUtil.BossLvs.Contains(Id),
        };

        public bool IsPrepareLevel => LevelType == 1;

        public bool IsNodeLevel => LevelType == 2;

        public bool IsFinalLevel => ChapterEntry?.FinalLevel?.Id == Id;

        public bool InFinalChapter => ChapterEntry?.IsFinalChapter == true;

        public bool HigherThanKeyLevel => IsFinalLevel;

        public IReadOnlyList<string> GetMaps() => Map;

        public IReadOnlyList<int> GetWeights() => WeightMap;

        /// <summary>Every map that the level may be played on, empty names included.</summary>
        public IReadOnlyList<string> GetAllMaps() => [.. KTableManager.GetMapDropByID(MapDrop)?.Map ?? [], .. Map];

        internal void Init(KTableChapter.Entry chapter, int progress)
        {
            chapterEntry = chapter;
            LevelProgress = progress;
        }
    }
}
