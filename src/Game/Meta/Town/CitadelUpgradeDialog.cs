/*
 * Draws the offer to raise one building by a level, sized to fit its content. Refresh reads the
 * building's next level, fills one row for each cost and each gain, then derives the panel's
 * height from the number of rows. The base class redraws before it moves the map, because the
 * place is shown at a locator inside this layout. NeedRow turns each requirement into either a
 * tick or a button; the button leads to the main building or to Building.OfferMissing.
 */
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town;

/// <summary>What the next level of a building needs and brings, and the button that begins it.</summary>
public sealed class CitadelUpgradeDialog(int buildingId)
    : CitadelPlaceDialog<CitadelUpgradeView>(Building.Of(buildingId)!.Data.Pos)
{
    /// <summary>Of the panel, without what the upgrade needs and brings.</summary>
    private const float EmptyHeight = 420;
    private const float RowHeight = 128;

    /// <summary>Of the box of gains without any. It is never lower than for two.</summary>
    private const float EmptyGainsHeight = 60;
    private const float GainHeight = 64;

    public override ResBar ResBarMask => ResBar.ResBarGem | ResBar.ResBarIron;

    protected override bool ShowsPrice => true;

    private static UserData Player => UserData.Current;

    protected override void OnCreate()
    {
        base.OnCreate();
        // The building is looked up at the tap, not when the dialog is made. The dialog closes
        // only through the callback handed to Upgrade.
        GameUtils.AddListener(view.upgradeBtn, () => Target.Upgrade(_ => OnClose()));
        GetEventComp().Listen<GameEvents.ChangeRobotRootVisible>(sent => view.robotRoot.SetActive(sent.isShow));
    }

    /// <summary>
    /// Looked up anew on each use, so Refresh sees the present level. The id must belong to an
    /// existing building: the mark only silences the compiler.
    /// </summary>
    private Building Target => Building.Of(buildingId)!;

    protected override void Refresh()
    {
        var target = Target;
        // Without a next level there is nothing to offer, and the view keeps what it showed
        // before.
        if (target.NextLevelConfig is not { } next)
            return;

        view.txtTitle.Value = GameUtils.Localization(next.BuildingName);
        view.levelNow.Value = GameUtils.Localization("TID_CODE_BUILDING_LEVEL", target.Level);
        view.levelNext.Value = GameUtils.Localization("TID_CODE_BUILDING_LEVEL", target.Level + 1);
        view.upgradeTime.Value = DateUtils.FormatRoundDuration(next.UpgradeTime);

        var isReached = target.IsNextLevelUnlocked(out var mainLevel);
        // The main building can't wait for its own level, so its row is hidden and takes no height
        // below.
        view.condition.Node.SetActive(target is not BuildingMain);
        view.condition.ShowLevel(mainLevel, isReached, ToUpgradeMain);

        // Drops costs of unknown items or of no amount. ShowCost relies on this, as it reads the
        // item's icon unchecked; the height and the lock use the same list.
        var costs = next.UpgradeCosts.Where(cost => KTableManager.GetItemByID(cost.ItemId) != null && cost.Count > 0).ToList();
        GameUtils.CreateWithTemplate(costs, view.cost, view.costs, (cost, row, _) => row.ShowCost(cost, () => Building.OfferMissing(cost)));

        view.gainsTitle.Value = GameUtils.Localization(target.GainsTitle);
        var gains = target.Gains().ToList();
        GameUtils.CreateWithTemplate(gains, view.gain, view.gains, (figure, row, _) => row.Show(figure));
        var rows = costs.Count + (view.condition.Node.ActiveSelf ? 1 : 0);
        // One gain still gets room for two: 60 + 2 * 64 = 188. With three gains it is 60 + 192 =
        // 252; two costs and the condition then make the panel 420 + 3 * 128 + 252 = 1056 high.
        var gainsHeight = EmptyGainsHeight + (Math.Max(2, gains.Count) * GainHeight);
        view.gainsBox.Rect!.Size = view.gainsBox.Rect.Size with { Y = gainsHeight };
        view.panel.Rect!.Size = view.panel.Rect.Size with { Y = EmptyHeight + (rows * RowHeight) + gainsHeight };
        // Shown if either the level or any cost is lacking. It only sets the picture; the button's
        // listener stays.
        view.upgradeBtnLockImageGo.SetActive(!isReached || !Player.IsCostEnough(costs));
    }

    private void ToUpgradeMain()
    {
        // Taken before closing, so that the callback moves the page that was current at the tap.
        // It is null when the home screen doesn't show the town; then the dialog just closes.
        var town = Town;
        CloseDialog(() => town?.MoveToBuilding(Player.GetBuildingByType(BuildingType.BUILDING_BASE)[0].Id));
    }
}

[Layout("Main_Upgrade_Dialog")]
public sealed class CitadelUpgradeView : CitadelPlaceView
{
    public required Button btnClose;
    public required Text txtTitle, levelNow, levelNext, upgradeTime;
    public required Node panel, robotRoot;
    public required NeedRow condition;
    public required Node costs;
    public required NeedRow cost;

    /// <summary>What gets better.</summary>
    public required Node gainsBox;
    public required Text gainsTitle;
    public required Node gains;
    public required FigureRow gain;
    public required Button upgradeBtn;

    /// <summary>Something is still missing.</summary>
    public required Node upgradeBtnLockImageGo;
}

/// <summary>Something that an upgrade needs: a tick where it is there, else a way to it.</summary>
public sealed class NeedRow : View
{
    public required Image icon;
    public required Text need, have;
    public required Node tick;
    public required Button btnGet;

    private static UserData Player => UserData.Current;

    public void ShowLevel(int mainLevel, bool isReached, Action goThere)
    {
        need.Value = GameUtils.Localization(
            isReached ? "TID_CODE_UPGRADE_BASE_LEVEL" : "TID_CODE_UPGRADE_BASE_LEVEL_RED", mainLevel);
        have.Value = GameUtils.Localization("TID_CODE_BUILDING_LEVEL", Player.MainBuildingLevel);
        Show(isReached, goThere);
    }

    /// <summary>
    /// The item must be in the table, which Refresh makes sure of.
    /// </summary>
    public void ShowCost(GameItem item, Action get)
    {
        icon.Address = KTableManager.GetItemByID(item.ItemId)!.Icon;
        need.Value = CostView.Coloured(item, item.Count);
        have.Value = GameUtils.Localization(
            "TID_UI_YOU_HAVE", GameUtils.ToLocalizedString(Player.GetItemCountByItemId(item.ItemId), "N0"));
        Show(Player.IsCostEnough(item), get);
    }

    private void Show(bool isThere, Action get)
    {
        // Tick and button exclude each other, so a need that is met offers no way to go.
        tick.SetActive(isThere);
        btnGet.Node.SetActive(!isThere);
        GameUtils.SetListener(btnGet, get);
    }
}

/// <summary>A figure of a building, with its gain if there is one.</summary>
public sealed class FigureRow : View
{
    public required Image icon;
    public required Text name, value, gain;

    public void Show(BuildingFigure figure)
    {
        icon.Address = figure.Icon;
        // A figure with an empty name hides that text's node and shows only its value and gain.
        name.Node.SetActive(figure.Name != "");
        (name.Value, value.Value, gain.Value) = (figure.Name, figure.Value, figure.Gain);
    }
}
