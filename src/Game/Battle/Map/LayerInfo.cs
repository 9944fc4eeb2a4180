using System.Text.Json.Nodes;

namespace Varrowmede.Battle.Map;

/// <summary>When a wave of monsters comes.</summary>
public sealed class LayerInfo
{
    public enum RefreshType
    {
        NONE = 0,
        TRIGGER_LINE = 1,
        TIMER = 2,
        KILLALL = 3,
    }

    public RefreshType Refresh { get; private set; }

    /// <summary>Seconds to wait for a timer, or the z that the hero must pass for a trigger line.</summary>
    public float Info { get; set; }

    public static LayerInfo Load(JsonNode? json) => new()
    {
        Refresh = (RefreshType)MapJson.Whole(MapJson.Member(json, "t")),
        Info = MapJson.Number(MapJson.Member(json, "i")),
    };

    /// <summary>The first wave is there at once or behind a line; later ones come in time.</summary>
    public static bool IsValidRefreshType(int layer, RefreshType type) =>
        layer == 0 ? type is RefreshType.NONE or RefreshType.TRIGGER_LINE : type == RefreshType.TIMER;

    public void SetRefreshType(RefreshType type)
    {
        Refresh = type;
        Info = type switch
        {
            RefreshType.TIMER => 20,
            RefreshType.TRIGGER_LINE => 2,
            _ => Info,
        };
    }

    public JsonObject Save() => new() { ["t"] = (int)Refresh, ["i"] = Info };
}
