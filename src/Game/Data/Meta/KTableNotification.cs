namespace Varrowmede.Data.Meta;

/// <summary>With what words players are asked whether the system may remind them, by the occasion.</summary>
public sealed class KTableNotification : KTable<string, KTableNotification.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public string Id { get; init; } = "";
        [TextId] public string Desc { get; init; } = "";
        [Asset] public string Image { get; init; } = "";

        /// <summary>Occasions of a group rest together after one of them has asked.</summary>
        public int Group { get; init; }
        [TextId] public string Title { get; init; } = "";
    }
}
