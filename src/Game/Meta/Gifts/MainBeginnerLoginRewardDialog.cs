/*
 * Claims today's login gift on creation, then lets the player unwrap it with a short animation
 * before the claim dialog shows what it was. canGetReward ties the steps together: OnCreate sets
 * it, ShowDay uses it to find today's card, and PlayGetRewardAnim clears it. Closing while it is
 * set goes through the same animation first.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Player.Season;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Gifts;

/// <summary>
/// The gifts of the first days. Today's is in the record as soon as the dialog opens, and is unpacked when the player taps
/// it or leaves.
/// </summary>
public sealed class MainBeginnerLoginRewardDialog : KGameDialogBase<MainBeginnerLoginRewardView>
{
    private const string TakeClip = "take";

    /// <summary>
    /// Filled by the claim in OnCreate and kept until OpenItemClaimDlg shows it after the
    /// animation.
    /// </summary>
    private readonly List<GameItem> rewardList = [];
    private PickRewardResultCode getRewardResult;
    private LoginRewardDay? todayView;

    /// <summary>Today's gift was given by this dialog and is still wrapped.</summary>
    private bool canGetReward;

    public override ResBar ResBarMask => ResBar.ResNone;

    private static LoginReward Gifts => UserData.Current.LoginReward;

    public override void OnConfirmKey() => OnClose();

    protected override void OnCreate()
    {
        base.OnCreate();
        // Asked before the claim, and kept, because from then on the gift counts as received in
        // the record.
        canGetReward = Gifts.CanGetLoginReward();
        if (canGetReward)
            getRewardResult = Gifts.GetLoginReward(rewardList);
        GameUtils.AddListener(view.btnCollect, () => PlayGetRewardAnim(closeDialog: false));
    }

    protected override void Refresh()
    {
        var rows = KTableManager.GetBeginnerLoginReward().Entries;
        GameUtils.CreateWithTemplate(rows.SkipLast(1), view.rewardTemplate, view.days, ShowDay);
        // The last day has a fixed card of its own, and gets the index it has in the whole table.
        // The table must hold at least one row.
        ShowDay(rows[^1], view.lastDayView, rows.Count - 1);
        view.btnCollect.Node.SetActive(canGetReward);
        view.txtTomorrow.Node.SetActive(!canGetReward);
    }

    protected override void OnClose()
    {
        if (canGetReward)
            PlayGetRewardAnim(closeDialog: true);
        else
            CloseDialog();
    }

    private void ShowDay(KTableBeginnerLoginReward.Entry row, LoginRewardDay day, int index)
    {
        // The count already includes today's claimed gift. With a count of 3, index 2 is wrapped,
        // 0 and 1 are taken, and later ones are still to come. Without a wrapped gift, -1 matches
        // no card and all three are taken.
        var wrapped = canGetReward ? Gifts.GetLoginRewardCount() - 1 : -1;
        day.Show(row, index < Gifts.GetLoginRewardCount() && index != wrapped, index == wrapped);
        // Redraws come by here again, and a card that is already today's keeps the listener it
        // has.
        if (index != wrapped || day == todayView)
            return;

        todayView = day;
        GameUtils.SetListener(day.Node.Get<Button>()!, () => PlayGetRewardAnim(closeDialog: false));
    }

    private void PlayGetRewardAnim(bool closeDialog)
    {
        if (!canGetReward)
            return;

        // Cleared before the clip starts, so that a second tap cannot play it again or open the
        // claim dialog twice.
        canGetReward = false;
        var inputLock = new InputLock(this);
        // Relies on an earlier Refresh, in which ShowDay has found today's card.
        var clips = todayView!.Node.Get<ClipPlayer>()!;
        clips.Play(TakeClip);
        this.Delay(clips.LengthOf(TakeClip), () =>
        {
            inputLock.Dispose();
            if (closeDialog)
                CloseDialog();
            else
                Redraw();
            OpenItemClaimDlg();
        });
    }

    private void OpenItemClaimDlg() => ItemClaimDialog.Show(
        getRewardResult, rewardList, "TID_CODE_COLLECT_BEGEINNER_LOGIN_REWARD_TITLE",
        "TID_CODE_COLLECT_BEGEINNER_LOGIN_REWARD_DESC", playPendingAnim: false);
}

[Layout("Main_Beginner_Login_Reward_Dialog")]
public sealed class MainBeginnerLoginRewardView : DialogViewBase
{
    public required Node days;
    public required LoginRewardDay rewardTemplate;
    public required LoginRewardDay lastDayView;
    public required Button btnCollect;
    public required Text txtTomorrow;
    public required Button btnClose;
}
