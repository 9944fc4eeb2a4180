using Varrowmede.Protocol;

namespace Varrowmede.Data.Battle;

/// <summary>The levels of the chapters that are played level by level.</summary>
public sealed class KTableChapterLevel : KTable<int, KTableChapterLevel.Entry>
{
    public sealed class Entry : RoomRow, IRoomEntry, IChestLevel
    {
        private KTableChapter.Entry? chapterEntry;

        [RowOf<KTableChapter>] public int ChapterId { get; init; }

        /// <summary>1: preparation, 2: a boss level of the tower, others: ordinary.</summary>
        public int LevelType { get; init; }
        [Asset] public string BgRes { get; init; } = "";

        /// <summary>Its own ground; without it that of the chapter.</summary>
        [Asset] public string Terrain { get; init; } = "";
        public int LevelExp { get; init; }

        /// <summary>Coins of the whole level, spread over its monsters.</summary>
        public int CoinNum { get; init; }

        /// <summary>In event modes: the level's coins in hours of income.</summary>
        public float CoinNumCorrectionFactor { get; init; }

        /// <summary>0: the drop menus are rolled and spread over the monsters; others: they are not.</summary>
        public int DropType { get; init; }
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

        internal void Init(KTableChapter.Entry chapter, int progress)
        {
            chapterEntry = chapter;
            LevelProgress = progress;
        }
    }
}
