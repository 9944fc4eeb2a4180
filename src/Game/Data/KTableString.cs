namespace Varrowmede.Data;

/// <summary>Every text that a player reads, in the current language.</summary>
public sealed class KTableString : KTable<string, KTableString.Entry>
{
    public override void AfterTablesLoaded()
    {
        foreach (var text in Entries)
            text.Value = text.Value.Replace(@"\\n", "\n").Replace(@"\n", "\n").Replace("\\\"", "\"");
    }

    public sealed class Entry : KTableEntry
    {
        public string Id { get; init; } = "";

        /// <summary>A note of the author.</summary>
        public string Name { get; init; } = "";

        /// <summary>May hold {0} and {1} for what the game fills in, and \n for a new line.</summary>
        public string Value { get; set; } = "";
    }
}
