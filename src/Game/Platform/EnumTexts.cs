using System.Reflection;
using System.Text.Json.Serialization;

namespace Varrowmede.Platform;

/// <summary>
/// What statistics call the values of an enumeration: their names in small letters, or what
/// <see cref="JsonStringEnumMemberNameAttribute"/> says.
/// </summary>
internal static class EnumTexts<T>
    where T : struct, Enum
{
    private static readonly Dictionary<T, string> Texts = typeof(T).GetFields(BindingFlags.Public | BindingFlags.Static)
        .ToDictionary(field => (T)field.GetValue(null)!, TextOf);

    public static string Of(T value) => Texts[value];

    private static string TextOf(FieldInfo field) =>
        field.GetCustomAttribute<JsonStringEnumMemberNameAttribute>()?.Name ?? field.Name.ToLowerInvariant();
}
