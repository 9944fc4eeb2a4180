using Varrowmede.Platform;

namespace Varrowmede.Runtime.Events;

public static partial class GameEvents
{
    /// <summary>Ask whether a place can show a film now. The answer comes before the send returns.</summary>
    public sealed class IsRvAvailable : KGameEventBaseNoDefaultCreate<IsRvAvailable>
    {
        public RvSlot slot;

        /// <summary>Hears whether there is one, and a reason, which is empty.</summary>
        public Action<bool, string> callback = (_, _) => { };

        public static IsRvAvailable Create(RvSlot slot, Action<bool, string> cb) =>
            Create((slot, cb), static (made, v) => (made.slot, made.callback) = v);
    }

    public sealed class ShowRv : KGameEventBaseNoDefaultCreate<ShowRv>
    {
        public RvSlot slot;

        /// <summary>Wait for a film that is not there yet.</summary>
        public bool waiting;

        /// <summary>Hears whether the film was seen to its end.</summary>
        public Action<bool>? closeCallBack;

        public static ShowRv Create(RvSlot val, bool waiting = false, Action<bool>? closeCallBack = null) => Create(
            (val, waiting, closeCallBack), static (made, v) => (made.slot, made.waiting, made.closeCallBack) = v);
    }

    /// <summary>A film is over. Whoever asked for it grants its reward if it was seen to its end.</summary>
    public sealed class OnRewardedVideoAdClosed : KGameEventBase<OnRewardedVideoAdClosed>
    {
        public RvSlot slot;
        public bool isRewarded;

        /// <summary>Films that the place has shown to their end.</summary>
        public int watchCount;

        public static OnRewardedVideoAdClosed Create(RvSlot slot, int left, bool isRewarded) => Create(
            (slot, left, isRewarded), static (made, v) => (made.slot, made.watchCount, made.isRewarded) = v);
    }

    /// <summary>Sound off while an advert plays, and on again after it.</summary>
    public sealed class UpdateAudioByAd : KGameEventBaseNoDefaultCreate<UpdateAudioByAd>
    {
        public bool on;

        public static UpdateAudioByAd Create(bool on) => Create(on, static (made, value) => made.on = value);
    }
}
