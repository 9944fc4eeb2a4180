using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Player.Town;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town;

// What fingers do on the map: a tap chooses, a long press moves a building.
public sealed partial class CitadelDialog
{
    /// <summary>Way in canvas units up to which a touch is a tap.</summary>
    private const float TapReach = Display.Width / 10;

    private Vector2 pointerDownPos;
    private CitadelBuildingPosition? held;
    private double pointerDownTime;
    private CitadelBuildingPosition? itemWillMove;
    private bool isInMoveMode;

    /// <summary>The place that a dialog is about.</summary>
    private CitadelBuildingPosition? focused;

    /// <summary>Whether a place glows: the chosen one, or all where the building in hand could stand.</summary>
    public bool IsLit(CitadelBuildingPosition place) => isInMoveMode
        ? place == itemWillMove || CanSwap(place)
        : place == focused || (place.Building?.Id is { } id && id == MiniMenu.Binding);

    /// <summary>Puts down what is being moved, or closes the buttons about a building.</summary>
    public override bool OnBackKey()
    {
        var hasWork = isInMoveMode || MiniMenu.IsShowing;
        MiniMenu.Hide();
        if (isInMoveMode)
            ExitMoveMode();
        return hasWork;
    }

    /// <summary>
    /// Brings a place into a free part of the picture, for a dialog about it. <see cref="UnFocus"/> goes back.
    /// </summary>
    public void FocusOn(uint pos, Vector2 screenPlace)
    {
        if (FindPlace(pos) is not { } place)
            return;

        MiniMenu.Hide();
        focused = place;
        Redraw();
        view.scrollDrag.SetLastPosition();
        view.scrollDrag.AutoRestrainBorder = false;
        var config = KTableUtil.GameConfig;
        view.scrollDrag.FocusMapPosAndScale(
            config.MapBuildableDetalCameraSpeed, place.Place, config.MapBuildableDetailSize, screenPlace);
    }

    public void UnFocus()
    {
        focused = null;
        Redraw();
        view.scrollDrag.RestorePosAndScale(KTableUtil.GameConfig.MapBuildableDetalCameraSpeed);
    }

    /// <summary>Moves a place to the middle of the picture, as far as the map reaches, and near enough for the buttons about it.</summary>
    public void MoveCameraTo(CitadelBuildingPosition place, Action? onFinish = null, bool zoom = false) =>
        view.scrollDrag.FocusMapPosAndScale(
            KTableUtil.GameConfig.MapBuildableDetalCameraSpeed, place.Place,
            zoom ? KTableUtil.GameConfig.MapMaxSize : Math.Max(view.scrollDrag.GoalScale, 1), onFinish: onFinish);

    /// <summary>Moves to a building and opens what a tap on it opens.</summary>
    public void MoveToBuilding(int id)
    {
        if (Building.Of(id) is { } building && FindPlace(building.Data.Pos) is { } place)
            MoveCameraTo(place, building.OnClicked);
    }

    /// <summary>Lets the player choose another place for a building.</summary>
    public void EnterMoveMode(int id) => EnterMoveMode(
        Building.Of(id) is { } building ? FindPlace(building.Data.Pos) : null,
        GameEvents.BuildingMoveMode.RuntimeContext.DialogPop);

    protected override void OnUpdate()
    {
        if (held == null || isInMoveMode || view.scrollDrag.IsZooming)
            return;

        var (config, seconds) = (KTableUtil.GameConfig, Host.Time.Now - pointerDownTime);
        if (seconds >= config.MapSelectTime)
        {
            EnterMoveMode(held, GameEvents.BuildingMoveMode.RuntimeContext.Immedately);
        }
        else if (seconds >= config.MapSelectTimeTips)
        {
            view.holdArrowBg.SetActive(true);
            view.holdArrowBg.Rect!.AnchoredPosition = held.Node.Rect!.AnchoredPosition;
            view.arrowFill.Fill =
                (float)(seconds - config.MapSelectTimeTips) / (config.MapSelectTime - config.MapSelectTimeTips);
        }
    }

    private void InitInput()
    {
        var map = view.scrollDrag;
        map.onPointerDown = OnPointerDown;
        map.onPointerUp = OnPointerUp;
        map.onDrag = LetGo;
        map.onScaled = scale =>
        {
            view.buildingMiniMenu.Node.Scale = view.dailyTips.Node.Scale = new Vector3(1 / scale, 1 / scale, 1);
            places.ForEach(place => place.Scale(1 / scale));
        };
        GameUtils.AddListener(view.btnMoveCancel, ExitMoveMode);
        LetGo();
    }

    private CitadelBuildingPosition? GetSelected(Vector2 point) => places.Find(place => place.Inside(point));

    private void OnPointerDown(Vector2 point)
    {
        pointerDownPos = point;
        var place = GetSelected(point);
        if (place?.Building?.Id != MiniMenu.Binding || place == null)
            MiniMenu.Hide();
        if (place == null || !IsMoveable(place))
            return;

        (held, pointerDownTime) = (place, Host.Time.Now);
    }

    private void OnPointerUp(Vector2 point)
    {
        LetGo();
        if (Vector2.Distance(point, pointerDownPos) > TapReach)
            return;

        if (!isInMoveMode && view.dailyTips.Inside(point))
            view.dailyTips.Open();
        else if (!isInMoveMode && places.Find(place => place.bubble.Inside(point)) is { } caller)
            caller.Building!.OnBubbleClicked();
        else if (!isInMoveMode && view.guildHall.Inside(point))
            view.guildHall.OnClicked();
        else if (GetSelected(point) is { } place)
            Choose(place);
    }

    private void Choose(CitadelBuildingPosition place)
    {
        if (isInMoveMode)
        {
            if (CanSwap(place))
                MoveTo(place);
        }
        else if (place.Building is { } building)
        {
            MoveCameraTo(place, building.OnClicked);
        }
        else
        {
            TouchSpace(place);
            new CitadelBuildDialog(place.Position).Open();
        }
    }

    /// <summary>The finger has gone, or means to drag the map.</summary>
    private void LetGo()
    {
        held = null;
        view.holdArrowBg.SetActive(false);
    }

    private static bool IsMoveable(CitadelBuildingPosition place) =>
        place.Building is { IsUpgrading: false } building && BuildingConfigHelper.IsSwapableBuilding(building.Kind);

    private bool CanSwap(CitadelBuildingPosition place) =>
        place != itemWillMove && place.IsOpen && (place.Building == null || IsMoveable(place));

    private void EnterMoveMode(CitadelBuildingPosition? place, GameEvents.BuildingMoveMode.RuntimeContext context)
    {
        LetGo();
        if (place == null || !IsMoveable(place))
            return;

        MiniMenu.Hide();
        (itemWillMove, isInMoveMode) = (place, true);
        GetEventComp().Send(GameEvents.BuildingMoveMode.Create(true, context));
        place.SetLifted(true);
        Redraw();
    }

    private void MoveTo(CitadelBuildingPosition goal)
    {
        Player.MoveBuildingOtherPosition(itemWillMove!.Position, goal.Position);
        KAudio.Instance.PlaySound("building_sucess");
        GetEventComp().Send(new GameEvents.UpdatePedestrianArea());
        ExitMoveMode();
    }

    private void ExitMoveMode()
    {
        itemWillMove?.SetLifted(false);
        (itemWillMove, isInMoveMode) = (null, false);
        GetEventComp().Send(
            GameEvents.BuildingMoveMode.Create(false, GameEvents.BuildingMoveMode.RuntimeContext.Completed));
        Redraw();
    }
}
