using Varrowmede.Player;

namespace Varrowmede.Runtime.Events;

/// <summary>Changes of the player's record.</summary>
public static class UserDataEvents
{
    public sealed class CurrencyCountChanged : KGameEventBaseNoDefaultCreate<CurrencyCountChanged>
    {
        public ItemChangedInfo Info;

        public static CurrencyCountChanged Create(in ItemChangedInfo info) =>
            Create(info, static (made, value) => made.Info = value);
    }

    /// <summary>The count of an item changed that is no currency.</summary>
    public sealed class PlayerBagChanged : KGameEventBaseNoDefaultCreate<PlayerBagChanged>
    {
        public ItemChangedInfo info;

        public static PlayerBagChanged Create(in ItemChangedInfo info) =>
            Create(info, static (made, value) => made.info = value);
    }

    public sealed class OnTalentUpgradedEvent : KGameEventBase<OnTalentUpgradedEvent>
    {
        public int talentId;

        public static OnTalentUpgradedEvent Create(int talentId) =>
            Create(talentId, static (made, value) => made.talentId = value);
    }

    public sealed class OnBattlePassIdChanged : KGameEventBase<OnBattlePassIdChanged>;

    /// <summary>The bound social accounts changed. Sent without an object.</summary>
    public sealed class OnSocialInfosChanged : KGameEventBase<OnSocialInfosChanged>;

    /// <summary>The player reached a new chapter. Sent without an object.</summary>
    public sealed class OnToNextChapter : KGameEventBase<OnToNextChapter>;

    /// <summary>The whole record was loaded again.</summary>
    public sealed class UserDataLoaded : KGameEventBase<UserDataLoaded>;

    /// <summary>Save the record now and tell whether that worked.</summary>
    public sealed class SaveImmediately : KGameEventBaseNoDefaultCreate<SaveImmediately>
    {
        public Action<bool>? onFinished;

        public static SaveImmediately Create(Action<bool>? callback) =>
            Create(callback, static (made, value) => made.onFinished = value);
    }
}
