/*
 * One dialog serves as gem shop and as coin shop, and the Coin flag in the style decides which.
 * Show and ShowCoinShop add their own flags to the caller's style and open it. Refresh then fills
 * the same parent from two tables, one of which is filtered down to nothing, and sizes the panel
 * to the goods that are visible.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Shop;

/// <summary>Sells gems, or home coins. The player lands here whenever something costs more gems than he has.</summary>
/// <param name="popup">The pop-up that goes on after a purchase; empty: none.</param>
public sealed class MainShopGemDialog(Tracking.IapSlot slot, string popup, GemShopStyle style)
    : KGameDialogBase<MainShopGemView>
{
    /// <summary>Of the panel without goods, and of a row of them.</summary>
    private const float EmptyHeight = 162;
    private const float RowHeight = 376;

    public override ResBar ResBarMask => ResBar.ResBarGem;

    public override bool CloseByMask => style.HasFlag(GemShopStyle.CloseByMask) || base.CloseByMask;

    /// <summary>
    /// This flag alone picks the title and the goods in Refresh; the Gem and Package flags are not
    /// consulted there.
    /// </summary>
    private bool SellsCoins => style.HasFlag(GemShopStyle.Coin);

    public static void Show(string continuePopDialogName, Tracking.IapSlot slot, GemShopStyle style) =>
        new MainShopGemDialog(slot, continuePopDialogName, style | GemShopStyle.Package | GemShopStyle.Gem).Open();

    /// <summary>
    /// Coins are paid for in gems, so there is no store slot to report and UNKNOW is passed.
    /// </summary>
    public static void ShowCoinShop(string continuePopDialogName, GemShopStyle style) =>
        new MainShopGemDialog(Tracking.IapSlot.UNKNOW, continuePopDialogName, style | GemShopStyle.Coin).Open();

    /// <summary>The gem and coin counters only tell their number here: the shop is open already.</summary>
    public override ResBarStyle GetResBarStyle(ResBar rb) =>
        rb is ResBar.ResBarGem or ResBar.ResBarCoin ? ResBarStyle.Universal : base.GetResBarStyle(rb);

    protected override void Refresh()
    {
        view.txtTitle.Value = GameUtils.Localization(SellsCoins ? "TID_UI_COINS" : "TID_UI_GEM_QUICK_PURCHASE");
        // The filter ignores the row: it lets the whole table through or none of it. The call is
        // made with an empty list too, and the gem call below mirrors it, so just one of the two
        // kinds is supplied.
        GameUtils.CreateWithTemplate(
            KTableManager.GetShop().Entries.Where(_ => SellsCoins).OrderBy(row => row.Order),
            view.itemCoinBig, view.subParentBig, (row, item, _) => item.UpdateIcon(row, UserData.Current));
        GameUtils.CreateWithTemplate(
            KTableManager.GetIapStore().Entries.Where(row => !SellsCoins && row.Type == IapItemType.GEM)
                .OrderBy(row => row.RecommendOrder),
            view.itemGemBig, view.subParentBig, (row, item, _) => item.UpdateIcon(row, slot));
        // Goods stand two to a row, and adding 1 rounds an odd count up: 5 goods make 3 rows and a
        // height of 162 + 3 * 376 = 1290. Inactive children are not counted, and the count has to
        // follow both fills above.
        var rows = (view.subParentBig.Children.Count(goods => goods.ActiveSelf) + 1) / 2;
        view.panel.Rect!.Size = view.panel.Rect.Size with { Y = EmptyHeight + (rows * RowHeight) };
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        StoreAnswers.Listen(this, isSelling: () => true, popup);
    }
}

[Layout("Main_Shop_Gem_Dialog")]
public sealed class MainShopGemView : DialogViewBase
{
    public required Node panel;
    public required Text txtTitle;
    public required Button btnClose;
    public required Node subParentBig;
    public required ShopItemGem itemGemBig;
    public required ShopItemCoin itemCoinBig;
}
