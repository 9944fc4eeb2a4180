namespace Varrowmede.Data;

/// <summary>The languages on offer, in the order of the choice.</summary>
public sealed class KTableLang : KTable<string, KTableLang.Entry>
{
    public sealed class Entry : KTableEntry
    {
        /// <summary>The game's code of the language: EN.</summary>
        public string Id { get; init; } = "";

        /// <summary>The language's name in itself.</summary>
        public string Desc { get; init; } = "";
    }
}
