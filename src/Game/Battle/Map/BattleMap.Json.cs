/*
 * Turns a room into a JSON document and back. Save writes size, version and start point, then
 * groups cells under keys that tell what they hold, such as m_7_0 for monster 7 in wave 0. Load
 * builds the grid first, because the setters ignore cells outside it, then hands each array to
 * LoadMember. That fills waves, saws and chests itself and asks SetterOf what to do with the cells
 * of other lists.
 */
using System.Numerics;
using System.Text.Json.Nodes;

namespace Varrowmede.Battle.Map;

/// <content>The map as a JSON document: what a cell holds is listed by kind, cell after cell.</content>
public sealed partial class BattleMap
{
    public const int VERSION = 2;

    /// <summary>Columns of all maps before version 2.</summary>
    internal const int OldWidth = 11;

    private const int OldMarks = 1000;
    private const int OldMarksAreNow = 1099000;

    public JsonObject Save()
    {
        var json = new JsonObject
        {
            ["h"] = MapExtension.CoordinateKey(Size),
            ["_v"] = VERSION,
            ["player_y"] = PlayerBornPoint.Z,
            ["player_x"] = PlayerBornPoint.X,
        };
        foreach (var node in TileNodes())
            SaveCell(json, node);
        foreach (var layer in layerInfos)
            MapJson.Append(json, "l", layer.Save());
        foreach (var saw in saws)
            MapJson.Append(json, "s", saw.Save());
        foreach (var chest in chests)
            MapJson.Append(json, "c", chest.Save());
        return json;
    }

    /// <summary>Reads a map as it is saved or as it is drawn. Throws <see cref="FormatException"/> for a broken one.</summary>
    public void Load(JsonObject json)
    {
        json = MapDrawing.Expand(json);
        var version = MapJson.Whole(json["_v"]);
        // Before version 2 the document gives only the height, and the width is fixed; later "h"
        // holds both in one key.
        InitWithSize(version < 2
            ? new Cell(OldWidth, MapJson.RequiredWhole(json["h"], "the height"))
            : MapExtension.IdToCoordinate(MapJson.Text(json["h"])));
        // The depth Z is kept as player_y. Without it player_x is not read either, and the point
        // from InitWithSize stays.
        if (json["player_y"] is { } depth)
            PlayerBornPoint = new Vector3(MapJson.Number(json["player_x"]), 0, MapJson.Number(depth));
        // InitWithSize has just added a wave, which would stand before the loaded ones and shift
        // their indexes.
        layerInfos.Clear();

        foreach (var (key, value) in json)
        {
            if (value is JsonArray items)
                LoadMember(key, items, version);
        }
    }

    private void SaveCell(JsonObject json, TileNode node)
    {
        var cell = MapExtension.CoordinateKey(node.Cell);
        // Saw tiles are left out because AddSaws lays them again from the chains.
        if (node.TileType is not (BattleObjectCategory.EMPTY or BattleObjectCategory.TILE_SAW))
            MapJson.Append(json, $"t_{(int)node.TileType}", cell);

        var size = GetTileSizeByCoordinate(node.Cell);
        if (size != new Cell(1, 1))
            MapJson.Append(json, $"S_{size.X}_{size.Y}", cell);

        // The bound is inclusive, so wave 0 is saved even when layerInfos is empty.
        for (var layer = 0; layer <= MonsterLayerCount; layer++)
        {
            if (node.GetMonsterType(layer) is var monster and not 0)
                MapJson.Append(json, $"m_{monster}_{layer}", cell);
        }
    }

    private void LoadMember(string key, JsonArray items, int version)
    {
        if (key.StartsWith('l'))
            layerInfos.AddRange(items.Select(LayerInfo.Load));
        else if (key == "s")
            AddSaws(items.Select(item => SawChain.Load(item, version)));
        else if (key == "c")
            chests.AddRange(items.Select(MapChest.Load));
        else if (SetterOf(key.Split('_'), version) is { } set)
        {
            foreach (var item in items)
                set(MapJson.Cell(item, version));
        }
    }

    /// <summary>What the key of a list of cells does to each of them; null when it means nothing.</summary>
    private Action<Cell>? SetterOf(string[] key, int version)
    {
        switch (key)
        {
            // In a cleared room this case does not match, so monster lists fall through to null
            // and are skipped.
            case ["m", var id, var wave] when !AllMonsterIsDied:
                var (monster, layer) = (MapJson.Whole(id), Math.Max(MapJson.Whole(wave), 0));
                return cell => SetMonster(cell, monster, layer);

            case ["t", var id]:
                var category = MapJson.Whole(id);
                // In version 0 a tile 1005 becomes 1100005, while 999 stays as it is.
                if (version == 0 && category >= OldMarks)
                    category += OldMarksAreNow;
                return cell => SetTile(cell, (BattleObjectCategory)category);

            case ["S", "1", "1"]:
                return cell => SetTile(cell, BattleObjectCategory.EMPTY);

            case ["S", var x, var y]:
                var size = new Cell(MapJson.Whole(x), MapJson.Whole(y));
                return cell => SetTileSize(cell, size.X, size.Y);

            default:
                return null;
        }
    }

    private void AddSaws(IEnumerable<SawChain> chains)
    {
        foreach (var chain in chains)
        {
            saws.Add(chain);
            // Marks the rail from Begin to End, both included: (2, 3) to (5, 3) with direction (1,
            // 0) gives four tiles. The edge of the map also ends the walk, and a zero direction
            // stops it after one cell, as it would never move on.
            for (var cell = chain.Begin; InsideMap(cell); cell += chain.Direction)
            {
                SetTile(cell, BattleObjectCategory.TILE_SAW);
                if (cell == chain.End || chain.Direction == default)
                    break;
            }
        }
    }
}
