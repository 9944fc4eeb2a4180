using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Shop;

/// <summary>What a screen that sells for money does with the store's answer. The screen on top has the first word.</summary>
public static class StoreAnswers
{
    /// <param name="popup">The pop-up that goes on after a purchase; empty: none.</param>
    public static void Listen(KComponentBase screen, Func<bool> isSelling, string popup)
    {
        var events = screen.GetEventComp();
        events.Listen<GameEvents.IAPSuccess>(purchase =>
        {
            if (!isSelling())
                return;

            purchase.callback?.Invoke(popup);
            purchase.callback = null;
        });
        events.Listen<GameEvents.IAPFail>(failure =>
        {
            if (!isSelling() || failure.isTold)
                return;

            failure.isTold = true;
            KCommonMessageDialog.Tell(GameUtils.Localization("TID_CODE_PURCHASE_FAILED_DESC", failure.msg));
        });
    }
}
