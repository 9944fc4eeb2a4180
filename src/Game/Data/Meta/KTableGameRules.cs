namespace Varrowmede.Data.Meta;

/// <summary>Pages that explain rules. No screen shows them so far.</summary>
public sealed class KTableGameRules : KTable<int, KTableGameRules.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        public int Order { get; init; }
        public int Ignore { get; init; }
        [TextId] public string Title { get; init; } = "";
        [TextId] public string Info { get; init; } = "";
        public string Resource { get; init; } = "";
        public string IntroType { get; init; } = "";

        /// <summary>The level from which it is shown.</summary>
        public int ShowLevel { get; init; }
    }
}
