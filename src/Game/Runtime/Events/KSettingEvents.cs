namespace Varrowmede.Runtime.Events;

/// <summary>The player's switches, as observable properties: a new listener learns their present state at once.</summary>
public static class KSettingEvents
{
    public sealed class SoundEnabled : KGameEventBase<SoundEnabled>
    {
        public bool enabled;

        public static SoundEnabled Create(bool enabled) => Create(enabled, static (made, value) => made.enabled = value);
    }

    public sealed class MusicEnabled : KGameEventBase<MusicEnabled>
    {
        public bool enabled;

        public static MusicEnabled Create(bool enabled) => Create(enabled, static (made, value) => made.enabled = value);
    }

    public sealed class ShakeEnabled : KGameEventBase<ShakeEnabled>
    {
        public bool enabled;

        public static ShakeEnabled Create(bool enabled) => Create(enabled, static (made, value) => made.enabled = value);
    }

    public sealed class NotificationEnabled : KGameEventBase<NotificationEnabled>
    {
        public bool enabled;

        public static NotificationEnabled Create(bool enabled) =>
            Create(enabled, static (made, value) => made.enabled = value);
    }
}
