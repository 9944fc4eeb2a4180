/*
 * Shows the missions of the day, and the chests along a bar of points. Refresh draws both lists
 * from DailyMission, while the points shown are kept apart: they rise when the event for arrived
 * points comes, so they can lag behind the points held. Claim takes a mission's points and lets
 * them fly. Press opens a chest with the input locked, or else shows its contents in a bubble for
 * a while.
 */
using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Player.Season;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Meta.Season;

/// <summary>The missions of the day, and the chests that their points open.</summary>
public sealed class DailyMissionDialog : KGameDialogBase<DailyMissionView>
{
    private const float CountSeconds = 0.4f;
    private const float ShowBubbleTime = 2;

    public override ResBar ResBarMask => ResBar.ResNone;

    protected override float RefreshInterval => 1;

    private static DailyMission Missions => UserData.Current.DailyMission;

    /// <summary>
    /// Taken to be in rising order of points, since ShareOf measures the bar by the last one.
    /// </summary>
    private static IReadOnlyList<KTableDailyMissionReward.Entry> Chests => KTableManager.GetDailyMissionReward().Entries;

    protected override void OnCreate()
    {
        base.OnCreate();
        view.panel.Add<ShrinkToList>();
        Missions.GetDailyMissionRecord();
        // Without seconds the label shows the number at once instead of counting up.
        ShowPoints(Missions.GetDailyMissionActivityPoint(), seconds: 0);
        GetEventComp().Listen<GameEvents.UserResSyncResume>(arrived =>
        {
            // Other resources send this event too; just the points of the day move the bar.
            if (arrived.itemId == Currency.DAILY_ACTIVITY_POINT)
                ShowPoints(Missions.GetDailyMissionActivityPoint(), CountSeconds);
        });
    }

    protected override void Refresh()
    {
        var points = Missions.GetDailyMissionActivityPoint();
        // A fall, as from 80 to 0, is shown at once. A rise is left to the event in OnCreate, so
        // that the number doesn't run ahead of the points still flying.
        if (points < view.currentActivityNum.current)
            ShowPoints(points, seconds: 0);
        GameUtils.CreateWithTemplate(Chests, view.missionRewardItemViewTemplate, view.rewardParent, (row, box, _) =>
        {
            // A chest stands at its share of the bar: with the last chest at 100 points and a bar
            // 600 wide, one for 40 points stands at 240.
            box.Node.Rect!.AnchoredPosition = new Vector2(view.activityProgressBar.Rect.Size.X * ShareOf(row.DailyRewardPoint), 0);
            box.Show(row, points, Missions.IsRewardClaimed(row), Press);
        });
        // Sorted by the order of the states first, and by the table's Order among equals.
        GameUtils.CreateWithTemplate(
            Missions.GetOpenMissions().OrderBy(mission => mission.State).ThenBy(mission => mission.Row.Order),
            view.missionTemplate, view.missionParent, (mission, row, _) => row.Show(mission, Claim, GotoMission));
    }

    /// <summary>
    /// The table needs at least one chest, with points above 0. Beyond the last chest the share
    /// stays at 1: 120 of 100 still fills the bar just once.
    /// </summary>
    private static float ShareOf(int points) => Math.Clamp((float)points / Chests[^1].DailyRewardPoint, 0, 1);

    private void ShowPoints(int points, float seconds)
    {
        if (seconds > 0)
            view.currentActivityNum.AnimTo(points, seconds);
        else
            view.currentActivityNum.Set(points);
        // Starts from where the bar stands now, so points that arrive during a count go on from
        // there.
        Tween.Of(view.activityProgressBar.Value, ShareOf(points), seconds, share => view.activityProgressBar.Value = share).Run(this);
    }

    private void Claim(KTableDailyMission.Entry mission, Rect from)
    {
        // If nothing was claimed, there is no sound and nothing flies.
        if (!Missions.ClaimDailyMission(mission.Id))
            return;

        KAudio.Instance.PlaySound("reward_claim");
        GetEventComp().Send(GameEvents.PlayFlyItem.Create(
            mission.ActivityPoint, Currency.DAILY_ACTIVITY_POINT, from.GetCentre(), view.currencyImgTran.GetCentre(),
            FlyCurveType.RandomCircle, isFadeAway: true));
    }

    private void GotoMission(KTableDailyMission.Entry mission)
    {
        var events = KGameRuntime.Instance.GetEventComp();
        // The workshop is a page of the menu, not a dialog, so it takes another event. Either way
        // this dialog closes at the end.
        if (mission.Type == DailyMissionType.BUILD_EQUIP)
        {
            events.Send(GameEvents.SwitchMenuPage.Create(MainPageType.WORKSHOP));
        }
        else
        {
            // Types without a line of their own lead to the forge.
            events.Send(GameEvents.GotoDialog.Create(mission.Type switch
            {
                DailyMissionType.NORMAL_LEVEL => GameEvents.GotoDialogType.NormalLevel,
                DailyMissionType.HARD_LEVEL => GameEvents.GotoDialogType.MasterLevel,
                DailyMissionType.UPGRADE_EQUIP => GameEvents.GotoDialogType.Equipment,
                DailyMissionType.GACHA or DailyMissionType.IAP => GameEvents.GotoDialogType.Shop,
                DailyMissionType.BUY_COIN => GameEvents.GotoDialogType.ShopCoin,
                DailyMissionType.VIDEO => GameEvents.GotoDialogType.Rv,
                DailyMissionType.EVENT => GameEvents.GotoDialogType.Event,
                _ => GameEvents.GotoDialogType.Forge,
            }));
        }

        CloseDialog();
    }

    /// <summary>Opens a chest, or shows for a while what is in one that is still shut.</summary>
    private void Press(KTableDailyMissionReward.Entry row, DailyMissionRewardItemView box)
    {
        // Filled by ClaimDailyMissionReward when it succeeds; otherwise the contents are shown
        // instead.
        var rewards = new List<GameItem>();
        if (Missions.ClaimDailyMissionReward(row, rewards))
        {
            // Holds input back until the chest has opened. PlayOpening must call back, since the
            // lock is released there.
            var inputLock = new InputLock(this);
            KAudio.Instance.PlaySound("activity_reward");
            box.PlayOpening(() =>
            {
                inputLock.Dispose();
                ItemClaimDialog.Show(rewards, "TID_UI_ITEM_CLAIM_TITLE", " ", playPendingAnim: false);
            });
            return;
        }

        ShowContent(row, box.getBtn.Rect);
    }

    private void ShowContent(KTableDailyMissionReward.Entry row, Rect chest)
    {
        // Item ids and amounts are paired by position, and the longer list is cut to the shorter.
        // Unknown items and amounts of 0 are left out, so the lookup below finds a row.
        GameUtils.CreateWithTemplate(
            row.DailyReward.Zip(row.DailyRewardNum).Where(reward => KTableManager.GetItem().Has(reward.First) && reward.Second > 0),
            view.itemTemplate, view.itemParent, (reward, icon, _) => icon.UpdateIcon(
                ItemIconCom.STANDARD_NO_FRAME, KTableManager.GetItemByID(reward.First)!, new GameItem(reward.First, reward.Second),
                ItemIconAction.NULL));
        var size = view.bubbleObj.Size;
        var place = chest.GetCentre() - new Vector2(0, size.Y);
        // Keeps half a bubble free at the right edge: on a screen 1080 wide, a bubble of 300 goes
        // no further than 930.
        place.X = Math.Min(place.X, Host.Display.Size.X - (size.X / 2));
        view.bubbleObj.Node.WorldPosition = new Vector3(place, 0);
        view.bubbleObj.Node.SetActive(true);
        // Stops the wait of an earlier press, which would hide the bubble too soon: with presses
        // at 0 and 1.5 it would go at 2 instead of 3.5. The sequence runs on the same bubbleObj so
        // that it can be found here.
        Tween.Kill(view.bubbleObj);
        new Sequence().Wait(ShowBubbleTime).Then(() => view.bubbleObj.Node.SetActive(false)).Run(view.bubbleObj);
    }
}

[Layout("Daily_Mission_Dialog")]
public sealed class DailyMissionView : DialogViewBase
{
    public required Node panel;

    /// <summary>Where points fly.</summary>
    public required Rect currencyImgTran;
    /// <summary>
    /// Refresh reads its current number to tell whether the points have fallen.
    /// </summary>
    public required AnimatedChangeLabel currentActivityNum;
    public required Slider activityProgressBar;
    public required Node rewardParent;
    public required DailyMissionRewardItemView missionRewardItemViewTemplate;

    /// <summary>Tells what is in a chest that is still shut.</summary>
    public required Rect bubbleObj;
    public required Node itemParent;
    public required ItemIcon itemTemplate;
    public required Node missionParent;
    public required DailyMissionItemView missionTemplate;
    public required Button btnClose;
}
