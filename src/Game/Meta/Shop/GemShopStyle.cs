namespace Varrowmede.Meta.Shop;

/// <summary>What the gem shop shows and how it closes.</summary>
[Flags]
public enum GemShopStyle
{
    None = 0,

    /// <summary>A tap beside the shop closes it.</summary>
    CloseByMask = 1,
    ShowTitle = 2,

    /// <summary>For who asks for the shop: open it at once, without another offer first.</summary>
    QuickBuy = CloseByMask,
    Package = 1024,
    Gem = 2048,
    Coin = 4096,
}
