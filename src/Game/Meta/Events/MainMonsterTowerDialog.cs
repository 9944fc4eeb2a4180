/*
 * Shows the tower as a scrolling column of floors, with the time left, the rewards of the next
 * floor and the button that starts its battle. OnCreate builds the floors for one season, OnStart
 * scrolls to the player's floor and plays the unlocking if one is pending, and Refresh keeps time,
 * price and rewards current. Floors are counted from 1, and a ProgressId beyond the last one means
 * that all are cleared. A second dialog explains the rewards, or tells that nothing is left to
 * climb.
 */
using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Events;

/// <summary>The tower with all its floors, and the way into the one that the player has reached.</summary>
public sealed class MainMonsterTowerDialog(KTableEvent.Entry entry) : KGameDialogBase<MainMonsterTowerView>
{
    private const float ClimbSeconds = 1;
    /// <summary>
    /// Scrolled distance divided by this gives the turn in radians, so it has to match the gears as
    /// they are drawn.
    /// </summary>
    private const float GearRadius = 84;

    /// <summary>
    /// Runs from the highest floor down, and FloorAt counts on that: of 30 floors, floor 30 is at
    /// index 0 and floor 1 at index 29.
    /// </summary>
    private List<MonsterTowerItemView> shown = [];
    /// <summary>
    /// The season that the floors were built for; Refresh compares it with the current one.
    /// </summary>
    private long season;

    public override ResBar ResBarMask => ResBar.ResBarGem | ResBar.ResBarEnergy;

    protected override float RefreshInterval => 1;

    private static UserData Player => UserData.Current;

    private IReadOnlyList<KTableChapterLevel.Entry> Floors => entry.GetRelatedChapterEntry()?.Levels ?? [];

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.challengeButton.button, () => EventFight.Begin(entry, useTicket: false));
        // The flag is read when the button is pressed, so the help follows the latest Refresh.
        GameUtils.AddListener(view.helpButton, () => new MainMonsterTowerHelpDialog(entry, isAllClear: view.allClear.ActiveSelf).Open());
        if (Player.CheckEventState(entry.Id) is not { } record)
            return;

        season = record.Season;
        // Reversed, because the table counts upwards while the column starts with the top floor.
        GameUtils.CreateWithTemplate(
            Floors.Reverse(), view.floor, view.floors, (floor, item, _) => item.Show(floor, record.ProgressId));
        shown = view.floors.FindAll<MonsterTowerItemView>();
        view.scroll.Scrolled.Add(_ => TurnGears());
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (Player.CheckEventState(entry.Id) is not { } record)
            return;

        Host.Display.Refresh();
        // The mark is read and deleted at once, so the climb is played a single time for each
        // unlocking.
        var isNew = KLocalStorage.GetBool(LSKey.PENDING_MONSTER_TOWER_UNLOCK_ANIM);
        KLocalStorage.Delete(LSKey.PENDING_MONSTER_TOWER_UNLOCK_ANIM);
        if (isNew)
        {
            // The view starts at the floor just cleared and then climbs. At progress 5 it starts
            // at floor 4, opens the gates of 5 and 6, and scrolls to 5 within ClimbSeconds. On the
            // last floor only one gate opens, and beyond it none.
            view.scroll.ScrollTo(FloorAt(record.ProgressId - 1).Node);
            for (var floor = record.ProgressId; floor <= Math.Min(record.ProgressId + 1, Floors.Count); floor++)
                FloorAt(floor).UnlockLevel();
        }

        view.scroll.ScrollTo(FloorAt(record.ProgressId).Node, isNew ? ClimbSeconds : 0);
    }

    protected override void Refresh()
    {
        // The floors are built only once, so the dialog closes when the event ends or another
        // season begins, rather than show old progress.
        if (Player.CheckEventState(entry.Id) is not { } record || record.Season != season)
        {
            CloseDialog();
            return;
        }

        var isAllClear = record.ProgressId > Floors.Count;
        KLocalizeLabel.SetText(view.time, "TID_CODE_LEFT_TIME", DateUtils.FormatFixedDuration(record.RemainSeconds(UserData.ServerTs)));
        KLocalizeLabel.SetText(
            view.txtFloor, "TID_CODE_MONSTER_TOWER_PROGRESS", Math.Min(record.ProgressId, Floors.Count), Floors.Count);
        // Progress counts from 1 and the list from 0. With all 30 floors cleared, progress 31 asks
        // for index 30, finds nothing and leaves the rewards empty.
        var rewards = Floors.ElementAtOrDefault(record.ProgressId - 1) is { } next ? UserData.RewardOfFloor(next, record.Season) : [];
        ItemIcon.ShowAll(rewards, view.itemTemplate, view.itemParent);
        view.challengeButton.Node.SetActive(!isAllClear);
        view.challengeButton.ShowPrice(KTableUtil.GameConfig.MonsterTowerEnergyNum, canPay: true);
        view.allClear.SetActive(isAllClear);
    }

    /// <summary>The highest floor stands first.</summary>
    private MonsterTowerItemView FloorAt(int progress) =>
        shown[Floors.Count - Math.Clamp(progress, 1, Floors.Count)];

    /// <summary>The chains beside the floors run over them.</summary>
    private void TurnGears()
    {
        // A scroll of 84 units turns the gears by one radian. Those on the left get the conjugate,
        // which is the same turn the other way round.
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, view.floors.Rect!.AnchoredPosition.Y / GearRadius);
        var ground = FloorAt(1);
        view.scrollRightTop.Rotation = ground.firstRightGear.Rotation = turn;
        view.scrollLeftTop.Rotation = ground.firstLeftGear.Rotation = Quaternion.Conjugate(turn);
    }
}

[Layout("Main_Monster_Tower_Dialog")]
public sealed class MainMonsterTowerView : DialogViewBase
{
    public required Button btnClose;
    public required Button helpButton;
    public required Text time;
    public required ScrollView scroll;
    public required Node floors;
    public required MonsterTowerItemView floor;
    public required Node scrollLeftTop;
    public required Node scrollRightTop;
    public required Text txtFloor;
    public required Node itemParent;
    public required BagItemIcon itemTemplate;
    public required ComplexButtonBinder challengeButton;
    public required Node allClear;
}

/// <summary>How the tower works and what it gives, or what is left to do for those who stand on its roof.</summary>
public sealed class MainMonsterTowerHelpDialog(KTableEvent.Entry entry, bool isAllClear) : KGameDialogBase<MainMonsterTowerHelpView>
{
    public override ResBar ResBarMask => ResBar.ResNone;

    protected override void OnCreate()
    {
        base.OnCreate();
        // The two parts exclude each other, depending on whether the tower was cleared when the
        // help was opened.
        view.commonRewardsNode.SetActive(!isAllClear);
        ItemIcon.ShowAll(entry.RewardItem, view.reward, view.rewards);
        view.allClear.SetActive(isAllClear);
    }
}

[Layout("Main_Monster_Tower_Help_Dialog")]
public sealed class MainMonsterTowerHelpView : DialogViewBase
{
    public required Button btnClose;
    public required Node commonRewardsNode;
    public required Node rewards;
    public required ItemIcon reward;
    public required Node allClear;
}
