namespace Varrowmede.Runtime.Events;

/// <summary>The player's switches, as observable properties: a new listener learns their present state at once.</summary>
public static class KSettingEvents
{
    public sealed class SoundEnabled : SwitchEvent<SoundEnabled>;

    public sealed class MusicEnabled : SwitchEvent<MusicEnabled>;

    public sealed class ShakeEnabled : SwitchEvent<ShakeEnabled>;

    public sealed class NotificationEnabled : SwitchEvent<NotificationEnabled>;

    public abstract class SwitchEvent<T> : KGameEventBase<T>
        where T : SwitchEvent<T>, new()
    {
        public bool enabled;

        public static T Create(bool enabled) => Create(enabled, static (made, value) => made.enabled = value);
    }
}
