namespace Varrowmede.Data.Meta;

/// <summary>The levels of every talent. The levels of one talent share a group and rise in the file.</summary>
public sealed class KTableTalent : KTable<int, KTableTalent.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        [TextId] public string TalentName { get; init; } = "";
        public int TalentGroup { get; init; }
        public int TalentLevel { get; init; }
        [Asset] public string TalentIcon { get; init; } = "";
        [TextId] public string TalentText { get; init; } = "";
        [Asset("skills/{0}")] public int TalentSkill { get; init; }

        /// <summary>Gems for the next level.</summary>
        public int UpgradeCost { get; init; }

        /// <summary>When the skill works: 1 by itself, 2 on letting go of the stick, 3 on a double tap, 0 always.</summary>
        public int Mode { get; init; }
        public float Cd { get; init; }

        public List<Entry> GetTalentsWithSameGroupId() =>
            [.. KTableManager.GetTalent().Entries.Where(talent => talent.TalentGroup == TalentGroup)];

        public bool IsMaxLevel() => TalentLevel >= GetTalentsWithSameGroupId()[^1].TalentLevel;
    }
}
