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

    public override BattleMap Map => map;

    public static void Show(Node parent, string address)
    {
        KTableUtil.ReloadTable();
        var stage = new Node("stage", parent).Add<Stage>();
        var field = stage.Node.Add<MapExhibit>();
        field.map = MapFile.Load(address[MapFile.Folder.Length..])!.Map;
        field.map.GateTypes = BattleMap.GateOrientation.UP | BattleMap.GateOrientation.DOWN
            | BattleMap.GateOrientation.LEFT | BattleMap.GateOrientation.RIGHT;
        field.SetupBattleGround();
        field.ShowMonsters();
        // a little above the middle: the controls are below
        stage.Camera.Centre = new Vector2(0, (field.Map.SizeInUnit.Y / 2) - 1);
    }

    protected override BattleTerrain CreateTerrain()
    {
        var terrain = new Node("terrain", Node).Add<BattleTerrainRL>();
        terrain.Init(TerrainTemplate.Load("terrain/rl_dust"), map);
        return terrain;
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
            Put("models/chest", chest.Pos);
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
