using System.Numerics;

namespace Varrowmede.Engine.Ui;

/// <summary>Places the active children of its node one after the other, at the end of each tick.</summary>
public abstract class Arrangement : Component
{
    /// <summary>Free space at the sides: left, top, right, bottom.</summary>
    public Vector4 Padding { get; set; }

    /// <summary>Free space between two children, across and up.</summary>
    public Vector2 Gap { get; set; }

    public Align Align { get; set; }

    public VerticalAlign VerticalAlign { get; set; }

    /// <summary>Makes the own rectangle as large as the children want it.</summary>
    public bool Fits { get; set; } = true;
}

public sealed class Row : Arrangement;

public sealed class Column : Arrangement;

/// <summary>Rows of equal cells, filled from the upper left.</summary>
public sealed class Grid : Arrangement
{
    public Vector2 Cell { get; set; } = new(100);

    /// <summary>Cells in a row; 0: as many as the width takes.</summary>
    public int Columns { get; set; }
}

/// <summary>Gives all arrangements and fitting texts of a host their sizes.</summary>
internal sealed class Arranger
{
    public void Arrange() { }
}
