using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Xml;
using System.Xml.Linq;

namespace Varrowmede.Engine;

/// <summary>One content file as its loader gets it. Reading through it tells every mistake with file and line.</summary>
/// <param name="address">Path below the asset folder without ending.</param>
/// <param name="name">Path as errors show it.</param>
public sealed class AssetFile(string address, string name, byte[] bytes)
{
    private static readonly JsonSerializerOptions JsonOptions = new()
    {
        AllowOutOfOrderMetadataProperties = true,
        AllowTrailingCommas = true,
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        ReadCommentHandling = JsonCommentHandling.Skip,
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
        TypeInfoResolver = new KindResolver(),
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        Converters = { new JsonStringEnumConverter(new EnumNaming()), new ColourConverter() },
    };

    /// <summary>Content that stands in no file.</summary>
    public AssetFile(string name, string text)
        : this(name, name, Encoding.UTF8.GetBytes(text)) { }

    public string Address { get; } = address;

    public string Name { get; } = name;

    public byte[] Bytes { get; } = bytes;

    public string Text => new StreamReader(new MemoryStream(Bytes)).ReadToEnd();

    /// <summary>Reads JSON into a type. Members that the type does not know are mistakes.</summary>
    public T Json<T>()
    {
        try
        {
            return JsonSerializer.Deserialize<T>(Text, JsonOptions) ?? throw Mistake("null stands where a value belongs.");
        }
        catch (JsonException error)
        {
            var member = error.Path is null or "$" ? "" : $"{error.Path[2..]}: ";
            throw Mistake(member + SentenceOf(error), (int)(error.LineNumber ?? -1) + 1, (int)(error.BytePositionInLine ?? 0));
        }
    }

    /// <summary>Reads the root element of XML.</summary>
    public XmlFields Xml()
    {
        try
        {
            return new XmlFields(this, XDocument.Parse(Text, LoadOptions.SetLineInfo).Root!);
        }
        catch (XmlException error)
        {
            throw Mistake(error.Message.Split(" Line ")[0], error.LineNumber, error.LinePosition);
        }
    }

    public ContentException Mistake(string sentence, int line = 0, int column = 0) =>
        new(new ContentError(Name, line, column, sentence));

    private static string SentenceOf(JsonException error) => error.Message switch
    {
        var text when text.Contains("could not be converted to", StringComparison.Ordinal) => "this value does not fit here.",
        var text when text.Contains("could not be mapped to", StringComparison.Ordinal) => "there is no such member.",
        var text => text.Split(" Path: ")[0].Split(" LineNumber: ")[0],
    };
}
