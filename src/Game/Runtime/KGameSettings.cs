/*
 * Keeps the player's switches and language in the device's Preferences, with no copy in fields, so
 * every read goes to the store or, for the language, to KLocalizationManager. A switch's setter
 * saves the new value and then notifies the listeners of its event. Init has to run before that,
 * since it ties each event to a factory that reads the current state.
 */
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Storage;
using Varrowmede.Platform;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Runtime;

/// <summary>
/// The player's switches on this device. Whoever listens to one of <see cref="KSettingEvents"/> learns its state at once
/// and every change after that.
/// </summary>
public sealed class KGameSettings : Singleton<KGameSettings>
{
    private const string Sound = "k.st.sound";
    private const string Music = "k.st.music";
    private const string Shake = "k.st.shake";
    private const string Notification = "k.notif.game.state";
    private const string Authorization = "k.notif.sys.state";
    private const string Language = "k.st.lang";

    private static Preferences Stored => Host.Current.Service<Preferences>();

    public bool SoundEnabled
    {
        get => IsOn(Sound);
        set => Switch<KSettingEvents.SoundEnabled>(Sound, value);
    }

    public bool MusicEnabled
    {
        get => IsOn(Music);
        set => Switch<KSettingEvents.MusicEnabled>(Music, value);
    }

    public bool ShakeEnabled
    {
        get => IsOn(Shake);
        set => Switch<KSettingEvents.ShakeEnabled>(Shake, value);
    }

    public bool NotificationEnabled
    {
        get => IsOn(Notification);
        set
        {
            // With nothing stored the getter already answers true, so setting true on a fresh
            // device neither writes nor notifies.
            if (value != NotificationEnabled)
                Switch<KSettingEvents.NotificationEnabled>(Notification, value);
        }
    }

    public NotificaionAuthorization SysNotificaionAuthorization
    {
        // Reads -1, NotDetermined, until an answer is stored. No event goes with this value, so
        // its setter only stores.
        get => (NotificaionAuthorization)Stored.GetInt(Authorization, (int)NotificaionAuthorization.NotDetermined);
        set
        {
            if (value != SysNotificaionAuthorization)
                Store(Authorization, (int)value);
        }
    }

    /// <summary>The language of all texts. One that the game does not speak becomes English.</summary>
    public string CurrentLanguage
    {
        get => KLocalizationManager.Instance.CurrentLang;
        set
        {
            KLocalizationManager.Instance.CurrentLang = value;
            // Stores what the getter answers, not the value passed in, because the manager may
            // have put English in its place.
            Stored.Set(Language, CurrentLanguage);
            Stored.Save();
        }
    }

    /// <summary>The language chosen last, or else that of the device.</summary>
    public static string GetSavedLanguage() => Stored.GetText(Language, KPlatformUtils.GetSystemLanguage());

    public void Init()
    {
        // Writes 1 only where the key is absent, so a switch turned off earlier, stored as 0,
        // stays off after a restart.
        foreach (var key in (string[])[Sound, Music, Shake])
        {
            if (!Stored.Has(key))
                Stored.Set(key, 1);
        }

        var events = GetEventComp();
        events.DefineProperty(() => KSettingEvents.SoundEnabled.Create(SoundEnabled));
        events.DefineProperty(() => KSettingEvents.MusicEnabled.Create(MusicEnabled));
        events.DefineProperty(() => KSettingEvents.ShakeEnabled.Create(ShakeEnabled));
        events.DefineProperty(() => KSettingEvents.NotificationEnabled.Create(NotificationEnabled));
    }

    /// <summary>
    /// An absent key counts as on, which is how notifications start on though Init writes nothing
    /// for them. Any stored number but 1 is off.
    /// </summary>
    private static bool IsOn(string key) => Stored.GetInt(key, 1) == 1;

    private static void Store(string key, int value)
    {
        Stored.Set(key, value);
        Stored.Save();
    }

    private void Switch<TEvent>(string key, bool value)
        where TEvent : KGameEventWithoutPriority
    {
        // Storing comes first: the factories from Init read the stored value, so notifying earlier
        // would hand listeners the old state.
        Store(key, value ? 1 : 0);
        GetEventComp().NotifyProperty<TEvent>();
    }
}
