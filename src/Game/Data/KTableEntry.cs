namespace Varrowmede.Data;

/// <summary>A row of a design table. Its properties are the table's columns.</summary>
public abstract class KTableEntry
{
    /// <summary>The line in the table's text, for messages; 0 for a row that no text holds.</summary>
    public int Line { get; internal set; }
}
