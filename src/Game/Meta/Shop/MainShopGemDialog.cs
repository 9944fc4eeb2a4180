using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Shop;

/// <summary>Sells gems, or home coins. The player lands here whenever something costs more gems than he has.</summary>
public sealed class MainShopGemDialog : KGameDialogBase<MainShopGemView>
{
    private string continuePopDialogName = "";
    private GemShopStyle style;
    private Tracking.IapSlot slot;

    public override ResBar ResBarMask => ResBar.ResBarGem;

    public override bool CloseByMask => style.HasFlag(GemShopStyle.CloseByMask) || base.CloseByMask;

    /// <param name="continuePopDialogName">The pop-up that goes on after a purchase; empty: none.</param>
    public static void Show(string continuePopDialogName, Tracking.IapSlot slot, GemShopStyle style) => KUIManager.Instance
        .PushDialog<MainShopGemDialog>(Dialog.Main_Shop_Gem_Dialog)
        ?.Init(slot, continuePopDialogName, style | GemShopStyle.Package | GemShopStyle.Gem);

    public static void ShowCoinShop(string continuePopDialogName, GemShopStyle style) => KUIManager.Instance
        .PushDialog<MainShopGemDialog>(Dialog.Main_Shop_Gem_Dialog)
        ?.Init(Tracking.IapSlot.UNKNOW, continuePopDialogName, style | GemShopStyle.Coin);

    /// <summary>The gem and coin counters only tell their number here: the shop is open already.</summary>
    public override ResBarStyle GetResBarStyle(ResBar rb) =>
        rb is ResBar.ResBarGem or ResBar.ResBarCoin ? ResBarStyle.Universal : base.GetResBarStyle(rb);

    public void Init(Tracking.IapSlot from, string popup, GemShopStyle wanted)
    {
        (slot, continuePopDialogName, style) = (from, popup, wanted);
        var sellsCoins = style.HasFlag(GemShopStyle.Coin);
        view.txtTitle.Value = GameUtils.Localization(sellsCoins ? "TID_UI_COINS" : "TID_UI_GEM_QUICK_PURCHASE");
        view.itemGemBig.Node.SetActive(false);
        view.itemCoinBig.Node.SetActive(false);
        if (sellsCoins)
            InitCoin();
        else
            InitGem();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        var events = GetEventComp();
        events.Listen<GameEvents.IAPSuccess>(purchase =>
        {
            purchase.callback?.Invoke(continuePopDialogName);
            purchase.callback = null;
        });
        events.Listen<GameEvents.IAPFail>(failure => KCommonMessageDialog.OneBtnStandard(
            null, GameUtils.Localization("TID_CODE_PURCHASE_FAILED_DESC", failure.msg), canCloseByMask: false,
            canCloseByBackKey: true, (_, box) => box.CloseDialog(), overlay: false));
        events.Listen<GameEvents.OnRewardedVideoAdClosed>(film =>
        {
            if (film.isRewarded && film.slot == RvSlot.COIN && style.HasFlag(GemShopStyle.Coin))
                InitCoin();
        });
    }

    private void InitGem() => GameUtils.CreateWithTemplate(
        KTableManager.GetIapStore().Entries.Where(row => row.Type == IapItemType.GEM).OrderBy(row => row.RecommendOrder),
        view.itemGemBig, view.subParentBig, (row, item, _) => item.UpdateIcon(row, slot));

    private void InitCoin() => GameUtils.CreateWithTemplate(
        KTableManager.GetShop().Entries.OrderBy(row => row.Order),
        view.itemCoinBig, view.subParentBig, (row, item, _) => item.UpdateIcon(row, KGameRuntime.Instance.UserData));
}

[Layout("Main_Shop_Gem_Dialog")]
public sealed class MainShopGemView : DialogViewBase
{
    public required Text txtTitle;
    public required Button btnClose;
    public required Node subParentBig;
    public required ShopItemGem itemGemBig;
    public required ShopItemCoin itemCoinBig;
}
