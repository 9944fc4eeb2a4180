/*
 * Writes values as text with a type for save commands, and keys and indexes for paths. Of goes by
 * the value itself and leaves lists to ToNode. NothingAt goes by the schema instead, as a deletion
 * brings no value to look at.
 */
using System.Collections;
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Varrowmede.Protocol;
using static Varrowmede.Protocol.Api.FileCmd.Types;

namespace Varrowmede.Player.Saving;

/// <summary>How a save command writes a value.</summary>
internal static class SaveValue
{
    private static readonly (string, FileCmdValueType) EmptyObject = ("{}", FileCmdValueType.Object);

    /// <summary>
    /// A null is typed by T, as it has no type of its own. Invariant culture keeps the decimal
    /// point on every device, and fractions are rounded to three places: 1.23456 becomes "1.235".
    /// What no arm names, such as a map, becomes JSON typed Object.
    /// </summary>
    public static (string Text, FileCmdValueType Type) Of<T>(T value) => value switch
    {
        null => typeof(T) == typeof(string) ? ("", FileCmdValueType.String) : EmptyObject,
        string text => (text, FileCmdValueType.String),
        bool yes => (yes ? "True" : "False", FileCmdValueType.Boolean),
        float or double => (string.Create(CultureInfo.InvariantCulture, $"{value:F3}"), FileCmdValueType.Double),
        Enum => ($"{value:D}", FileCmdValueType.Integer),
        IMessage message => (KProto.FormatEnumAsInt(message), FileCmdValueType.Object),
        IList list => (ToNode(list)!.ToJsonString(), FileCmdValueType.Array),
        byte or sbyte or short or ushort or int or uint or long or ulong =>
            (string.Create(CultureInfo.InvariantCulture, $"{value}"), FileCmdValueType.Integer),
        _ => (JsonSerializer.Serialize(value), FileCmdValueType.Object),
    };

    /// <summary>What stands for the value of a place that is deleted.</summary>
    public static (string Text, FileCmdValueType Type) NothingAt(FieldPath place) => place switch
    {
        { IsList: true } => ("[]", FileCmdValueType.Array),
        { IsMap: true } => EmptyObject,
        _ => place.Field?.FieldType switch
        {
            FieldType.String => Of(""),
            FieldType.Bool => Of(false),
            FieldType.Float or FieldType.Double => Of(0f),
            FieldType.Message or FieldType.Bytes => EmptyObject,
            _ => Of(0),
        },
    };

    /// <summary>
    /// Messages are parsed back into nodes so that they nest as objects, not as quoted text; lists
    /// within lists recurse. Other elements are plain JSON, unlike in Of: true stays true, not
    /// "True", and fractions are not cut to three places.
    /// </summary>
    private static JsonNode? ToNode(object? value) => value switch
    {
        IMessage message => JsonNode.Parse(KProto.FormatEnumAsInt(message)),
        IList list => new JsonArray([.. list.Cast<object?>().Select(ToNode)]),
        _ => JsonSerializer.SerializeToNode(value),
    };
}
