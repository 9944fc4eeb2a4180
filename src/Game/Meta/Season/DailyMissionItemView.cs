/*
 * Fills one row of the mission list from a mission's table entry, its count and its state. Show
 * sets all the widgets anew on each call, so a row can be shown again for another state or
 * mission. It decides nothing about rewards: taps go back to the caller through the two callbacks.
 */
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player.Season;
using Varrowmede.Util;

namespace Varrowmede.Meta.Season;

/// <summary>A mission of the day.</summary>
public sealed class DailyMissionItemView : View
{
    private const float Pale = 0.5f;

    public required Image icon;
    public required Text nameTxt;
    public required Text aicivityNumTxt;
    public required Slider progressBar;
    public required Text progressTxt;
    public required Button claimBtn;
    public required Button gotoBtn;
    public required Node claimedObj;

    public void Show(
        DailyMission.Progress mission, Action<KTableDailyMission.Entry, Rect> claim, Action<KTableDailyMission.Entry> go)
    {
        var (row, count, state) = mission;
        var isClaimed = state == DailyMission.State.Claimed;
        Node.Get<Image>()!.Address = isClaimed ? "ui/panel-sunken" : "ui/card";
        icon.Address = row.Icon;
        GameUtils.SetAlpha(icon, isClaimed ? Pale : 1);
        nameTxt.Value = GameUtils.Localization(row.MissionDesc, row.TypeParam);
        GameUtils.SetAlpha(nameTxt, isClaimed ? Pale : 1);
        aicivityNumTxt.Value = $"+{row.ActivityPoint}";
        // The cast comes before the division, as whole numbers would give 0 until the target is
        // reached; 3 of 4 gives 0.75.
        progressBar.Value = (float)count / row.TypeParam;
        progressBar.Fill!.Address = state == DailyMission.State.Inprogress ? "ui/bar-fill-amber" : "ui/bar-fill-green";
        progressTxt.Value = $"{count}/{row.TypeParam}";
        // Finish, Inprogress and Claimed each switch on one of these three nodes, so no two are
        // seen together.
        claimBtn.Node.SetActive(state == DailyMission.State.Finish);
        gotoBtn.Node.SetActive(state == DailyMission.State.Inprogress);
        claimedObj.SetActive(isClaimed);
        // The button's place is read at the tap, not now, so the caller gets where it is by then.
        GameUtils.SetListener(claimBtn, () => claim(row, claimBtn.Rect));
        GameUtils.SetListener(gotoBtn, () => go(row));
    }
}
