/*
 * Shows one chest by comparing the day's points with the points it needs and by whether it was
 * claimed. Show may run again at any time, so it starts or stops the idle clip only when needed.
 * Taps go to the caller with this view, which can then have PlayOpening run the opening clip.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Season;

/// <summary>A chest above the bar of a day's points.</summary>
public sealed class DailyMissionRewardItemView : View
{
    private const string Idle = "daily_mission_reward_box_idle";
    private const string Up = "daily_mission_reward_box_up";

    public required Button getBtn;
    public required Text activityNum;
    public required Node claimedObj;

    /// <summary>It can be opened.</summary>
    public required Node readyObj;


    private ClipPlayer Anim => getBtn.Node.Get<ClipPlayer>()!;

    public void PlayOpening(Action finished) => Anim.Play(Up, finished);

    public void Show(
        KTableDailyMissionReward.Entry row, int points, bool isClaimed,
        Action<KTableDailyMissionReward.Entry, DailyMissionRewardItemView> press)
    {
        var isReached = points >= row.DailyRewardPoint;
        var isReady = isReached && !isClaimed;
        activityNum.Value = $"{row.DailyRewardPoint}";
        var chest = getBtn.Node.Get<Image>()!;
        // The last entry of the reward table gets the royal chest, so the order of the table
        // matters.
        chest.Address = row == KTableManager.GetDailyMissionReward().Entries[^1] ? "ui/icon-chest-royal" : "ui/icon-chest";
        chest.IsGrey = !isReached;
        // A chest that is not reached yet still takes presses, so the press callback must tell the
        // cases apart.
        getBtn.Interactable = !isClaimed;
        claimedObj.SetActive(isClaimed);
        readyObj.SetActive(isReady);
        // A clip that runs is left alone, so a repeated Show neither restarts the idle clip nor
        // cuts off the opening one. When the chest is no longer ready, only the idle clip is
        // stopped.
        if (isReady && !Anim.IsPlaying)
            Anim.Play(Idle);
        else if (!isReady && Anim is { IsPlaying: true, Current: Idle })
            Anim.Stop();
        GameUtils.SetListener(getBtn, () => press(row, this));
    }
}
