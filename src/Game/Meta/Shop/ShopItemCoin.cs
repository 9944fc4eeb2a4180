using System.Globalization;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Shop;

/// <summary>Home coins for gems, or for a film as long as films are left today.</summary>
public sealed class ShopItemCoin : View
{
    public required Text txtName;
    public required Image imgIcon;
    public required Button btnPurchase;
    public required Node imgDiscount;
    public required Node rvRoot;
    public required Node gemRoot;
    public required Text txtDiscount;
    public required Text txtItemNum;
    public required Text txtCostNum;
    public required Text rvRemainTimesTxt;

    private KTableShop.Entry entry = null!;
    private UserData userData = null!;

    private KoraTimerRunner Timers => Node.GetOrAdd<KoraTimerRunner>();

    /// <summary>The coins of a row: so many hours of income.</summary>
    public static int AmountOf(KTableShop.Entry row, UserData player) =>
        player.CalcAdjustCurrencyOutputNum(Currency.COIN, row.Param);

    public void UpdateIcon(KTableShop.Entry row, UserData player)
    {
        (entry, userData) = (row, player);
        KLocalizeLabel.SetText(txtName, row.Titile);
        imgIcon.Address = row.Icon;
        imgDiscount.SetActive(row.OffNum != 0);
        txtDiscount.Value = GameUtils.Localization(
            "TID_CODE_SHOP_OFF", $"{(row.OffNum * 100).ToString("0.##", CultureInfo.InvariantCulture)}%");
        txtItemNum.Value = GameUtils.ToLocalizedString(AmountOf(row, player), "N0");
        txtCostNum.Value = GameUtils.ToLocalizedString(row.CostGemNum);
        Timers.Unschedule(UpdateForm);
        UpdateForm(null);
        if (row.Type == ShopType.RV_COIN)
            Timers.Schedule(1, UpdateForm);
    }

    /// <summary>Films come and go, and a new day brings new ones.</summary>
    private void UpdateForm(KoraTimerRunner.ScheduleTimer? timer)
    {
        var hasFilms = entry.Type == ShopType.RV_COIN && userData.IsCoinRvAvailable();
        var isReady = false;
        if (hasFilms)
            KGameEventComponent.Create(Node).Send(GameEvents.IsRvAvailable.Create(RvSlot.COIN, (answer, _) => isReady = answer));

        rvRemainTimesTxt.Node.Parent!.SetActive(hasFilms);
        rvRemainTimesTxt.Value = GameUtils.Localization(
            "TID_CODE_AD_NUM_LEFT", KTableUtil.GameConfig.BarAdNum - userData.GetRvCount(RvSlot.COIN));
        rvRoot.SetActive(isReady);
        gemRoot.SetActive(!isReady);
        GameUtils.SetListener(btnPurchase, isReady ? WatchFilm : AskForGems);
    }

    private void WatchFilm() => KGameEventComponent.Create(Node).Send(GameEvents.ShowRv.Create(RvSlot.COIN));

    private void AskForGems() =>
        KUIManager.Instance.PushDialog<MainShopCoinDialog>(Dialog.Main_Shop_Coin_Dialog)?.Init(entry);
}
