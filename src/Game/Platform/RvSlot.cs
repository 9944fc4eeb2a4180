using Varrowmede.Runtime.Events;

namespace Varrowmede.Platform;

/// <summary>The places that offer a film for a reward.</summary>
public enum RvSlot
{
    DEFAULT,
    COIN,
    POWER,
    ENERGY,
    REVIVE,
    BAR,
    LOTTERY,
    NPC,
    DAILY_REWARD,
    COUNT,
}

public static class RvSlotExtensions
{
    /// <summary>Whether a film is ready for a place.</summary>
    public static bool HasFilm(this KGameEventComponent events, RvSlot slot)
    {
        var isReady = false;
        events.Send(GameEvents.IsRvAvailable.Create(slot, (answer, _) => isReady = answer));
        return isReady;
    }
}
