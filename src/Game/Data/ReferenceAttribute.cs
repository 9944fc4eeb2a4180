using System.Globalization;
using Varrowmede.Engine;

namespace Varrowmede.Data;

/// <summary>
/// Marks a column whose cells name something that must exist, for the content check to follow. An empty text and
/// numbers up to 0 name nothing.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
public abstract class ReferenceAttribute : Attribute
{
    /// <summary>What the cell names and nobody has made.</summary>
    public abstract IEnumerable<string> Missing(object cell);
}

/// <summary>Rows of another table: one number, or several in a text, separated by commas.</summary>
public sealed class RowOfAttribute<TTable> : RowReferenceAttribute
    where TTable : KTableInterface
{
    public override KTableInterface Table => KTableManager.Find<TTable>();
}

public abstract class RowReferenceAttribute : ReferenceAttribute
{
    /// <summary>The cell asks for the thing or keeps it away. Others let the player meet it, or get it.</summary>
    public bool IsDemand { get; init; }

    public abstract KTableInterface Table { get; }

    public IEnumerable<int> Ids(object cell) =>
        from text in cell is string list ? list.Split(',', StringSplitOptions.RemoveEmptyEntries) : [$"{cell}"]
        let id = int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0
        where id > 0
        select id;

    public override IEnumerable<string> Missing(object cell) =>
        Ids(cell).Where(id => !Table.Has(id)).Select(id => $"{Table.Key} {id}");
}

/// <summary>A key of the text table.</summary>
public sealed class TextIdAttribute : ReferenceAttribute
{
    public override IEnumerable<string> Missing(object cell) =>
        cell is string { Length: > 0 } id && KTableManager.GetStringByID(id) == null ? [id] : [];
}

/// <summary>An asset, at the address that the format makes of the cell.</summary>
public sealed class AssetAttribute(string format = "{0}") : ReferenceAttribute
{
    public override IEnumerable<string> Missing(object cell)
    {
        if (cell is "" or <= 0)
            return [];

        var address = format.Replace("{0}", $"{cell}");
        return Host.Current.Assets.Exists(address) ? [] : [address];
    }
}

/// <summary>A sound, whatever folder it lies in.</summary>
public sealed class SoundAttribute : ReferenceAttribute
{
    public override IEnumerable<string> Missing(object cell) =>
        cell is string { Length: > 0 } name && Host.Current.Sounds.AddressOf(name) == null ? [$"sounds/{name}"] : [];
}
