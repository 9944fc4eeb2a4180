using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Meta.Shop;

/// <summary>Decides what is offered to a player who lacks gems. As there are no packages, that is always the gem shop.</summary>
public sealed class KPackageLogic : KLogicBase
{
    protected override void registerEvents() => GetEventComp().Listen<GameEvents.ShowShopGem>(wish =>
        MainShopGemDialog.Show("", wish.slot, wish.type));
}
