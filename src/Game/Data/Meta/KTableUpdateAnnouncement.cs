namespace Varrowmede.Data.Meta;

/// <summary>News of the versions. Players are told those of the last row, once.</summary>
public sealed class KTableUpdateAnnouncement : KTable<int, KTableUpdateAnnouncement.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";

        /// <summary>0 keeps the news back.</summary>
        public int Show { get; init; }
        [TextId] public string Title { get; init; } = "";
        [TextId] public string Content { get; init; } = "";

        /// <summary>Gifts that come along.</summary>
        [Column("reward_id_{0}"), RowOf<KTableItem>] public int[] RewardId { get; } = new int[2];
        [Column("reward_num_{0}")] public int[] RewardNum { get; } = new int[2];
    }
}
