using System.Numerics;

namespace Varrowmede.Engine.Ui;

/// <summary>
/// The whole picture in canvas units: 1080 wide, at least 1920 high, the lower left corner at 0. A window scales it to its
/// pixels and leaves dark borders where it is wider.
/// </summary>
public sealed class Display(Host host)
{
    public const float Width = 1080;
    public const float MinHeight = 1920;

    private readonly List<InputLock> locks = [];

    public Vector2 Size { get; private set; } = new(Width, MinHeight);

    /// <summary>Pixels of the window for each canvas unit.</summary>
    public float PixelsPerUnit { get; private set; } = 1;

    /// <summary>Switches all touches of the interface off and on.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Whether no lock holds the node.</summary>
    public bool IsOpen(Node node) => Interactable && !IsLocked(node);

    /// <summary>Gives rows, columns, grids and fitting texts their sizes now instead of at the end of the tick.</summary>
    public void Refresh() => host.Service<Arranger>().Arrange();

    /// <summary>Takes the size of a window's drawing area in pixels.</summary>
    public void Resize(Vector2 pixels)
    {
        PixelsPerUnit = MathF.Min(pixels.X / Width, pixels.Y / MinHeight);
        Size = new Vector2(Width, MathF.Max(MinHeight, pixels.Y / PixelsPerUnit));
    }

    internal void Add(InputLock inputLock) => locks.Add(inputLock);

    private bool IsLocked(Node node)
    {
        locks.RemoveAll(inputLock => !inputLock.IsHeld);
        return locks.Exists(inputLock => inputLock.Holds(node));
    }
}
