using Varrowmede.Protocol;

namespace Varrowmede.Data.Meta;

/// <summary>What may happen in the town on a day: a little story with two ways out of it.</summary>
public sealed class KTableDailyEvent : KTable<int, KTableDailyEvent.Entry>
{
    /// <summary>What a new player meets first, in this order.</summary>
    public IReadOnlyList<Entry> Beginner { get; private set; } = [];

    /// <summary>What chance may draw from. An event without a place can only be asked for by its id.</summary>
    public IEnumerable<Entry> Placed => Entries.Where(row => row.Location != BuildingType.NULL);

    public override void AfterTablesLoaded() =>
        Beginner = [.. Entries.Where(row => row.IsBeginner).OrderBy(row => row.Id)];

    public sealed class Entry : KTableEntry
    {
        /// <summary>The flag of what happens to a player only once.</summary>
        public const int Once = 8192;

        public int Id { get; init; }
        public string Name { get; init; } = "";

        /// <summary>The sum of 1 beginner, 2 regular, 4 special, 8192 once.</summary>
        public int Type { get; init; }

        /// <summary>A kind of building, or a fixed place of the map.</summary>
        public BuildingType Location { get; init; }
        public int StoryId { get; init; }
        public float Weight { get; init; }
        public int Variety { get; init; }
        [Asset] public string EventImage { get; init; } = "";
        [TextId] public string EventTitle { get; init; } = "";
        [TextId] public string EventContent { get; init; } = "";

        /// <summary>The ways out; one without a text is not offered.</summary>
        [TextId] public string[] EventResolve { get; } = ["", ""];

        /// <summary>What comes of each.</summary>
        [TextId] public string[] EventProcessDesc { get; } = ["", ""];
        [RowOf<KTableItem>] public int[] RewardId { get; } = new int[2];
        public int[] RewardNum { get; } = new int[2];

        public bool IsBeginner => (Type & 1) != 0;

        /// <summary>Never drawn by chance.</summary>
        public bool IsRegular => (Type & 2) != 0;

        public bool IsOnce => (Type & Once) != 0;

        public bool IsRare => Variety == 1;
    }
}
