using Varrowmede.Util;

namespace Varrowmede.Data.Battle;

/// <summary>What a card changes about a battle in the guild's cellars.</summary>
public enum GuildDungeonEventType
{
    NONE,
    ENHANCE_CURRENCY_COUNT,
    ENHANCE_ITEM_COUNT,
    ENHANCE_ALL_REWARD_COUNT,

    /// <summary>One more skill to choose.</summary>
    EX_SKILL,

    /// <summary>A better hero.</summary>
    EX_PROPERTY,

    /// <summary>More points for the guild.</summary>
    ENHANCE_POINT,
}

/// <summary>The cards of which one decides how a battle in the guild's cellars goes.</summary>
public sealed class KTableGuildDungeonEvent : KTable<int, KTableGuildDungeonEvent.Entry>
{
    /// <summary>A card drawn by weight, or null when there is none.</summary>
    public Entry? Random() =>
        Entries.Count == 0 ? null : Entries[GameUtils.RandomIndexByWeight([.. Entries.Select(row => row.Weight)])];

    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";

        /// <summary>Stands on the card.</summary>
        [TextId] public string EventTitle { get; init; } = "";

        /// <summary>What it does.</summary>
        [TextId] public string Title { get; init; } = "";
        public int Quality { get; init; }
        [Asset] public string Image { get; init; } = "";
        public int Weight { get; init; }
        public int SeverFlag { get; init; }
        public GuildDungeonEventType EventType { get; init; }

        /// <summary>The factor or the value.</summary>
        public float EventParamA { get; init; }

        /// <summary>The name of a property, or for how long the guild has it.</summary>
        public string EventParamB { get; init; } = "";
    }
}
