using System.Numerics;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Shop;

/// <summary>Asks whether the missing way to the next level of the season's pass is worth some gems.</summary>
public sealed class MainShopPopupDialog(int cost, Func<UserData, CostOperation> speedUp, Action<CostOperation> callback)
    : KGameDialogBase<MainShopPopupView>
{
    public override ResBar ResBarMask => ResBar.ResBarGem;

    /// <param name="speedupCost">In gems.</param>
    /// <param name="speedUp">Takes the gems and gives the experience.</param>
    /// <param name="callback">Hears how that went, once, if the player wanted it.</param>
    public static void ShowBuyBattlePassDialog(
        int speedupCost, Func<UserData, CostOperation> speedUp, Action<CostOperation> callback) =>
        new MainShopPopupDialog(speedupCost, speedUp, callback).Open();

    protected override void OnCreate()
    {
        base.OnCreate();
        view.btnBuy.content!.Value = Currency.ShowCurrencyCount(cost);
        GameUtils.AddListener(view.btnBuy.button, () =>
        {
            var origin = new Vector3(view.btnBuy.icon!.Rect.GetCentre(), 0);
            var result = UserData.Current.WithFlyAnim(origin, speedUp);
            GemShortage.Offer(this, result, Tracking.IapSlot.UNKNOW, GemShopStyle.None);
            CloseDialog();
            callback(result);
        });
    }
}

[Layout("Main_Shop_Popup_Dialog")]
public sealed class MainShopPopupView : DialogViewBase
{
    public required ComplexButtonBinder btnBuy;
}
