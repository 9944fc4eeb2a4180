namespace Varrowmede.Runtime.Events;

/// <summary>Occasions on which dialogs may open by themselves.</summary>
public enum PopupCondition
{
    NONE,
    MAIN_DIALOG,
    COMPLETE_FIGHT,
    ENTER_GAME,
    SHOP_IN,
    EVENT_IN,
    BAG_IN,
    PREPARE_IN,
    TALENT_IN,
    WORKSHOP_IN,
}

public static partial class GameEvents
{
    /// <summary>Open the dialogs of an occasion, one after the other.</summary>
    public sealed class TriggerPopup : KGameEventBaseNoDefaultCreate<TriggerPopup>
    {
        public PopupCondition condition;
        public object? args;
        public Action? onFinish;

        public static TriggerPopup Create(PopupCondition condition, object? args, Action? onFinish = null) =>
            Create((condition, args, onFinish), static (made, v) => (made.condition, made.args, made.onFinish) = v);
    }

    /// <summary>A dialog that opened by itself is closed; the next may come.</summary>
    public sealed class PopupContinuePop : KGameEventBase<PopupContinuePop>
    {
        public string dialogName = "";

        public static PopupContinuePop Create(string dialogName) =>
            Create(dialogName, static (made, value) => made.dialogName = value);
    }
}
