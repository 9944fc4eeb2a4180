using Varrowmede.Engine;

namespace Varrowmede.Battle.Terrain;

/// <summary>What the rooms or the long maps of a chapter are furnished with: a file in <c>assets/terrain</c>.</summary>
public sealed record TerrainTemplate
{
    /// <summary>Colours, walls, stones and the land outside.</summary>
    public string Room { get; init; } = "rooms/valley";

    /// <summary>Its light; none is that of a sunny afternoon.</summary>
    public CfgSceneEnvironment? Environment { get; init; }

    /// <summary>Music of its battles, with a piece for each state: a file of <c>assets/sounds/BattleBGM</c>.</summary>
    public string Music { get; init; } = "battle_bgm";

    /// <summary>Effects that hang in the air of its rooms: leaves, snow, mist.</summary>
    public IReadOnlyList<string> Air { get; init; } = [];

    /// <summary>Light and air that change from floor to floor, the first one included.</summary>
    public IReadOnlyList<Weather> Floors { get; init; } = [];

    public string Gate { get; init; } = "models/gate";

    /// <summary>Sound of an opening gate.</summary>
    public string OpenAudio { get; init; } = "gate_open";

    /// <summary>What steps sound like: the sound <c>foot_player_sand</c> where there is one, else <c>foot_player</c>.</summary>
    public string Ground { get; init; } = "land";

    /// <summary>Looks of spikes; each cell gets one of them by chance.</summary>
    public IReadOnlyList<string> NailKit { get; init; } = ["models/spike"];

    /// <summary>Pieces of a rail: in the middle, at its left end, and where two cross or one is alone.</summary>
    public IReadOnlyList<string> SawKit { get; init; } = ["models/rail", "models/rail_end", "models/rail_cross"];

    public string Saw { get; init; } = "models/saw";

    /// <summary>Stones of more than one cell by their size, such as "2,2".</summary>
    public IReadOnlyDictionary<string, string> SpecialStones { get; init; } = new Dictionary<string, string>();

    /// <summary>Strewn along the walls.</summary>
    public IReadOnlyList<TerrainDec> BorderDecs { get; init; } = [];

    /// <summary>Strewn over the floor.</summary>
    public IReadOnlyList<TerrainDec> CenterDecs { get; init; } = [];

    /// <summary>What a long map is furnished with, if it is for one.</summary>
    public LongMapScenery? LongMap { get; init; }

    /// <summary>How it is on a floor, counted from 1.</summary>
    public TerrainTemplate OnFloor(int number) => Floors.ElementAtOrDefault(number - 1) is { } weather
        ? this with { Environment = weather.Environment ?? Environment, Air = weather.Air ?? Air }
        : this;

    public static TerrainTemplate Load(string address) => Host.Current.Assets.Open(address).Json<TerrainTemplate>();

    /// <summary>The addresses of all that it names.</summary>
    public IEnumerable<string> Pieces() =>
    [
        Room, $"sounds/BattleBGM/{Music}", Gate, Saw, .. Air, .. Floors.SelectMany(floor => floor.Air ?? []),
        .. NailKit, .. SawKit, .. SpecialStones.Values,
        .. BorderDecs.Concat(CenterDecs).SelectMany(dec => dec.Models), .. LongMap?.Pieces() ?? [],
    ];

    /// <summary>The weather of one floor; what it doesn't say is that of the chapter.</summary>
    public sealed record Weather(CfgSceneEnvironment? Environment = null, IReadOnlyList<string>? Air = null);
}
