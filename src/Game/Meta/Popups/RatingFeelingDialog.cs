using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Popups;

/// <summary>Asks once in each version whether the player likes the game. Who closes it doesn't want to be asked.</summary>
public sealed class RatingFeelingDialog : KGameDialogBase<RatingView>
{
    public override ResBar ResBarMask => ResBar.ResNone;

    /// <summary>It comes unasked, so whoever presses a key meant something else.</summary>
    public override void OnConfirmKey() { }

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.btnReject, OnClose);
        GameUtils.AddListener(view.btnAccept, () => Answer(likesIt: true));
    }

    protected override void OnClose() => Answer(likesIt: false);

    private void Answer(bool likesIt)
    {
        if (IsClosing)
            return;

        UserData.Current.RateState = likesIt ? 1 : -1;
        CloseDialog();
        if (likesIt && KTableUtil.GameConfig.AndroidUpdateUrl != "")
            new RateUsDialog().Open();
        else if (likesIt)
            GameUtils.Prompt("TID_RATING_THANKS");
    }
}

/// <summary>Asks who likes the game to say so where others look for one.</summary>
public sealed class RateUsDialog : KGameDialogBase<RatingView>
{
    public RateUsDialog() => DialogName = Dialog.Rate_Us_Dialog;

    public override ResBar ResBarMask => ResBar.ResNone;

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.btnReject, OnClose);
        GameUtils.AddListener(view.btnAccept, () =>
        {
            GetEventComp().Send<GameEvents.DoRating>();
            OnClose();
        });
    }
}

[Layout("Rating_Feeling_Dialog", "Rate_Us_Dialog")]
public sealed class RatingView : DialogViewBase
{
    public required Button btnReject;
    public required Button btnAccept;
    public required Button btnClose;
}
