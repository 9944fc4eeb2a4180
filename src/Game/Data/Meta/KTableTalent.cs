namespace Varrowmede.Data.Meta;

/// <summary>The levels of every talent. The levels of one talent share a group and rise in the file.</summary>
public sealed class KTableTalent : KTable<int, KTableTalent.Entry>
{
    public const int ByItself = 1;
    public const int OnFlick = 2;
    public const int OnDoubleTap = 3;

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

        /// <summary>
        /// When the skill works: <see cref="ByItself"/> now and then, <see cref="OnFlick"/> of the stick, <see cref="OnDoubleTap"/>,
        /// or 0: always.
        /// </summary>
        public int Mode { get; init; }
        public float Cd { get; init; }

        public List<Entry> GetTalentsWithSameGroupId() =>
            [.. KTableManager.GetTalent().Entries.Where(talent => talent.TalentGroup == TalentGroup)];

        public bool IsMaxLevel() => TalentLevel >= GetTalentsWithSameGroupId()[^1].TalentLevel;
    }
}
