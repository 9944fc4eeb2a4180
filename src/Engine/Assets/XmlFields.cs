using System.Globalization;
using System.Numerics;
using System.Xml;
using System.Xml.Linq;

namespace Varrowmede.Engine;

/// <summary>
/// Reads the attributes of one element. What is missing takes its default; what is broken, or was never asked for
/// before <see cref="End"/>, is a <see cref="ContentException"/> with file and line.
/// </summary>
/// <param name="style">Gives the attributes that the element itself does not have.</param>
public sealed class XmlFields(AssetFile file, XElement element, XElement? style = null)
{
    private readonly HashSet<string> asked = [];

    public XElement Element => element;

    public IEnumerable<XmlFields> Children() => element.Elements().Select(child => new XmlFields(file, child));

    public string? Text(string name)
    {
        asked.Add(name);
        return (element.Attribute(name) ?? style?.Attribute(name))?.Value;
    }

    public string Required(string name) => Text(name) ?? throw Mistake($"<{element.Name}> needs the attribute '{name}'.");

    public float Number(string name, float missing = 0) =>
        Text(name) is { } text ? Numbers(name, text, 1)[0] : missing;

    public int Whole(string name, int missing = 0) =>
        Number(name, missing) is var value && value == MathF.Round(value) ? (int)value
            : throw Mistake($"'{name}' must be a whole number.");

    /// <summary>Three numbers, or one that stands for all three.</summary>
    public Vector3 Vector(string name, Vector3 missing = default)
    {
        if (Text(name) is not { } text)
            return missing;

        var numbers = Numbers(name, text, 1, 3);
        return numbers.Length == 1 ? new Vector3(numbers[0]) : new Vector3(numbers);
    }

    public bool Flag(string name, bool missing = false) => Text(name) switch
    {
        null => missing,
        "no" => false,
        "yes" => true,
        var other => throw Mistake($"'{name}' is yes or no, not '{other}'."),
    };

    public Colour? Colour(string name) => Text(name) switch
    {
        null => null,
        var text when Engine.Colour.TryParse(text, out var colour) => colour,
        var other => throw Mistake($"'{name}' is a colour like #RRGGBB, not '{other}'."),
    };

    public T Choice<T>(string name, T missing)
        where T : struct, Enum => Text(name) switch
        {
            null => missing,
            var text when Enum.TryParse<T>(text, ignoreCase: true, out var value) => value,
            var other => throw Mistake(
                $"'{name}' is one of {string.Join(", ", Enum.GetNames<T>()).ToLowerInvariant()}, not '{other}'."),
        };

    /// <summary>Splits a text into numbers and insists on one of the given counts.</summary>
    public float[] Numbers(string name, string text, params ReadOnlySpan<int> counts)
    {
        var words = text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[words.Length];
        for (var i = 0; i < words.Length; i++)
        {
            if (!float.TryParse(words[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i]))
                throw Mistake($"'{words[i]}' in '{name}' is no number.");
        }

        if (!counts.Contains(numbers.Length))
            throw Mistake($"'{name}' takes {string.Join(" or ", counts.ToArray())} numbers, not {numbers.Length}.");
        return numbers;
    }

    /// <summary>Ends the reading: an attribute that nobody asked for is a mistake, most often a misspelt one.</summary>
    public void End()
    {
        foreach (var attribute in element.Attributes())
        {
            if (!asked.Contains(attribute.Name.LocalName))
                throw Mistake($"<{element.Name}> has no attribute '{attribute.Name}'.");
        }
    }

    public ContentException Mistake(string sentence)
    {
        IXmlLineInfo place = element;
        return file.Mistake(sentence, place.LineNumber, place.LinePosition);
    }
}
