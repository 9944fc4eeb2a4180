using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Data.Battle;

/// <summary>The chapters of all game modes, with their levels in order.</summary>
public sealed class KTableChapter : KTable<int, KTableChapter.Entry>
{
    /// <summary>From a chapter of the normal mode to its twin of the master mode.</summary>
    public const int MAIN_LINE_CHAPTER_ID_GAP = 1000;

    private readonly Dictionary<GameMode, List<Entry>> groupByType = [];

    public static int ConvertMainlineChapter(GameMode myMode, int myId) => myMode switch
    {
        GameMode.ChapterNormal => myId + MAIN_LINE_CHAPTER_ID_GAP,
        GameMode.ChapterMaster => myId - MAIN_LINE_CHAPTER_ID_GAP,
        _ => 0,
    };

    public IReadOnlyList<Entry> GetChaptersByMode(GameMode mode) => groupByType.GetValueOrDefault(mode) ?? [];

    public Entry? GetFirstChapter(GameMode mode) => GetChaptersByMode(mode).FirstOrDefault();

    public Entry? GetFinalChapter(GameMode mode) => GetChaptersByMode(mode).LastOrDefault();

    public override void AfterTablesLoaded()
    {
        groupByType.Clear();
        foreach (var chapter in Entries)
        {
            groupByType.AddToValueSafe(chapter.GameMode, chapter);
            chapter.ForgetLevels();
        }

        var levels = KTableManager.GetChapterLevel();
        foreach (var level in levels.Entries)
        {
            if (GetEntryByID(level.ChapterId) is { } chapter)
                chapter.Take(level);
            else
                levels.Report(level, $"can not found chapter by level id:{level.Id} and chapter id:{level.ChapterId}");
        }
    }

    public sealed class Entry : KTableEntry
    {
        private readonly List<KTableChapterLevel.Entry> levels = [];

        public int Id { get; init; }
        public string Name { get; init; } = "";
        [TextId] public string ChapterName { get; init; } = "";

        /// <summary>A <see cref="Protocol.GameMode"/>.</summary>
        public int Type { get; init; }

        /// <summary>The ground and scenery that a battle of this chapter loads.</summary>
        [Asset] public string MapResources { get; init; } = "";

        /// <summary>The hero's highest level in a battle, before his own bonus.</summary>
        public int PlayerMaxLevel { get; init; }

        [RowOf<KTableSkillDrop>] public int SkillDrop { get; init; }

        /// <summary>Takes the place of <see cref="SkillDrop"/> in the first rounds of the highest chapter.</summary>
        [RowOf<KTableSkillDrop>] public int UniqueSkillDrop { get; init; }
        public int UniqueSkillDropRounds { get; init; }
        public int UniqueSkillDropMaxLevel { get; init; }
        [Asset] public string Icon { get; init; } = "";
        public int TalentMaxLevel { get; init; }

        /// <summary>What an hour of income is worth, the measure of the shop's coin offers.</summary>
        public int HourCoinNum { get; init; }
        public int NeedDownload { get; init; }
        public int RecommendPower { get; init; }
        public int GuildPointBase { get; init; }
        public int GuildPointScale { get; init; }
        public int Flag { get; init; }
        [RowOf<KTableDropList>] public int DropId { get; init; }

        /// <summary>"item": the id is a drop list; "skill": the id is a pool of skills.</summary>
        public string[] BossTurntableDropType { get; } = new string[4];
        public int[] BossTurntableDropId { get; } = new int[4];
        public int[] BossTurntableDropNum { get; } = new int[4];

        /// <summary>Whoever reaches this floor opens the next chapter.</summary>
        [RowOf<KTableMapTerrain>] public int UnlockFloor { get; init; }

        public GameMode GameMode => (GameMode)Type;

        /// <summary>The ordinary levels in order, without the preparation level.</summary>
        public IReadOnlyList<KTableChapterLevel.Entry> Levels => levels;

        public KTableChapterLevel.Entry? PrepareLv { get; private set; }

        public KTableChapterLevel.Entry? FirstLevel => levels.FirstOrDefault();

        public KTableChapterLevel.Entry? FinalLevel => levels.LastOrDefault();

        public bool IsFinalChapter => KTableManager.GetChapter().GetFinalChapter(GameMode)?.Id == Id;

        /// <summary>The place among the chapters of the mode, from 0.</summary>
        public int Index => KTableManager.GetChapter().groupByType.GetValueOrDefault(GameMode)?.IndexOf(this) ?? -1;

        public KTableChapterLevel.Entry? GetLevelByProgress(int progress) => levels.ElementAtOrDefault(progress - 1);

        internal void ForgetLevels()
        {
            levels.Clear();
            PrepareLv = null;
        }

        internal void Take(KTableChapterLevel.Entry level)
        {
            if (level.IsPrepareLevel && levels.Count == 0)
            {
                PrepareLv = level;
                level.Init(this, 0);
                return;
            }

            levels.Add(level);
            level.Init(this, levels.Count);
        }
    }
}
