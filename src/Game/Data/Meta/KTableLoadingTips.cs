using Varrowmede.Util;

namespace Varrowmede.Data.Meta;

/// <summary>What the player reads while he waits.</summary>
public sealed class KTableLoadingTips : KTable<int, KTableLoadingTips.Entry>
{
    /// <summary>Any tip; nothing when there are none.</summary>
    public string AnyTip() => Entries.Count == 0 ? "" : GameUtils.RandomElement(Entries).En;

    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";

        /// <summary>Seconds of waiting after which it may be shown.</summary>
        public int LoadingTime { get; init; }
        public string En { get; init; } = "";
    }
}
