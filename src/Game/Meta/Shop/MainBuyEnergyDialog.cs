using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Engine.Timing;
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
    private long openTimeStamp;
    private int energyBuyPrice;

    public override ResBar ResBarMask => ResBar.ResBarGem | ResBar.ResBarEnergy;

    private static UserData Player => KGameRuntime.Instance.UserData;

    private KoraTimerRunner Timers => Node.GetOrAdd<KoraTimerRunner>();

    public static void ShowBuyEnergyDialog() =>
        KUIManager.Instance.PushDialog<MainBuyEnergyDialog>(Dialog.Main_Buy_Energy_Dialog)?.InitBuyEnergy();

    public void InitBuyEnergy()
    {
        openTimeStamp = TimeUtils.ServerTimestamp;
        energyBuyPrice = UserData.GetEnergyBuyPrice(Player.GetEnergyBuyTimes());
        view.btnBuy.content!.Value = Currency.ShowCurrencyCount(energyBuyPrice);
        view.txtEnergy.Value = Currency.ShowCurrencyCount(KTableUtil.GameConfig.BuyEnergyNum);
        view.rvEnergy.Value = Currency.ShowCurrencyCount(KTableUtil.GameConfig.EnergyAdDrop);
        ShowFilm();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.btnBuy.button, Buy);
        Timers.Schedule(1, _ => ShowNextEnergy(), callOnInit: true);
    }

    protected override void OnClose()
    {
        base.OnClose();
        GetEventComp().Send(NotificationEvents.RequestAuthorization.Create(
            NotificationEvents.RequestAuthorization.Type.ByNotificationId, "empty_energy"));
    }

    /// <summary>Offers a film, or tells why there is none.</summary>
    private void ShowFilm()
    {
        if (!Player.IsEnergyRvAvailable())
        {
            view.ShowFilmButton(isReady: true);
            GameUtils.SetListener(view.rvBtn.button, () => GetEventComp().Send(GameEvents.PromptShowText.Create(
                GameUtils.Localization("TID_CODE_AD_NO_CHANCE_TODAY"))));
            Timers.Schedule(1, WaitForTomorrow, callOnInit: true);
            return;
        }

        var isReady = false;
        GetEventComp().Send(GameEvents.IsRvAvailable.Create(RvSlot.ENERGY, (answer, _) => isReady = answer));
        view.ShowFilmButton(isReady);
        view.rvDesc.Value = isReady
            ? GameUtils.Localization(
                "TID_CODE_AD_NUM_LEFT", KTableUtil.GameConfig.EnergyAdNum - Player.GetRvCount(RvSlot.ENERGY))
            : GameUtils.Localization("TID_CODE_AD_UNPREPARED_TIPS");
        GameUtils.SetListener(view.rvBtn.button, () =>
        {
            GetEventComp().Send(GameEvents.ShowRv.Create(RvSlot.ENERGY));
            OnClose();
        });
    }

    /// <summary>A new day brings films and the first price again.</summary>
    private void WaitForTomorrow(KoraTimerRunner.ScheduleTimer timer)
    {
        if (Player.IsEnergyRvAvailable())
        {
            timer.Stop();
            InitBuyEnergy();
            return;
        }

        view.rvDesc.Value = GameUtils.Localization(
            "TID_CODE_LOTTERY_FREE_INTERVAL", DateUtils.FormatChangingDuration(Player.NextResetTime()));
    }

    private void ShowNextEnergy()
    {
        var energy = Player.GetEnergy(out var max, out var left);
        view.slrEnergy.Value = max == 0 ? 0 : MathF.Min(1, (float)energy / max);
        view.txtNext.Value = energy >= max
            ? GameUtils.Localization("TID_UI_ENERGY_FULL")
            : GameUtils.Localization("TID_UI_ENERGY_NEXT", $"{left / 60:D2}:{left % 60:D2}");
    }

    private void Buy()
    {
        var origin = new Vector3(view.btnBuy.icon!.Rect.GetCentre(), 0);
        var result = Player.WithFlyAnim(origin, player => player.BuyEnergyWithGems(openTimeStamp, energyBuyPrice));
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
