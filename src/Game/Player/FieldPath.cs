using Google.Protobuf.Reflection;
using Varrowmede.Protocol;

namespace Varrowmede.Player;

/// <summary>
/// A place in the player's record as save commands name it, such as <c>stackableItems.4.count</c>. It is made from the
/// root by the names of the record's own properties; what the schema lacks throws.
/// </summary>
public sealed class FieldPath
{
    public static readonly FieldPath Record = new("", null, isEntry: false);

    private readonly string path;

    /// <summary>Whether this is one entry of the field, which is a map or a list.</summary>
    private readonly bool isEntry;

    private FieldPath(string path, FieldDescriptor? field, bool isEntry)
    {
        this.path = path;
        this.isEntry = isEntry;
        Field = field;
    }

    /// <summary>What the schema says of this place; null for the record itself.</summary>
    internal FieldDescriptor? Field { get; }

    internal bool IsMap => Field is { IsMap: true } && !isEntry;

    internal bool IsList => Field is { IsRepeated: true, IsMap: false } && !isEntry;

    private MessageDescriptor? Message =>
        Field == null ? PBUserData.Descriptor
        : IsMap || IsList || Field.FieldType != FieldType.Message ? null
        : Field.MessageType;

    /// <summary>A field, by the name of the property that holds it.</summary>
    public FieldPath this[string property]
    {
        get
        {
            var next = Message?.Fields.InDeclarationOrder().FirstOrDefault(field => field.PropertyName == property)
                ?? throw new ArgumentException($"'{path}' has no {property}");
            return new FieldPath(path == "" ? next.JsonName : $"{path}.{next.JsonName}", next, isEntry: false);
        }
    }

    public FieldPath Key<TKey>(TKey key) => IsMap
        ? new FieldPath($"{path}.{SaveValue.Of(key).Text}", Field!.MessageType.FindFieldByName("value"), isEntry: false)
        : throw new ArgumentException($"'{path}' is no map");

    public FieldPath Index(int index) => IsList
        ? new FieldPath($"{path}[{SaveValue.Of(index).Text}]", Field, isEntry: true)
        : throw new ArgumentException($"'{path}' is no list");

    public override string ToString() => path;
}
