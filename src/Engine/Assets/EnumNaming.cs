using System.Text.Json;

namespace Varrowmede.Engine;

/// <summary>Files write <c>toTarget</c>, whether the code says <c>ToTarget</c> or <c>TO_TARGET</c>.</summary>
internal sealed class EnumNaming : JsonNamingPolicy
{
    public override string ConvertName(string name)
    {
        if (name.Any(char.IsLower))
            return CamelCase.ConvertName(name);

        var words = name.ToLowerInvariant().Split('_');
        return words[0] + string.Concat(words.Skip(1).Select(word => char.ToUpperInvariant(word[0]) + word[1..]));
    }
}
