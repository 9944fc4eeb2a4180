namespace Varrowmede.Data;

/// <summary>
/// Names the column of a property where it is not simply the property's name in small letters. For an array: the name
/// of each element, or one name with <c>{0}</c> for the running number.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class ColumnAttribute(params string[] names) : Attribute
{
    public IReadOnlyList<string> Names { get; } = names;

    /// <summary>The number of an array's first column.</summary>
    public int First { get; init; } = 1;
}
