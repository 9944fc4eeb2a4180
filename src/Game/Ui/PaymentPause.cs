using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Ui;

/// <summary>
/// Keeps touches off for a moment after a payment. Otherwise a double click pays twice, and throws away what it has paid
/// first before anybody has seen it. Only coins go quickly: what they raise is raised many times in a row.
/// </summary>
public sealed class PaymentPause : KComponentBase
{
    private const float DoubleClick = 0.35f;

    protected override void OnCreate()
    {
        base.OnCreate();
        var events = GetEventComp();
        events.Listen<UserDataEvents.CurrencyCountChanged>(sent => AfterCost(sent.Info));
        events.Listen<UserDataEvents.PlayerBagChanged>(sent => AfterCost(sent.info));
    }

    private void AfterCost(ItemChangedInfo info)
    {
        if (info.change == ItemEntityChangedType.COST && info.entry.Id != Currency.COIN)
            this.Delay(DoubleClick, new InputLock(this).Dispose);
    }
}
