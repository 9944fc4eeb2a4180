namespace Varrowmede.Engine.Ui;

/// <summary>What holds for a node and everything below: the values of nested groups multiply.</summary>
public sealed class Group : Component
{
    public float Alpha { get; set; } = 1;

    /// <summary>False greys nothing but keeps buttons and other controls from working.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>False lets touches through to what lies behind.</summary>
    public bool TakesTouches { get; set; } = true;

    /// <summary>Cuts off what reaches out of the node's rectangle.</summary>
    public bool Clips { get; set; }

    /// <summary>Cuts off what reaches out of the rectangle of another node.</summary>
    public Rect? Mask { get; set; }
}
