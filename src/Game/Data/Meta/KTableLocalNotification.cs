namespace Varrowmede.Data.Meta;

public enum LocalNotificationType
{
    NULL,
    REGULAR,
    BUILDING,
    BATTLE,
}

/// <summary>When a reminder has something to say.</summary>
public enum LocalNotificationCondition
{
    NULL,
    FREE_CHEST,
    PACKAGE_APPEAR,
    PACKAGE_TIME,
    DEFAULT,
    BUILDING_DONE,
    TECH_DONE,
    FORGE_DONE,
    ENERGY_FULL,
    EVENT,
}

/// <summary>What the system tells the player while he is away.</summary>
public sealed class KTableLocalNotification : KTable<int, KTableLocalNotification.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";

        /// <summary>REGULAR ones come at fixed times of the day, one at a time.</summary>
        public LocalNotificationType Type { get; init; }
        public LocalNotificationCondition Condition { get; init; }

        /// <summary>The lowest comes first.</summary>
        public int Order { get; init; }
        [TextId] public string TitleAndriod { get; init; } = "";
        [TextId] public string DescAndroid { get; init; } = "";
    }
}
