/*
 * A shop cell that gives home coins for gems or for a film. UpdateIcon binds it to a row and a
 * player, and Refresh then redraws name, discount, amount and price from these two. ShowFilm
 * decides which of the two payments is visible, and Purchase follows that visible state. The gem
 * way goes through MainShopCoinDialog, which asks before it spends.
 */
using System.Globalization;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Shop;

/// <summary>Home coins for gems, or for a film as long as films are left today.</summary>
public sealed class ShopItemCoin : PartBase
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

    /// <summary>
    /// Row and player are unset until UpdateIcon has run; Refresh and Purchase use them without a
    /// test, so binding has to come first.
    /// </summary>
    private KTableShop.Entry entry = null!;
    private UserData userData = null!;

    /// <summary>Films come and go, and a new day brings new ones.</summary>
    protected override float RefreshInterval => 1;

    /// <summary>The coins of a row: so many hours of income.</summary>
    public static int AmountOf(KTableShop.Entry row, UserData player) =>
        player.CalcAdjustCurrencyOutputNum(Currency.COIN, row.Param);

    public void UpdateIcon(KTableShop.Entry row, UserData player)
    {
        (entry, userData) = (row, player);
        Redraw();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(btnPurchase, Purchase);
    }

    protected override void Refresh()
    {
        KLocalizeLabel.SetText(txtName, entry.Titile);
        imgIcon.Address = entry.Icon;
        imgDiscount.SetActive(entry.OffNum != 0);
        // The discount is stored as a fraction: 0.25 reads 25% and 0.125 reads 12.5%. The
        // invariant culture keeps the point as decimal sign in each language.
        txtDiscount.Value = GameUtils.Localization(
            "TID_CODE_SHOP_OFF", $"{(entry.OffNum * 100).ToString("0.##", CultureInfo.InvariantCulture)}%");
        txtItemNum.Value = GameUtils.ToLocalizedString(AmountOf(entry, userData), "N0");
        txtCostNum.Value = GameUtils.ToLocalizedString(entry.CostGemNum);
        ShowFilm();
    }

    private void ShowFilm()
    {
        // Having films left and having one ready are separate. With films left but none ready, the
        // remaining count shows while the cell still sells for gems; only a ready film swaps the
        // button. Rows of another type than RV_COIN sell for gems alone.
        var hasFilms = entry.Type == ShopType.RV_COIN && userData.IsCoinRvAvailable();
        var isReady = hasFilms && GetEventComp().HasFilm(RvSlot.COIN);

        rvRemainTimesTxt.Node.Parent!.SetActive(hasFilms);
        rvRemainTimesTxt.Value = GameUtils.Localization(
            "TID_CODE_AD_NUM_LEFT", KTableUtil.GameConfig.BarAdNum - userData.GetRvCount(RvSlot.COIN));
        rvRoot.SetActive(isReady);
        gemRoot.SetActive(!isReady);
    }

    private void Purchase()
    {
        // The tap goes by what is on screen and not by a new check, so the player gets the payment
        // he saw.
        if (rvRoot.ActiveSelf)
            GetEventComp().Send(GameEvents.ShowRv.Create(RvSlot.COIN));
        else
            new MainShopCoinDialog(entry).Open();
    }
}
