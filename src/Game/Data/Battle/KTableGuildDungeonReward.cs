namespace Varrowmede.Data.Battle;

/// <summary>The gifts that all members of a guild may take when its points have reached a score. The scores rise.</summary>
public sealed class KTableGuildDungeonReward : KTable<int, KTableGuildDungeonReward.Entry>
{
    public sealed class Entry : KTableEntry
    {
        /// <summary>The player's record keeps by it which gifts he has taken.</summary>
        public int Id { get; init; }
        public string Title { get; init; } = "";
        public int Score { get; init; }
        [RowOf<KTableDropMenu>] public int LevelDrop { get; init; }
    }
}
