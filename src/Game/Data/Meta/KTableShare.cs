namespace Varrowmede.Data.Meta;

/// <summary>What the pictures look like that players show to others, by the occasion.</summary>
public sealed class KTableShare : KTable<string, KTableShare.Entry>
{
    public const int ImagePlayerCount = 2;

    public sealed class Entry : KTableEntry
    {
        public string Id { get; init; } = "";

        /// <summary>Of several occasions the lowest is told, and one by lot of those that are equal.</summary>
        public int Order { get; init; }

        /// <summary>The picture of each of the first heroes; others look as they always do.</summary>
        [Column("image_player01", "image_player02"), Asset] public string[] ImagePlayer { get; } = new string[ImagePlayerCount];
        [TextId] public string Title { get; init; } = "";
        [TextId] public string Desc { get; init; } = "";

        /// <summary>What stands beside the hero.</summary>
        [Asset] public string FrRes { get; init; } = "";
    }
}
