/*
 * Shows the player's energy, the gem price and the film offer, and turns a tap into a purchase or
 * a request for a film. Each refresh stores the time and price it displays, and Buy hands that
 * same pair to the player data, so the order names the deal on screen. Buying and watching both
 * end in OnClose, which also asks for permission to send notifications. The view holds the widgets
 * and swaps the two film buttons.
 */
using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Shop;

/// <summary>Energy for gems, at a price that grows with every purchase of the day, or for a film.</summary>
public sealed class MainBuyEnergyDialog : KGameDialogBase<MainBuyEnergyView>
{
    /// <summary>
    /// Server time and gem price as of the last refresh. They are set together and belong together:
    /// Buy sends both, so a refresh has to come before a purchase.
    /// </summary>
    private long shownAt;
    private int shownPrice;

    public override ResBar ResBarMask => ResBar.ResBarGem | ResBar.ResBarEnergy;

    /// <summary>Energy grows, and a new day brings films and the first price again.</summary>
    protected override float RefreshInterval => 1;

    private static UserData Player => UserData.Current;

    public static void ShowBuyEnergyDialog() => new MainBuyEnergyDialog().Open();

    protected override void OnCreate()
    {
        base.OnCreate();
        view.txtEnergy.Value = Currency.ShowCurrencyCount(KTableUtil.GameConfig.BuyEnergyNum);
        view.rvEnergy.Value = Currency.ShowCurrencyCount(KTableUtil.GameConfig.EnergyAdDrop);
        GameUtils.AddListener(view.btnBuy.button, Buy);
        GameUtils.AddListener(view.rvBtn.button, WatchFilm);
    }

    protected override void Refresh()
    {
        (shownAt, shownPrice) = (TimeUtils.ServerTimestamp, UserData.GetEnergyBuyPrice(Player.GetEnergyBuyTimes()));
        view.btnBuy.content!.Value = Currency.ShowCurrencyCount(shownPrice);
        ShowFilm();
        ShowNextEnergy();
    }

    protected override void OnClose()
    {
        // Buy and WatchFilm call OnClose themselves, so the request for authorization follows a
        // purchase or a film as well as a plain close.
        base.OnClose();
        GetEventComp().Send(NotificationEvents.RequestAuthorization.Create(
            NotificationEvents.RequestAuthorization.Type.ByNotificationId, "empty_energy"));
    }

    /// <summary>Offers a film, or tells why there is none.</summary>
    private void ShowFilm()
    {
        if (!Player.IsEnergyRvAvailable())
        {
            // With no film left, rvBtn stays visible instead of rvGrayBtn, because rvBtn is the
            // one that OnCreate gave a listener: a tap then gets the prompt in WatchFilm.
            view.ShowFilmButton(isReady: true);
            view.rvDesc.Value = GameUtils.Localization(
                "TID_CODE_LOTTERY_FREE_INTERVAL", DateUtils.FormatChangingDuration(Player.NextResetTime()));
            return;
        }

        var isReady = GetEventComp().HasFilm(RvSlot.ENERGY);
        view.ShowFilmButton(isReady);
        view.rvDesc.Value = isReady
            ? GameUtils.Localization(
                "TID_CODE_AD_NUM_LEFT", KTableUtil.GameConfig.EnergyAdNum - Player.GetRvCount(RvSlot.ENERGY))
            : GameUtils.Localization("TID_CODE_AD_UNPREPARED_TIPS");
    }

    private void WatchFilm()
    {
        // The button is also visible when no film is left, so availability has to be asked again
        // here.
        if (!Player.IsEnergyRvAvailable())
        {
            GameUtils.Prompt("TID_CODE_AD_NO_CHANCE_TODAY");
            return;
        }

        GetEventComp().Send(GameEvents.ShowRv.Create(RvSlot.ENERGY));
        OnClose();
    }

    private void ShowNextEnergy()
    {
        var energy = Player.GetEnergy(out var max, out var left);
        // The zero test avoids a division by a maximum of 0, the cast keeps the fraction, and Min
        // holds the bar at full when energy exceeds the maximum: 30 of 20 gives 1, not 1.5.
        view.slrEnergy.Value = max == 0 ? 0 : MathF.Min(1, (float)energy / max);
        // Minutes and seconds, two digits each: 125 left reads 02:05. Hours are not split off, so
        // 3725 reads 62:05.
        view.txtNext.Value = energy >= max
            ? GameUtils.Localization("TID_UI_ENERGY_FULL")
            : GameUtils.Localization("TID_UI_ENERGY_NEXT", $"{left / 60:D2}:{left % 60:D2}");
    }

    private void Buy()
    {
        var origin = new Vector3(view.btnBuy.icon!.Rect.GetCentre(), 0);
        var result = Player.WithFlyAnim(origin, player => player.BuyEnergyWithGems(shownAt, shownPrice));
        GemShortage.Offer(this, result, Tracking.IapSlot.BUY_ENERGY, GemShopStyle.CloseByMask);
        OnClose();
    }
}

[Layout("Main_Buy_Energy_Dialog")]
public sealed class MainBuyEnergyView : DialogViewBase
{
    public required Button btnClose;
    public required Text txtNext;
    public required Slider slrEnergy;
    public required Text txtEnergy;
    public required ComplexButtonBinder btnBuy;
    public required Text rvEnergy;
    public required Text rvDesc;
    public required ComplexButtonBinder rvBtn;
    public required ComplexButtonBinder rvGrayBtn;

    public void ShowFilmButton(bool isReady)
    {
        rvBtn.Node.SetActive(isReady);
        rvGrayBtn.Node.SetActive(!isReady);
    }
}
