using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Varrowmede.Engine;

/// <summary>
/// Lets a file say which record it describes: where an abstract type is expected, <c>"kind"</c> names one of its heirs in
/// the same assembly. A new heir needs no entry anywhere. Heirs that are called <c>CfgSomething</c> are the kind
/// <c>something</c>.
/// </summary>
internal sealed class KindResolver : DefaultJsonTypeInfoResolver
{
    private const string Prefix = "Cfg";

    public KindResolver() => Modifiers.Add(AddKinds);

    public static string KindOf(Type type) => JsonNamingPolicy.CamelCase.ConvertName(
        type.Name.StartsWith(Prefix, StringComparison.Ordinal) ? type.Name[Prefix.Length..] : type.Name);

    private static void AddKinds(JsonTypeInfo info)
    {
        if (info.Kind != JsonTypeInfoKind.Object || !info.Type.IsAbstract || info.Type.IsInterface)
            return;

        info.PolymorphismOptions = new JsonPolymorphismOptions { TypeDiscriminatorPropertyName = "kind" };
        foreach (var heir in info.Type.Assembly.GetTypes().Where(type => !type.IsAbstract && type.IsSubclassOf(info.Type)))
            info.PolymorphismOptions.DerivedTypes.Add(new JsonDerivedType(heir, KindOf(heir)));
    }
}
