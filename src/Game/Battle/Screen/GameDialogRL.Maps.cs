/*
 * Fills and switches the three maps of a run: the rooms near the hero, the whole floor, and the
 * markers in the room where he fights. InitMap makes the two cell caches and must run before
 * UpdateMiniMap or UpdateMap, which both go through ShowRooms and DisplayRoom with different
 * squares. ShowOnly decides which map is visible, and UpdateBattleMap works only while its own map
 * is. The name of a floor comes as a banner, and waits in showTipsWhenBecomeTop if something else
 * is on top at that moment.
 */
using System.Numerics;
using Varrowmede.Ability.Passives;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine.Pools;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Protocol;
using Varrowmede.Util;
using static Varrowmede.Battle.Map.BattleMap;

namespace Varrowmede.Battle.Screen;

/// <content>
/// Where the hero is: among the rooms around him, on the floor, or in the room where he fights. One of the three maps is
/// seen at a time.
/// </content>
public sealed partial class GameDialogRL
{
    private const float MapInterval = 0.1f;
    private const float FloorBannerDelay = 0.2f;

    private static readonly Dictionary<RoomType, string> RoomIcons = new()
    {
        [RoomType.START] = "ui/icon-flag",
        [RoomType.REWARD] = "ui/icon-chest",
        [RoomType.EVENT] = "ui/icon-bag",
        [RoomType.PORTAL] = "ui/icon-stairs",
        [RoomType.BOSS] = "ui/icon-skull",
    };

    /// <summary>
    /// Refilled for whichever room map is drawn, row by row, with null for an empty place so that
    /// the rooms after it keep their places in the grid.
    /// </summary>
    private readonly List<BattleRoomInfo.RoomInfo?> rooms = [];
    /// <summary>
    /// ShowRooms fills this with the rooms near enough for their gates to be drawn, and DisplayRoom
    /// looks each room up in it.
    /// </summary>
    private readonly HashSet<Cell> showLinkRoomCoordList = [];
    private readonly List<BattleObject> battleObjects = [];
    private ComponentEasyCache<GameMapItemView, BattleRoomInfo.RoomInfo?> miniMapCache = null!;
    private ComponentEasyCache<GameMapItemView, BattleRoomInfo.RoomInfo?> mapCache = null!;
    private string? currentLayerTips;
    private bool showTipsWhenBecomeTop;
    private float lastUpdateTime;

    /// <summary>The first lesson has only one way, and enough to look at.</summary>
    private bool HasMaps => data.GameMode != GameMode.Beginner;

    public override void OnBecomeTop()
    {
        base.OnBecomeTop();
        if (showTipsWhenBecomeTop)
            ShowEnterNewLayerTips();
        showTipsWhenBecomeTop = false;
    }

    /// <summary>The name of the floor would shine through whatever opens: it comes again afterwards.</summary>
    public override void OnLoseTop()
    {
        base.OnLoseTop();
        // Or-ed in, so a banner that was already waiting isn't forgotten when the screen loses the
        // top while nothing is shown.
        showTipsWhenBecomeTop |= view.mapTipRoot.ActiveSelf;
        view.mapTipRoot.SetActive(false);
    }

    public override void OnBackKey()
    {
        if (view.mapView.Node.ActiveSelf)
            ShowMiniMap(true);
        else
            base.OnBackKey();
    }

    /// <summary>Shows the rooms around the hero, and names a floor that is new to him.</summary>
    public void UpdateMiniMap()
    {
        if (!HasMaps)
            return;

        // The upper bound is left out: offsets -1, 0 and 1 each way give 9 places with the hero's
        // room in the middle.
        ShowRooms(miniMapCache, battleData.CurrentRoomCoordinate, -1, 2);
        var floor = battleData.TerrainEntry;
        var label = GameUtils.Localization($"TID_FLOOR_{floor.Id}");
        KLocalizeLabel.SetText(view.miniMapView.completeTxt, "TID_UI_FLOOR", floor.Floor);
        view.mapView.completeTxt.Value = label;
        ShowMiniMap(true);
        // An opened gate calls this again on the same floor, and the name must not come up each
        // time.
        if (label == currentLayerTips)
            return;

        currentLayerTips = label;
        // IsOnTop is asked when the delay ends, not when it starts, as a dialog may have opened in
        // between.
        this.Delay(FloorBannerDelay, () =>
        {
            if (IsOnTop)
                ShowEnterNewLayerTips();
            else
                showTipsWhenBecomeTop = true;
        });
    }

    private void InitMap()
    {
        miniMapCache = new(view.miniMapView.roomTemplate);
        mapCache = new(view.mapView.roomTemplate);
        ShowMiniMap(true);
        view.mapFrame.SetActive(HasMaps);
        view.mapTipRoot.SetActive(false);
        GameUtils.AddListener(view.miniMapBtn, () =>
        {
            ShowMiniMap(false);
            UpdateMap();
        });
        GameUtils.AddListener(view.mapBtn, () => ShowMiniMap(true));
        GameUtils.AddListener(view.mapView.btnClose!, () => ShowMiniMap(true));
    }

    /// <param name="show">False shows the whole floor instead.</param>
    private void ShowMiniMap(bool show) => ShowOnly(show ? view.miniMapView : view.mapView);

    private void ShowBattleMap() => ShowOnly(view.mapBattleView);

    private void ShowOnly(View wanted)
    {
        // In the first lesson HasMaps is false, so all three go dark whichever is wanted.
        foreach (var map in (View[])[view.miniMapView, view.mapView, view.mapBattleView])
            map.Node.SetActive(map == wanted && HasMaps);
    }

    private void UpdateMap() => ShowRooms(mapCache, default, 0, BattleRoomInfo.MaxRoomSize);

    private void ShowEnterNewLayerTips()
    {
        view.mapTips.Value = currentLayerTips!;
        StandClear(view.mapTipRoot);
        view.mapTipRoot.SetActive(true);
        // Ends the wait of an earlier banner, which would otherwise hide this one too soon: shown
        // at 0 and again at 1.5, it would vanish at 2 instead of 3.5.
        Tween.Kill(view.mapTipRoot);
        new Sequence().Wait(BannerTime).Then(() => view.mapTipRoot.SetActive(false)).Run(this, target: view.mapTipRoot);
    }

    /// <summary>Shows a square of places on the floor; those of unknown or no rooms stay empty.</summary>
    private void ShowRooms(ComponentEasyCache<GameMapItemView, BattleRoomInfo.RoomInfo?> cache, Cell centre, int from, int to)
    {
        rooms.Clear();
        showLinkRoomCoordList.Clear();
        var reach = Scene?.Player?.GetAbility<RadarAbility>()?.GetDetectCount() ?? 0;

        // the way up leads to greater y, and lists begin at the top
        for (var y = to - 1; y >= from; y--)
        {
            for (var x = from; x < to; x++)
            {
                var room = battleData.RoomInfo.GetRoomByCoordinate(centre + new Cell(x, y));
                var distance = battleData.IsRoomVisiable(room, reach);
                rooms.Add(distance == 0 ? null : room);
                // Without a radar reach is 0 and just the rooms at distance 1 show their gates;
                // with a reach of 2 those at 1 to 3 do. Rooms farther away are still drawn, but
                // without gates.
                if (distance > 0 && distance <= reach + 1)
                    showLinkRoomCoordList.Add(room!.Coordinate);
            }
        }

        cache.Display(rooms, cache.Template!.Node.Parent!, (cell, room, _) => DisplayRoom(cell, room));
    }

    private bool DisplayRoom(GameMapItemView cell, BattleRoomInfo.RoomInfo? room)
    {
        cell.canvasGroup.Alpha = room == null ? 0 : 1;
        if (room == null)
            return true;

        var gates = showLinkRoomCoordList.Contains(room.Coordinate) ? room.GetGateType() : GateOrientation.NONE;
        cell.up.Enabled = gates.HasFlag(GateOrientation.UP);
        cell.down.Enabled = gates.HasFlag(GateOrientation.DOWN);
        cell.left.Enabled = gates.HasFlag(GateOrientation.LEFT);
        cell.right.Enabled = gates.HasFlag(GateOrientation.RIGHT);
        cell.mask.Node.SetActive(!battleData.GetRoomRecord(room).IsReached);
        cell.boss.Enabled = room.Type == RoomType.BOSS;
        cell.player.Node.SetActive(room.Coordinate == battleData.CurrentRoomCoordinate);
        cell.portrait?.Address = KTableManager.GetHeroByID(data.HeroId)?.PictureNormal ?? "";
        // A type missing from RoomIcons leaves icon null: the picture is switched off and the
        // question mark, where the cell has one, comes on instead.
        cell.icon.Enabled = RoomIcons.TryGetValue(room.Type, out var icon);
        cell.icon.Address = icon ?? "";
        cell.question?.Enabled = icon == null;
        return true;
    }

    private void UpdateBattleMap()
    {
        if (!view.mapBattleView.Node.ActiveSelf
            || Scene is not { Player: { } hero } scene || scene.Time - lastUpdateTime <= MapInterval)
            return;

        lastUpdateTime = scene.Time;
        battleObjects.Clear();
        battleObjects.AddRange(scene.Monsters.Where(monster => monster.BattleObjectState == BattleObject.State.NORMAL));
        battleObjects.Add(hero);
        var map = view.mapBattleView;
        GameUtils.CreateWithTemplate(battleObjects, map.template, map.Node, (obj, marker, _) => PlaceMarker(obj, marker));
    }

    private void PlaceMarker(BattleObject obj, Image marker)
    {
        var size = data.Map.SizeInUnit;
        marker.Address = obj.IsPlayer ? "ui/map-hero"
            : obj.IsBoss ? "ui/map-boss" : "ui/map-monster";
        // Read after the address is set, since the size has to be that of the new picture.
        marker.Rect.SizeDelta = marker.Sprite!.Size;
        // World X and Z become a share of the room and then a place on the picture: X 10 in a room
        // 40 wide, on a map 200 wide, gives 10 / 40 * 200 = 50.
        marker.Rect.AnchoredPosition = new Vector2(obj.Position.X, obj.Position.Z) / size * view.mapBattleView.mapSize;
    }
}
