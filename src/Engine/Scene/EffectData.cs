using System.Text.Json;
using System.Text.Json.Serialization;

namespace Varrowmede.Engine.Scene;

/// <summary>A number to be drawn by lot: written as one number or as [from, to].</summary>
[JsonConverter(typeof(LotConverter))]
public readonly record struct Lot(float From, float To)
{
    public float At(float share) => From + (To - From) * share;

    public static implicit operator Lot(float value) => new(value, value);

    private sealed class LotConverter : JsonConverter<Lot>
    {
        public override Lot Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType == JsonTokenType.Number)
                return reader.GetSingle();

            var ends = JsonSerializer.Deserialize<float[]>(ref reader, options);
            return ends is [var from, var to]
                ? new Lot(from, to)
                : throw new JsonException("write a number or [from, to].");
        }

        public override void Write(Utf8JsonWriter writer, Lot lot, JsonSerializerOptions options) =>
            JsonSerializer.Serialize(writer, new[] { lot.From, lot.To }, options);
    }
}

/// <summary>An effect: layers of flat shapes that are thrown, or that stay with their node.</summary>
public sealed record EffectData
{
    public static readonly EffectData None = new() { Seconds = 0.01f };

    private float? tail;

    /// <summary>How long it throws and its steady shapes show; 0: until it is stopped.</summary>
    public float Seconds { get; init; }

    public IReadOnlyList<EffectLayer> Layers { get; init; } = [];

    /// <summary>One of these sounds when it appears in a battle.</summary>
    public IReadOnlyList<string> AudioNames { get; init; } = [];

    /// <summary>Seconds before it sounds.</summary>
    public float Delay { get; init; }

    /// <summary>Seconds from the end of the throwing until the last spark is gone.</summary>
    [JsonIgnore]
    public float Tail => tail ??= Layers.Select(layer => layer.Tail).DefaultIfEmpty().Max();
}

/// <summary>
/// One kind of spark. Without <see cref="Count"/> and <see cref="Rate"/> it is a steady shape of the node.
/// </summary>
public sealed record EffectLayer
{
    /// <summary>Lies on the ground below all figures instead of floating above them.</summary>
    public bool Ground { get; init; }

    public float Delay { get; init; }

    /// <summary>Sparks thrown at once.</summary>
    public int Count { get; init; }

    /// <summary>Sparks a second.</summary>
    public float Rate { get; init; }

    public Lot Life { get; init; } = 0.5f;

    /// <summary>Goes on with the node instead of staying where it was thrown.</summary>
    public bool Follow { get; init; }

    /// <summary>Distance from the node at the start.</summary>
    public Lot Radius { get; init; }

    public Lot Height { get; init; }

    /// <summary>Degrees open round the node's forward direction.</summary>
    public float Arc { get; init; } = 360;

    /// <summary>Speed away from the node, along the ground.</summary>
    public Lot Speed { get; init; }

    public Lot Up { get; init; }

    public float Gravity { get; init; }

    public float Drag { get; init; }

    /// <summary>Width of the shape.</summary>
    public Lot Size { get; init; } = 0.1f;

    /// <summary>Length of the shape as a multiple of its width.</summary>
    public float Stretch { get; init; } = 1;

    /// <summary>Points its length along the way it flies; a steady shape along the node's forward direction.</summary>
    public bool Along { get; init; }

    public Lot Turn { get; init; }

    /// <summary>Degrees a second.</summary>
    public Lot Spin { get; init; }

    /// <summary>Radius of the corners as a share of half the width: 1 is round, 0 square.</summary>
    public float Corner { get; init; } = 1;

    /// <summary>Width of a ring as a share of half the width; 0 fills the shape.</summary>
    public float Ring { get; init; }

    /// <summary>Breaks a shape on the ground into so many pieces like those of a cake, with gaps as wide between them.</summary>
    public int Pieces { get; init; }

    /// <summary>Width of the soft rim as a share of half the width.</summary>
    public float Soft { get; init; } = 0.3f;

    /// <summary>Width of the run from rim to heart as a share of half the width.</summary>
    public float Blend { get; init; } = 0.7f;

    /// <summary>Factors of the size, spread evenly over the life.</summary>
    public IReadOnlyList<float> Grow { get; init; } = [1];

    /// <summary>Colours of the rim, spread evenly over the life.</summary>
    public IReadOnlyList<Colour> Colours { get; init; } = [Colour.White];

    /// <summary>Colours of the heart; missing: as the rim.</summary>
    public IReadOnlyList<Colour>? Hearts { get; init; }

    /// <summary>Draws the node's way of so many seconds as a tapering line.</summary>
    public float Trail { get; init; }

    /// <summary>A line from the node forward, as long as the node is scaled along z: a ray, a bolt.</summary>
    public bool Beam { get; init; }

    /// <summary>How far a beam strays to its sides, another way many times a second.</summary>
    public float Jag { get; init; }

    [JsonIgnore]
    public bool IsSteady => Count == 0 && Rate <= 0;

    internal float Tail => IsSteady ? Trail : Delay + Life.To;

    /// <summary>The factor of the size when a share of the life is over.</summary>
    internal float GrowthAt(float share)
    {
        var (index, left) = Find(Grow.Count, share);
        return left == 0 ? Grow[index] : float.Lerp(Grow[index], Grow[index + 1], left);
    }

    /// <summary>The colours of rim and heart when a share of the life is over.</summary>
    internal (Colour Edge, Colour Heart) ColoursAt(float share)
    {
        var edge = Between(Colours, share);
        return (edge, Hearts == null ? edge : Between(Hearts, share));
    }

    private static Colour Between(IReadOnlyList<Colour> keys, float share)
    {
        var (index, left) = Find(keys.Count, share);
        return left == 0 ? keys[index] : Colour.Lerp(keys[index], keys[index + 1], left);
    }

    private static (int Index, float Left) Find(int count, float share)
    {
        var place = Math.Clamp(share, 0, 1) * (count - 1);
        var index = (int)place;
        return (index, place - index);
    }
}
