namespace Varrowmede.Data.Meta;

/// <summary>The technologies of the workshop.</summary>
public sealed class KTableTechnology : KTable<TechType, KTableTechnology.Entry>
{
    public IEnumerable<Entry> SortedEntries => Entries.OrderBy(tech => tech.Order);

    /// <summary>What a level of the workshop opens.</summary>
    public List<Entry> GetUnlockedTechByWorkshopLevel(int workshopLevel) =>
        [.. SortedEntries.Where(tech => tech.UnlockWorkshopLv == workshopLevel)];

    public sealed class Entry : KTableEntry
    {
        public TechType Id { get; init; }
        public string Name { get; init; } = "";
        [Asset] public string Icon { get; init; } = "";
        public int UnlockWorkshopLv { get; init; }
        public int MaxLevel { get; init; }
        [TextId] public string Title { get; init; } = "";
        [TextId] public string Desc { get; init; } = "";
        [TextId] public string UpDesc { get; init; } = "";

        /// <summary>How the effect is written; the percent format takes it times 100.</summary>
        [TextId] public string UpUnit { get; init; } = "";
        public int Order { get; init; }
    }
}
