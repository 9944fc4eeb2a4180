namespace Varrowmede.Data.Battle;

/// <summary>The skills that a hero can gain during a run.</summary>
public sealed class KTableSkill : KTable<int, KTableSkill.Entry>
{
    /// <summary>The skills that a chapter brings into the game.</summary>
    public static List<Entry> UnlockSkillList(int chapterId) =>
        [.. KTableManager.GetSkill().Entries.Where(skill => skill.UnlockChapter == chapterId)];

    public sealed class Entry : KTableEntry
    {
        /// <summary>Also the name of the skill's configuration.</summary>
        [Asset("skills/{0}")] public int Id { get; init; }
        public string Name { get; init; } = "";
        [Asset] public string Icon { get; init; } = "";
        [TextId] public string SkillName { get; init; } = "";
        [TextId] public string SkillDesc { get; init; } = "";

        /// <summary>What it does for who has it already; empty where that is the same.</summary>
        [TextId] public string SkillDescAgain { get; init; } = "";

        /// <summary>How often one run may gain it: -1 without limit, 0 never.</summary>
        public int MaxPickTimes { get; init; }

        /// <summary>1: listed among the skills of the run, and may be given away.</summary>
        public int ShowSkill { get; init; }
        [RowOf<KTableChapter>] public int UnlockChapter { get; init; }

        /// <summary>A skill that is never offered together with this one.</summary>
        [RowOf<KTableSkill>(IsDemand = true)] public int[] AgainstSkillId { get; } = new int[1];

        /// <summary>Skills on which it builds: it is offered only to who has one of them, if only from his weapon.</summary>
        [Asset("skills/{0}")] public int[] NeedsSkillId { get; private set; } = [];

        /// <summary>Two skills of one group never stand in the same offer; 0: no group.</summary>
        public int SkillType { get; init; }

        /// <summary>1: it needs what only a run through rooms has, such as a magazine, floors or merchants. 2: it needs a next floor.</summary>
        public int RunOnly { get; init; }
        [Asset("effects/{0}")] public string SkillGainedEffect { get; init; } = "";
        public int SalePrice { get; init; }
    }
}
