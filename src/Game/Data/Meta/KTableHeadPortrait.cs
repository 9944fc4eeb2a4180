namespace Varrowmede.Data.Meta;

/// <summary>The pictures that players and guilds choose from.</summary>
public sealed class KTableHeadPortrait : KTable<int, KTableHeadPortrait.Entry>
{
    public List<Entry> GetEntryByType(int type) => [.. Entries.Where(portrait => portrait.Type == type)];

    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        [Asset] public string IconResource { get; init; } = "";

        /// <summary>2: a badge for guilds.</summary>
        public int Type { get; init; }
    }
}
