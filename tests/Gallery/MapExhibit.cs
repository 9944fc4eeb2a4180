using System.Numerics;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Terrain;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Models;
using Varrowmede.Engine.Scene;

namespace Varrowmede.Gallery;

/// <summary>Shows a room as it is played, with its monsters where they appear: those of later waves are pale.</summary>
internal sealed class MapExhibit : BattleField
{
    private const string AnyMonster = "models/ghoul";

    private static readonly Cell LongSize = new(11, 40);

    private BattleMap map = new();
    private TerrainTemplate terrain = new();
    private Stage stage = null!;

    public override BattleMap Map => map;

    /// <summary>Shows a map, or one with everything on it for a terrain.</summary>
    public static void Show(Node parent, string address)
    {
        KTableUtil.ReloadTable();
        var isMap = address.StartsWith(MapFile.Folder, StringComparison.Ordinal);
        var stage = new Node("stage", parent).Add<Stage>();
        var field = stage.Node.Add<MapExhibit>();
        field.stage = stage;
        field.terrain = TerrainTemplate.Load(isMap ? TerrainOf(address[MapFile.Folder.Length..]) : address);
        if (field.terrain.LongMap != null)
        {
            field.ShowLongMap();
            return;
        }

        field.map = MapFile.Load(isMap ? address[MapFile.Folder.Length..] : "dust_f03")!.Map;
        field.map.GateTypes = BattleMap.GateOrientation.UP | BattleMap.GateOrientation.DOWN
            | BattleMap.GateOrientation.LEFT | BattleMap.GateOrientation.RIGHT;
        field.SetupBattleGround();
        field.ShowMonsters();
        // a little above the middle: the controls are below
        stage.Camera.Centre = new Vector2(0, (field.Map.SizeInUnit.Y / 2) - 1);
    }

    protected override BattleTerrain CreateTerrain()
    {
        var node = new Node("terrain", Node);
        BattleTerrain scenery = terrain.LongMap == null
            ? node.Add<BattleTerrainRL>()
            : node.Add(new BattleTerrainChapter { BossLv = true });
        scenery.Init(terrain, map);
        return scenery;
    }

    /// <summary>Walks down a long map and up again.</summary>
    protected override void OnUpdate()
    {
        if (terrain.LongMap != null)
            stage.Camera.Centre = new Vector2(0, map.SizeInUnit.Y * (0.5f + (0.5f * MathF.Cos((float)stage.Time / 4))));
    }

    protected override void SetupGear(BattleObjectCategory category, Node gear) { }

    protected override void SetupSaw(Node saw, Vector3 start, Vector3 end, Vector3 position) { }

    /// <summary>A map is named after the region that it was made for.</summary>
    private static string TerrainOf(string map)
    {
        var terrain = $"terrain/rl_{map.Split('_')[0]}";
        return Host.Current.Assets.Exists(terrain) ? terrain : "terrain/rl_dust";
    }

    private void ShowLongMap()
    {
        stage.Camera.Width = 12;
        map.InitWithSize(LongSize);
        for (var row = 4; row < LongSize.Y - 6; row += 3)
            map.SetTile(new Cell(row * 7 % LongSize.X, row), BattleObjectCategory.TILE_STONE);
        map.GateTypes = BattleMap.GateOrientation.UP;
        SetupBattleGround();
        Terrain.OpenGate(BattleMap.GateOrientation.UP, playAnim: true);
        ((BattleTerrainChapter)Terrain).TxtGateNextLevel.Text = "12";
    }

    private void ShowMonsters()
    {
        foreach (var node in map.TileNodes())
        {
            for (var layer = 0; layer < map.MonsterLayerCount; layer++)
            {
                if (node.GetMonsterType(layer) is var monster and not 0)
                    Put(ModelOf(monster), node.Cell).Opacity = layer == 0 ? 1 : 0.4f;
            }
        }

        foreach (var chest in map.Chests)
            Put("models/crate", chest.Pos);
    }

    private ModelView Put(string model, Cell cell)
    {
        var view = new Node(model, ThisLvObjectRoot)
        {
            Position = map.PositionOfCoordinate(cell),
            Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI),
        }.Add<ModelView>();
        view.Show(model);
        return view;
    }

    private string ModelOf(int monster)
    {
        var model = $"models/{KTableManager.GetMonsterByID(monster)?.Model}";
        return Host.Assets.Exists(model) ? model : AnyMonster;
    }
}
