namespace Varrowmede.Data.Meta;

/// <summary>The pictures that players and guilds choose from.</summary>
public sealed class KTableHeadPortrait : KTable<int, KTableHeadPortrait.Entry>
{
    /// <summary>The type of pictures that guilds choose from; players choose from all.</summary>
    public const int GUILD = 2;

    public List<Entry> GetEntryByType(int type) => [.. Entries.Where(portrait => portrait.Type == type)];

    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        [Asset] public string IconResource { get; init; } = "";

        public int Type { get; init; }
    }
}
