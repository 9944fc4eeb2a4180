using Varrowmede.Meta.Shop;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Ui;

// Questions whose green button pays with gems. A player who has too few is led to the gem shop.
public sealed partial class KCommonMessageDialog
{
    private static readonly ColoredButton[] Offer =
        [new(ButtonName.BTN_BLUE, "TID_UI_CANCEL"), new(ButtonName.BTN_GREEN, "TID_CODE_AGREE")];

    private static UserData Player => UserData.Current;

    /// <summary>Offers a missing currency for gems.</summary>
    public static void ShowBuyCurrencyWithGem(string description, GameItem lack, int gemCost, Action? onSucc) =>
        ShowOffer(
            description, overlay: false, Tracking.IapSlot.UNKNOW,
            player => player.BuyCurrenyWithGem(gemCost, lack.ItemId), onSucc);

    /// <summary>
    /// Offers to finish at once what a building makes. It follows the price, and closes when the thing is done.
    /// </summary>
    /// <param name="description">{0} is the price.</param>
    /// <param name="sync">The building, as the events of production name it.</param>
    public static void SpeedUpGemDialog(
        string description, Tracking.IapSlot slot, Func<UserData, CostOperation> costGemAction, Action? onSucc,
        int sync) =>
        ShowOffer(description, overlay: true, slot, costGemAction, onSucc)?.SpeedUp(description, sync);

    private static KCommonMessageDialog? ShowOffer(
        string description, bool overlay, Tracking.IapSlot slot, Func<UserData, CostOperation> pay, Action? onSucc)
    {
        return Create(null, description, canCloseByMask: false, canCloseByBackKey: false, OnAnswered, overlay, Offer);

        void OnAnswered(ButtonName button, KCommonMessageDialog box)
        {
            if (button == ButtonName.BTN_GREEN)
            {
                var result = pay(Player);
                GemShortage.Offer(box, result, slot, GemShopStyle.CloseByMask);
                if (result.Is(CostOperation.Result.OK))
                    onSucc?.Invoke();
            }

            box.CloseDialog();
        }
    }

    private void SpeedUp(string description, int sync)
    {
        var events = GetEventComp();
        events.Listen<GameEvents.SyncProduceProgress>(sent =>
        {
            if (sent.syncId == sync)
                ShowPrice(description, Player.CalcSpeedUpCost(sent.produceInfo.TotalRemainTime));
        });
        events.Listen<GameEvents.SyncGemCost>(sent =>
        {
            if (sent.syncId != sync)
                return;

            ShowPrice(description, sent.value);
            if (sent.value < 1)
                CloseDialog();
        });
        events.Listen<GameEvents.OnProduceStartOrComplete>(sent =>
        {
            if (sent.syncId == sync && !sent.start)
                CloseDialog();
        });
    }

    private void ShowPrice(string description, int gems) => view.messageLabel.Value =
        GameUtils.Localization(description, GameUtils.Localization(Currency.COUNT_FORMAT_TID, gems));
}
