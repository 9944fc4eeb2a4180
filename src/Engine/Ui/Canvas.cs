namespace Varrowmede.Engine.Ui;

/// <summary>
/// Draws its node and all below as one layer. Layers lie on each other by <see cref="SortingOrder"/>, wherever they stand in
/// the tree; switched off, one is neither seen nor touched.
/// </summary>
public sealed class Canvas : Component
{
    /// <summary>The highest lies on top; among equals the later in the tree.</summary>
    public int SortingOrder { get; set; }

    /// <summary>False lets all touches through to the layers below.</summary>
    public bool TakesTouches { get; set; } = true;
}
