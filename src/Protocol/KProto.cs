using System.Collections;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Varrowmede.Protocol.Api;

namespace Varrowmede.Protocol;

/// <summary>The text form of messages: JSON, with what is at its default left out.</summary>
public static class KProto
{
    private static readonly JsonFormatter EnumAsIntFormatter =
        new(JsonFormatter.Settings.Default.WithFormatEnumsAsIntegers(true));

    private static readonly JsonParser Parser = new(JsonParser.Settings.Default.WithIgnoreUnknownFields(true));

    /// <summary>Makes the first message ready; otherwise the login reply waits a sixth of a second for it.</summary>
    public static void Init() => Parse<LoginReplyV2>("{}");

    /// <summary>Writes enumerations by name, as requests do.</summary>
    public static string Format(IMessage message) => JsonFormatter.Default.Format(message);

    /// <summary>Writes enumerations by number, as everything does that is stored inside another text.</summary>
    public static string FormatEnumAsInt(IMessage message) => EnumAsIntFormatter.Format(message);

    /// <summary>Reads either form and skips members that the message does not know.</summary>
    public static T Parse<T>(string json)
        where T : IMessage, new()
    {
        var message = Parser.Parse<T>(json);
        RestoreParts(message);
        return message;
    }

    /// <summary>A null in the text must not take away a part that every new message of its kind has.</summary>
    private static void RestoreParts(IMessage message)
    {
        IMessage? fresh = null;
        foreach (var field in message.Descriptor.Fields.InFieldNumberOrder())
        {
            if (field.FieldType != FieldType.Message || field.IsMap)
                continue;

            var value = field.Accessor.GetValue(message);
            if (value is null)
            {
                fresh ??= message.Descriptor.Parser.ParseFrom([]);
                if (field.Accessor.GetValue(fresh) is { } part)
                    field.Accessor.SetValue(message, part);
                continue;
            }

            foreach (IMessage part in value as IList ?? new[] { value })
                RestoreParts(part);
        }
    }
}
