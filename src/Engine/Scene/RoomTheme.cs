namespace Varrowmede.Engine.Scene;

/// <summary>What the ground of a region is paved with.</summary>
public enum Paving
{
    Slabs,
    Plates,
    Boards,
    Grass,
    Cobbles,
    Tiles,
    Crust,
    Parquet,
}

/// <summary>
/// How the rooms of a region look: the ground's colours, and the models that stand round and in them.
/// </summary>
public sealed record RoomTheme
{
    public Paving Paving { get; init; }

    /// <summary>What lies between and under the paving.</summary>
    public Colour Sand { get; init; } = new(0xE9, 0xC4, 0x8E);

    public Colour Slab { get; init; } = new(0xF2, 0xD6, 0xA8);

    /// <summary>Deep water.</summary>
    public Colour Deep { get; init; } = new(0x1F, 0x80, 0x90);

    /// <summary>The sign worn into the middle of the ground.</summary>
    public Colour Paint { get; init; } = new(0xD9, 0x68, 0x3C);

    /// <summary>The haze in which the land outside is lost.</summary>
    public Colour Fog { get; init; } = new(0x39, 0x30, 0x5E);

    public string Wall { get; init; } = "models/border";

    public string Pillar { get; init; } = "models/pillar";

    /// <summary>Multiplies the colours of walls and pillars.</summary>
    public Colour WallTint { get; init; } = Colour.White;

    /// <summary>Models for the obstacles inside; the first is the common one.</summary>
    public IReadOnlyList<string> Stones { get; init; } = ["models/stone", "models/stone2"];

    /// <summary>Multiplies their colours.</summary>
    public Colour StoneTint { get; init; } = Colour.White;

    /// <summary>Things that stand about outside the walls.</summary>
    public IReadOnlyList<Scenery> Yard { get; init; } = [];

    /// <summary>What changes from floor to floor, the first one included.</summary>
    public IReadOnlyList<Change> Floors { get; init; } = [];

    /// <summary>How it looks on a floor, counted from 1.</summary>
    public RoomTheme OnFloor(int number) => Floors.ElementAtOrDefault(number - 1) is { } change
        ? this with
        {
            Paving = change.Paving ?? Paving,
            Sand = change.Sand ?? Sand,
            Slab = change.Slab ?? Slab,
            Paint = change.Paint ?? Paint,
            Fog = change.Fog ?? Fog,
            Wall = change.Wall ?? Wall,
            WallTint = change.WallTint ?? WallTint,
            Yard = change.Outside is { } models
                ? [.. Yard.Select((thing, index) => thing with { Model = models[index % models.Count] })]
                : Yard,
        }
        : this;

    /// <summary>The addresses of all models that it names.</summary>
    public IEnumerable<string> Pieces() =>
    [
        Wall, Pillar, .. Stones, .. Yard.Select(thing => thing.Model),
        .. Floors.SelectMany(floor => floor.Outside ?? []), .. Floors.Select(floor => floor.Wall).OfType<string>(),
    ];

    /// <summary>What is another on one floor; all else is that of the region.</summary>
    /// <param name="Outside">Models that take turns at the places of the yard.</param>
    public sealed record Change(
        Paving? Paving = null, Colour? Sand = null, Colour? Slab = null, Colour? Paint = null, Colour? Fog = null,
        string? Wall = null, Colour? WallTint = null, IReadOnlyList<string>? Outside = null);

    /// <summary>One thing outside.</summary>
    /// <param name="X">From the middle of the room.</param>
    /// <param name="Out">Units beyond the far wall, or below 0 before the near one.</param>
    public sealed record Scenery(string Model, float X, float Out, float Turn, float Size);
}
