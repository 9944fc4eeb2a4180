/*
 * Confirms the exchange of gems for the coins of one shop row. Refresh works out the amount
 * through ShopItemCoin, the same calculation the shop cell uses, and keeps it; Buy then credits
 * that kept amount, so the player gets the number he was shown.
 */
using System.Numerics;
using Varrowmede.Data.Meta;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Shop;

/// <summary>Asks whether the player wants an offer of home coins for its gems.</summary>
public sealed class MainShopCoinDialog(KTableShop.Entry row) : KGameDialogBase<MainShopCoinView>
{
    /// <summary>
    /// Set by Refresh and read by Buy; it is 0 until the first refresh.
    /// </summary>
    private int amount;

    public override ResBar ResBarMask => ResBar.ResBarGem | ResBar.ResBarCoin;

    private static UserData Player => UserData.Current;

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.btnBuy.button, Buy);
    }

    protected override void Refresh()
    {
        amount = ShopItemCoin.AmountOf(row, Player);
        view.txtDesc.Value = GameUtils.Localization("TID_CODE_BUY_COIN", GameUtils.Localization(row.Titile));
        view.txtItemNum.Value = GameUtils.ToLocalizedString(amount, "N0");
        view.imgReward.Address = row.Icon;
        view.btnBuy.content!.Value = GameUtils.ToLocalizedString(row.CostGemNum);
    }

    private void Buy()
    {
        // Closing comes first, so the dialog goes away whether the gems suffice or not. The view
        // is still read below for the start of the flight.
        CloseDialog();
        // A balance equal to the cost is enough; only less than that ends in the prompt.
        if (Player.GetGem() < row.CostGemNum)
        {
            GameUtils.Prompt("TID_CODE_GEM_COIN_NO");
            return;
        }

        var origin = new Vector3(view.imgReward.Rect.GetCentre(), 0);
        Player.WithFlyAnim(origin, player => player.BuyCurrenyWithGem(row.CostGemNum, Currency.COIN, amount));
    }
}

[Layout("Main_Shop_Coin_Dialog")]
public sealed class MainShopCoinView : DialogViewBase
{
    public required Text txtDesc;
    public required Text txtItemNum;
    public required Image imgReward;
    public required Button btnClose;
    public required ComplexButtonBinder btnBuy;
}
