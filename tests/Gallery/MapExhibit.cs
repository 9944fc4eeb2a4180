/*
 * Shows a room or a terrain on a stage, either standing still or, if the terrain has a long map,
 * with the camera gliding along it. Show chooses the scenery from the address and then either
 * loads a map or calls ShowLongMap, which makes one up. Scenery.LongMap decides everywhere which
 * of the two it is: in Show, in the kind of terrain that is created and in the update. Scenery
 * must therefore be set before a map is shown.
 */
using System.Numerics;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Terrain;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Scene;
using Varrowmede.Tools.Editor;

namespace Varrowmede.Gallery;

/// <summary>Shows a room, or a long map that moves by.</summary>
internal sealed class MapExhibit : RoomPreview
{
    private static readonly Cell LongSize = new(11, 40);

    private Stage stage = null!;

    /// <summary>Shows a map, or one with everything on it for a terrain.</summary>
    public static void Show(Node parent, string address)
    {
        KTableUtil.ReloadTable();
        var isMap = address.StartsWith(MapFile.Folder, StringComparison.Ordinal);
        var stage = new Node("stage", parent).Add<Stage>();
        var field = stage.Node.Add<MapExhibit>();
        field.stage = stage;
        // The address of a map loses its folder and is asked for its terrain, with rl_dust if it
        // names none; any other address is the terrain itself.
        field.Scenery = TerrainTemplate.Load(isMap ? TerrainOf(address[MapFile.Folder.Length..]) ?? "terrain/rl_dust" : address);
        if (field.Scenery.LongMap != null)
        {
            field.ShowLongMap();
            return;
        }

        field.Show(MapFile.Load(isMap ? address[MapFile.Folder.Length..] : "dust_f03")!.Map);

        // a little above the middle: the controls are below
        stage.Camera.Centre = new Vector2(0, (field.Map.SizeInUnit.Y / 2) - 1);
    }

    protected override BattleTerrain CreateTerrain()
    {
        if (Scenery.LongMap == null)
            return base.CreateTerrain();

        var terrain = new Node("terrain", Node).Add(new BattleTerrainChapter { BossLv = true });
        terrain.Init(Scenery, Map);
        return terrain;
    }

    /// <summary>Walks down a long map and up again.</summary>
    protected override void OnUpdate()
    {
        // The factor swings from 1 to 0 and back, so the camera starts at the far end, reaches the
        // near one after about 12.6 seconds and is back after 25.
        if (Scenery.LongMap != null)
            stage.Camera.Centre = new Vector2(0, Map.SizeInUnit.Y * (0.5f + (0.5f * MathF.Cos((float)stage.Time / 4))));
    }

    private void ShowLongMap()
    {
        stage.Camera.Width = 12;
        var map = new BattleMap();
        map.InitWithSize(LongSize);
        // Ten stones, in rows 4 to 31. Each stands one column further left than the last and wraps
        // round at the edge: columns 6, 5, 4 and so on to 0, then 10, 9, 8.
        for (var row = 4; row < LongSize.Y - 6; row += 3)
            map.SetTile(new Cell(row * 7 % LongSize.X, row), BattleObjectCategory.TILE_STONE);
        Show(map);
        // Only now is there a terrain. The cast below holds because CreateTerrain makes a
        // BattleTerrainChapter whenever there is a long map.
        Terrain.OpenGate(BattleMap.GateOrientation.UP, playAnim: true);
        ((BattleTerrainChapter)Terrain).TxtGateNextLevel.Text = "12";
    }
}
