using Google.Protobuf.Reflection;
using Varrowmede.Protocol;

namespace Varrowmede.Player.Saving;

/// <summary>
/// A place in the player's record as save commands name it, such as <c>stackableItems.4.count</c>. It is made from the
/// root by the names of the record's own properties; what the schema lacks throws. Other messages have places too.
/// </summary>
public sealed class FieldPath
{
    public static readonly FieldPath Record = Of(PBUserData.Descriptor);

    private readonly string path;
    private readonly MessageDescriptor root;

    /// <summary>Whether this is one entry of the field, which is a map or a list.</summary>
    private readonly bool isEntry;

    private FieldPath(MessageDescriptor root, string path, FieldDescriptor? field, bool isEntry)
    {
        (this.root, this.path) = (root, path);
        this.isEntry = isEntry;
        Field = field;
    }

    /// <summary>What the schema says of this place; null for the record itself.</summary>
    internal FieldDescriptor? Field { get; }

    internal bool IsMap => Field is { IsMap: true } && !isEntry;

    internal bool IsList => Field is { IsRepeated: true, IsMap: false } && !isEntry;

    private MessageDescriptor? Message =>
        Field == null ? root
        : IsMap || IsList || Field.FieldType != FieldType.Message ? null
        : Field.MessageType;

    /// <summary>The root of a message.</summary>
    public static FieldPath Of(MessageDescriptor message) => new(message, "", null, isEntry: false);

    /// <summary>A field, by the name of the property that holds it.</summary>
    public FieldPath this[string property]
    {
        get
        {
            var next = Message?.Fields.InDeclarationOrder().FirstOrDefault(field => field.PropertyName == property)
                ?? throw new ArgumentException($"'{path}' has no {property}");
            return new FieldPath(root, path == "" ? next.JsonName : $"{path}.{next.JsonName}", next, isEntry: false);
        }
    }

    public FieldPath Key<TKey>(TKey key) => IsMap
        ? new FieldPath(root, $"{path}.{SaveValue.Of(key).Text}", Field!.MessageType.FindFieldByName("value"), isEntry: false)
        : throw new ArgumentException($"'{path}' is no map");

    public FieldPath Index(int index) => IsList
        ? new FieldPath(root, $"{path}[{SaveValue.Of(index).Text}]", Field, isEntry: true)
        : throw new ArgumentException($"'{path}' is no list");

    public override string ToString() => path;
}
