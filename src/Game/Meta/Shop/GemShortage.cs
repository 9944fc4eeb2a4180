using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Meta.Shop;

/// <summary>Leads a player who could not pay to the gem shop.</summary>
public static class GemShortage
{
    public static void Offer(KComponentBase screen, CostOperation result, Tracking.IapSlot slot, GemShopStyle style)
    {
        if (result.Is(CostOperation.Result.COST_NOT_ENOUGH))
            screen.GetEventComp().Send(GameEvents.ShowShopGem.Create(slot, result.CostNotEnoughInfo.LackCount, style));
    }
}
