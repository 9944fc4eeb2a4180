using System.Reflection;
using System.Text;

namespace Varrowmede.Data;

/// <summary>A column of a table: a property of its row class, or one element of an array property.</summary>
public sealed record TableColumn(string Name, PropertyInfo Property, int Index)
{
    private bool IsElement => Index >= 0;

    public Type Type => IsElement ? Property.PropertyType.GetElementType()! : Property.PropertyType;

    public object? Get(KTableEntry row)
    {
        var value = Property.GetValue(row);
        return IsElement ? ((Array)value!).GetValue(Index) : value;
    }

    internal void Set(KTableEntry row, object value)
    {
        if (IsElement)
            ((Array)Property.GetValue(row)!).SetValue(value, Index);
        else
            Property.SetValue(row, value);
    }
}

/// <summary>
/// The columns of a table as its row class declares them: every property with a public setter, and every array without
/// one. The length of an array is the number of its columns. One with a hidden setter grows with the header of its table.
/// </summary>
internal sealed class RowSchema
{
    private readonly HashSet<string> names;

    /// <summary>Arrays that the header made longer.</summary>
    private readonly Dictionary<PropertyInfo, int> grown = [];

    public RowSchema(KTableEntry example, params IReadOnlyCollection<string> header)
    {
        // what several tables share comes first, the key among it
        Columns = [.. example.GetType().GetProperties()
            .OrderBy(property => DepthOf(property.DeclaringType!))
            .SelectMany(property => ColumnsOf(property, example, header))];
        names = [.. Columns.Select(column => column.Name)];
    }

    public IReadOnlyList<TableColumn> Columns { get; }

    public bool Has(string column) => names.Contains(column);

    /// <summary>Numbers keep their value where the cell is missing or broken, texts become empty.</summary>
    public void Fill(KTableEntry row, IReadOnlyDictionary<string, string> cells, Action<string, string>? report = null)
    {
        foreach (var (property, length) in grown)
        {
            if (((Array)property.GetValue(row)!).Length < length)
                property.SetValue(row, Array.CreateInstance(property.PropertyType.GetElementType()!, length));
        }

        foreach (var column in Columns)
        {
            if (!cells.TryGetValue(column.Name, out var cell))
            {
                if (column.Type == typeof(string))
                    column.Set(row, "");
                continue;
            }

            if (CellText.Parse(column.Type, cell, out var mistake) is { } value)
                column.Set(row, value);
            if (mistake != null)
                report?.Invoke(column.Name, mistake);
        }
    }

    private static int DepthOf(Type type) => type.BaseType == null ? 0 : DepthOf(type.BaseType) + 1;

    private IEnumerable<TableColumn> ColumnsOf(
        PropertyInfo property, KTableEntry example, IReadOnlyCollection<string> header)
    {
        var attribute = property.GetCustomAttribute<ColumnAttribute>();
        if (property.SetMethod is { IsPublic: true })
            return [new TableColumn(attribute?.Names[0] ?? InSmallLetters(property.Name), property, -1)];

        if (!property.PropertyType.IsArray)
            return [];

        var patterns = attribute?.Names ?? [InSmallLetters(property.Name) + "_{0}"];
        var length = ((Array)property.GetValue(example)!).Length;
        while (property.SetMethod != null && header.Contains(NameOf(length)))
            grown[property] = ++length;
        return Enumerable.Range(0, length).Select(i => new TableColumn(NameOf(i), property, i));

        string NameOf(int index) => patterns.Count > 1
            ? patterns[index]
            : patterns[0].Replace("{0}", $"{index + (attribute?.First ?? 1)}");
    }

    /// <summary>MaxHpScaleMob becomes max_hp_scale_mob.</summary>
    internal static string InSmallLetters(string name)
    {
        var result = new StringBuilder();
        foreach (var letter in name)
        {
            if (char.IsUpper(letter) && result.Length > 0)
                result.Append('_');
            result.Append(char.ToLowerInvariant(letter));
        }

        return result.ToString();
    }
}
