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

    private BattleMap map = new();
    private string terrain = "";

    public override BattleMap Map => map;

    /// <summary>Shows a map, or one with everything on it for a terrain.</summary>
    public static void Show(Node parent, string address)
    {
        KTableUtil.ReloadTable();
        var isMap = address.StartsWith(MapFile.Folder, StringComparison.Ordinal);
        var stage = new Node("stage", parent).Add<Stage>();
        var field = stage.Node.Add<MapExhibit>();
        field.terrain = isMap ? "terrain/rl_dust" : address;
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
        var scenery = new Node("terrain", Node).Add<BattleTerrainRL>();
        scenery.Init(TerrainTemplate.Load(terrain), map);
        return scenery;
    }

    protected override void SetupGear(BattleObjectCategory category, Node gear) { }

    protected override void SetupSaw(Node saw, Vector3 start, Vector3 end, Vector3 position) { }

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
