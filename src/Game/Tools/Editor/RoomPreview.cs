/*
 * Builds a still picture of a room from the battlefield that fights use. Show takes the map, lets
 * the base set up the ground, then places monster models for each wave and crates for the chests.
 * The base gets its terrain from CreateTerrain, while the empty overrides for gear and saws add
 * nothing to their nodes.
 */
using System.Numerics;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Terrain;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Models;

namespace Varrowmede.Tools.Editor;

/// <summary>A room as it is played, with its monsters where they appear, but nobody fights.</summary>
public class RoomPreview : BattleField
{
    private const string AnyMonster = "models/ghoul";

    private BattleMap map = new();

    public override BattleMap Map => map;

    public TerrainTemplate Scenery { get; set; } = new();

    /// <summary>A map is named after the region that it was made for; null when it is not.</summary>
    public static string? TerrainOf(string map)
    {
        // Only the part before the first underscore counts: "dust_3" gives "terrain/rl_dust", and
        // a name without an underscore is used whole.
        var terrain = $"terrain/rl_{map.Split('_')[0]}";
        return Host.Current.Assets.Exists(terrain) ? terrain : null;
    }

    /// <param name="wave">The monsters of others are pale.</param>
    public void Show(BattleMap room, int wave = 0)
    {
        // Has to come before SetupBattleGround, because Map and CreateTerrain read this field.
        map = room;
        map.GateTypes = BattleMap.GateOrientation.UP | BattleMap.GateOrientation.DOWN
            | BattleMap.GateOrientation.LEFT | BattleMap.GateOrientation.RIGHT;
        SetupBattleGround();
        foreach (var node in map.TileNodes())
        {
            for (var layer = 0; layer < map.MonsterLayerCount; layer++)
            {
                // A monster number of 0 means that this wave has nobody on the cell. Waves that
                // share a cell each put their own model there, with only the chosen one opaque.
                if (node.GetMonsterType(layer) is var monster and not 0)
                    Put(ModelOf(monster), node.Cell).Opacity = layer == wave ? 1 : 0.4f;
            }
        }

        foreach (var chest in map.Chests)
            Put("models/crate", chest.Pos);
    }

    protected override BattleTerrain CreateTerrain()
    {
        var terrain = new Node("terrain", Node).Add(new BattleTerrainRL { Seed = 1 });
        terrain.Init(Scenery, map);
        return terrain;
    }

    protected override void SetupGear(BattleObjectCategory category, Node gear) { }

    protected override void SetupSaw(Node saw, Vector3 start, Vector3 end, Vector3 position) { }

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
        // An unknown monster leaves just "models/", so the check below decides whether AnyMonster
        // stands in.
        var model = $"models/{KTableManager.GetMonsterByID(monster)?.Model}";
        return Host.Assets.Exists(model) ? model : AnyMonster;
    }
}
