/*
 * Holds a chest's cell and id and keeps them in a saved map as a pair, which Load reads in the
 * order that Save writes.
 */
using System.Text.Json.Nodes;

namespace Varrowmede.Battle.Map;

/// <summary>A chest or crate and its cell.</summary>
public sealed class MapChest
{
    public Cell Pos { get; set; }

    public int ChestId { get; set; }

    public static MapChest Load(JsonNode? json) => new()
    {
        Pos = MapExtension.IdToCoordinate(MapJson.Text(MapJson.Item(json, 0))),
        ChestId = MapJson.RequiredWhole(MapJson.Item(json, 1), "a chest's id"),
    };

    public JsonArray Save() => [Pos.ToString(), ChestId];
}
