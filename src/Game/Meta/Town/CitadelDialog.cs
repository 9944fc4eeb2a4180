using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Gifts;
using Varrowmede.Meta.Guild;
using Varrowmede.Meta.Season;
using Varrowmede.Meta.Town.Works;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town;

/// <summary>
/// The town: a map to drag and zoom, on which the buildings of the record stand. Each place draws itself by what the record
/// says of it, and its <see cref="Building"/> knows what a tap does.
/// </summary>
public sealed partial class CitadelDialog : MainDialogPageBase<CitadelView>
{
    /// <summary>Seconds between two looks for work that is over.</summary>
    private const float WatchInterval = 0.25f;

    private readonly List<CitadelBuildingPosition> places = [];
    private PedestrianGraph? graph;

    public override MainPageType PageType => MainPageType.CITADEL;

    public override ResBar ResBarMask => ResBar.ResBarGem | ResBar.ResBarCoin | ResBar.ResBarIron;

    /// <summary>Its three counters need the room.</summary>
    public override bool HasSettings => false;

    /// <summary>Whether signs hang on the buildings: not while one is moved, nor while a dialog is about one.</summary>
    public bool ShowBubble => focused == null && !isInMoveMode;

    /// <summary>Something more could be built.</summary>
    public bool HasBuildingSpace => places.Exists(place => place is { Building: null, IsOpen: true });

    /// <summary>The wall that stands at this level of the post house.</summary>
    public TownWall Wall => view.walls[KTableManager.GetBuildingBaseByID(Player.MainBuildingLevel)?.UnlockWall ?? 0];

    public BuildingMiniMenuView MiniMenu => view.buildingMiniMenu;

    private LastLook LastView => Host.Service<LastLook>();

    private static UserData Player => UserData.Current;

    /// <summary>The town, if the home screen shows it.</summary>
    public static CitadelDialog? GetCurrent() => MenuDialog.GetCurrentPage<CitadelDialog>();

    public CitadelBuildingPosition? FindPlace(uint pos) => places.Find(place => place.Position == pos);

    /// <summary>Shows on an empty place what could stand there; null: nothing any more.</summary>
    public void ShowPreview(uint pos, string? model) => FindPlace(pos)?.ShowPreview(model);

    public override ResBarStyle GetResBarStyle(ResBar rb) => rb switch
    {
        // nobody sells home coins before there is something to wear
        ResBar.ResBarCoin when !ProjectConfig.IsOpen(OpenParts.Gear) => ResBarStyle.Universal,
        ResBar.ResBarCoin or ResBar.ResBarGem => ResBarStyle.BuyPrompt | ResBarStyle.ClickResponse,
        _ => ResBarStyle.ClickResponse,
    };

    public override void Init(MenuDialog parent)
    {
        base.Init(parent);
        view.buildingMiniMenu.Node.SetActive(false);
        GetEventComp().Send(new GameEvents.GetPedestrianGraph(found => graph = found));
        foreach (var area in graph?.MapAreaPositions ?? [])
        {
            foreach (var place in area.PositionList)
                AddPlace(area.AreaIndex, place);
        }

        SortByFoot();
        InitPedestrian();
        InitInput();
        view.scrollDrag.LookAt(LastView.Centre, LastView.Scale);
        view.dailyTips.Init(this);
        parent.timerRunner.Schedule(WatchInterval, _ => FinishWhatIsOver());
        GetEventComp().Listen<GameEvents.BuildingUpgradeStateChanged>(OnBuildingChanged);
    }

    public override void DestroyDialog() =>
        (LastView.Centre, LastView.Scale) = (view.scrollDrag.Centre, view.scrollDrag.Scale);

    public override void OnPageStateChangedAnimationFinished()
    {
        CheckAreaAndPlayUnlockAnim();
        if (!menuDialog.IsTopDialog)
            return;

        GetEventComp().Send(GameEvents.TriggerPopup.Create(PopupCondition.MAIN_DIALOG, null));
        OnBecomePageTop();
    }

    public override void OnPageStateChanged(bool active, IToMenuInfo? args)
    {
        base.OnPageStateChanged(active, args);
        if (active)
        {
            GetEventComp().Send(new GameEvents.CheckGuild());
            return;
        }

        MiniMenu.Hide();
        if (isInMoveMode)
            ExitMoveMode();
        GetEventComp().Send<GameEvents.CitadelDialogOnLostTop>();
    }

    public override void OnBecomePageTop()
    {
        GetEventComp().Send<GameEvents.CitadelDialogOnBecomeTop>();
        if (Player.HasUpgradingBuilding())
            KAudio.Instance.PlaySound("building");
    }

    public override void OnLostPageTop()
    {
        GetEventComp().Send<GameEvents.CitadelDialogOnLostTop>();
        if (KUIManager.Instance.GetTop() is { } above && KTableManager.GetDialogByID(above.DialogName)?.Type == DialogType.NORMAL)
            GetEventComp().Send(GameEvents.ShowSideBtnsAnim.Create(isShow: false));
    }

    protected override void Refresh()
    {
        view.btnsRoot.SetActive(ShowBubble && !MiniMenu.IsShowing);
        view.moveModeRoot.SetActive(isInMoveMode);
        DrawAreas();
        places.ForEach(place => place.Show());
    }

    private void AddPlace(int area, MapPlace place)
    {
        var node = Layouts.Build("layouts/town/place", view.things);
        var part = Layouts.Bind<CitadelBuildingPosition>(node);
        places.Add(part);
        part.Init(this, area, place, view.signs);
    }

    /// <summary>
    /// Whatever stands further down the picture stands in front. Signs lie the other way round: a bubble covers no countdown
    /// of the house behind it.
    /// </summary>
    private void SortByFoot()
    {
        Sort(view.things.Children.OrderByDescending(thing => thing.Rect!.LocalPosition.Y));
        Sort(view.signs.Children.OrderBy(sign => sign.Rect!.LocalPosition.Y));

        static void Sort(IEnumerable<Node> nodes)
        {
            foreach (var (order, node) in nodes.ToList().Index())
                node.SiblingIndex = order;
        }
    }

    private void InitPedestrian()
    {
        var count = KTableManager.GetBuildingBaseByID(Player.MainBuildingLevel)?.PedestrainNum ?? 0;
        var first = GameUtils.Rng.Next(view.pedestrianItems.Count);     // and on from there: nobody meets himself
        for (; count > 0 && graph != null && Pedestrian.CanWalk(graph); count--)
        {
            var figure = view.pedestrianItems[(first + count) % view.pedestrianItems.Count];
            figure.Template!.Build(view.things).Add(new Pedestrian(graph)).Node.SetActive(true);
        }
    }

    /// <summary>Time runs on while nobody looks. The menu's timers do too, whatever page it shows.</summary>
    private void FinishWhatIsOver()
    {
        Player.FinishBuildingUpgrades();
        Player.BuildingForeach(id =>
        {
            if (Player.GetUpgradingBuildingLeftTime(id, out var left, out _) == BuildingStatus.Upgrading)
                GetEventComp().Send(GameEvents.SyncGemCost.Create(id, Player.CalcSpeedUpCost(left)));
            return true;
        });
    }

    private void OnBuildingChanged(GameEvents.BuildingUpgradeStateChanged change)
    {
        if (change.type is not (BuildingUpgradeStateChangedType.FINISHED or BuildingUpgradeStateChangedType.SPEED_UP_FINIHSED)
            || Building.Of(change.buildingId) is not { } building)
        {
            GetEventComp().Send(new GameEvents.UpdatePedestrianArea());
            return;
        }

        // whoever still offers to hurry it closes
        if (change.type == BuildingUpgradeStateChangedType.FINISHED)
            GetEventComp().Send(GameEvents.SyncGemCost.Create(building.Id, 0));
        building.OnUpgradeFinished();
        if (MiniMenu.Binding == building.Id)
            MiniMenu.Hide();
        if (!IsActivePage)
            return;

        FindPlace(building.Data.Pos)?.Celebrate();
        KAudio.Instance.PlaySound("building_sucess");
        if (building is BuildingMain)
            CheckAreaAndPlayUnlockAnim();
    }
}

/// <summary>What the player saw of the town when he left the home screen. At first he sees all of it.</summary>
internal sealed class LastLook
{
    public Vector2 Centre { get; set; }

    public float Scale { get; set; }
}

/// <summary>A wall with a gate, where those wait who come to no house.</summary>
public sealed class TownWall : View
{
    public required Node visitor;

    /// <summary>Where he calls, on the map.</summary>
    public Vector2 VisitorPlace => Node.Rect!.LocalPosition + visitor.Rect!.LocalPosition;
}

/// <summary>The page and its map.</summary>
[Layout("pages/CitadelDialog")]
public sealed class CitadelView : DialogViewBase
{
    public required ScrollDrag scrollDrag;

    /// <summary>All that stands on the ground, from the back to the front.</summary>
    public required Node things;

    /// <summary>The signs of all buildings.</summary>
    public required Node signs;

    /// <summary>What lies over the areas from 1 on as long as they are shut.</summary>
    public required List<Node> fogs;
    public required List<SignInSight> fogSigns;
    public required List<Text> fogTexts;

    /// <summary>The wall moves outward with the town.</summary>
    public required List<TownWall> walls;

    public required BuildingGuild guildHall;

    /// <summary>Those who may walk about.</summary>
    public required List<Node> pedestrianItems;
    public required BuildingMiniMenuView buildingMiniMenu;
    public required CitadelDailyTipsBubble dailyTips;
    public required Node btnsRoot;
    public required SideBtns sideBtns;
    public required LoginRewardButton btnLoginReward;
    public required DailyMissionButton btnDailyMission;

    /// <summary>What the guild says, if there is one.</summary>
    public required ChatInCitadelDialog guildChat;

    public required Node moveModeRoot;
    public required Button btnMoveCancel;

    /// <summary>Fills up while a building is held, until it can be moved.</summary>
    public required Node holdArrowBg;
    public required Image arrowFill;
}
