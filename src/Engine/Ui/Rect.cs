using System.Numerics;
using Varrowmede.Engine.Ui.Drawing;

namespace Varrowmede.Engine.Ui;

/// <summary>
/// The place of an interface node in the one above it, in canvas units, y up. Its node's position follows from it. A
/// rect without another one above lies in the <see cref="Display"/>.
/// </summary>
public sealed class Rect : Component
{
    private static readonly Vector2 Centre = new(0.5f);

    private Matrix3x2 keptPlace;
    private Node? keptUnder;
    private long keptAt = -1;

    /// <summary>Lower left corner of the part of the parent that this one holds on to, from 0 to 1.</summary>
    public Vector2 AnchorMin { get; set; } = Centre;

    /// <summary>
    /// Upper right corner of that part. Where it differs from the lower left, the size follows the parent's.
    /// </summary>
    public Vector2 AnchorMax { get; set; } = Centre;

    /// <summary>The point that is placed, scaled about and turned about, from 0 to 1.</summary>
    public Vector2 Pivot { get; set; } = Centre;

    /// <summary>The pivot's place from its anchor.</summary>
    public Vector2 AnchoredPosition { get; set; }

    /// <summary>How much larger this is than the part it holds on to.</summary>
    public Vector2 SizeDelta { get; set; } = new(100);

    public Vector2 Size
    {
        get => AnchorArea.Size + SizeDelta;
        set => SizeDelta = value - AnchorArea.Size;
    }

    /// <summary>The lower left corner's place from its anchor.</summary>
    public Vector2 OffsetMin
    {
        get => AnchoredPosition - SizeDelta * Pivot;
        set => SetOffsets(value, OffsetMax);
    }

    /// <summary>The upper right corner's place from its anchor.</summary>
    public Vector2 OffsetMax
    {
        get => AnchoredPosition + SizeDelta * (Vector2.One - Pivot);
        set => SetOffsets(OffsetMin, value);
    }

    /// <summary>The pivot's place from the parent's pivot.</summary>
    public Vector2 LocalPosition
    {
        get => AnchorPoint + AnchoredPosition;
        set => AnchoredPosition = value - AnchorPoint;
    }

    /// <summary>Free space at the sides that children hold on to instead: left, top, right, bottom.</summary>
    public Vector4 Padding { get; set; }

    /// <summary>Reaches over the sides of a window that is wider than the picture, with all that it holds.</summary>
    public bool Spreads { get; set; }

    /// <summary>Keeps its own place among arranged children.</summary>
    public bool IsLoose { get; set; }

    /// <summary>The rectangle itself, from its own pivot.</summary>
    public Box Local
    {
        get
        {
            var size = Size;
            return new Box(-size * Pivot, size * (Vector2.One - Pivot));
        }
    }

    /// <summary>
    /// The node's own transformation a tick ago, for drawing between two ticks; null when it was not seen then or has
    /// another parent now.
    /// </summary>
    internal Matrix3x2? PlaceBefore => keptAt == Host.Time.Tick && keptUnder == Node.Parent ? keptPlace : null;

    /// <summary>Turns a place from the own pivot into one on the canvas.</summary>
    public Matrix3x2 ToCanvas => MatrixOf(Node);

    private (Vector2 Min, Vector2 Size) AnchorArea
    {
        get
        {
            var area = PartOfParent;
            if (!Spreads)
                return area;

            var side = new Vector2(Host.Display.Side, 0);
            return (area.Min - side, area.Size + (2 * side));
        }
    }

    private (Vector2 Min, Vector2 Size) PartOfParent
    {
        get
        {
            if (Node.Parent?.Rect is not { } parent)
                return (Host.Display.Size * AnchorMin, Host.Display.Size * (AnchorMax - AnchorMin));

            var (size, padding) = (parent.Size, parent.Padding);
            var inner = size - new Vector2(padding.X + padding.Z, padding.Y + padding.W);
            var start = new Vector2(padding.X, padding.W) - size * parent.Pivot;
            return (start + inner * AnchorMin, inner * (AnchorMax - AnchorMin));
        }
    }

    private Vector2 AnchorPoint
    {
        get
        {
            var (min, size) = AnchorArea;
            return min + size * Pivot;
        }
    }

    /// <summary>Holds on to the whole parent, with distances from its sides.</summary>
    public void Fill(float left = 0, float top = 0, float right = 0, float bottom = 0)
    {
        (AnchorMin, AnchorMax) = (Vector2.Zero, Vector2.One);
        SetOffsets(new Vector2(left, bottom), new Vector2(-right, -top));
    }

    /// <summary>The corners on the canvas: lower left, upper left, upper right, lower right.</summary>
    public void GetCorners(Span<Vector2> corners)
    {
        var ((min, max), place) = (Local, ToCanvas);
        corners[0] = Vector2.Transform(min, place);
        corners[1] = Vector2.Transform(new Vector2(min.X, max.Y), place);
        corners[2] = Vector2.Transform(max, place);
        corners[3] = Vector2.Transform(new Vector2(max.X, min.Y), place);
    }

    /// <summary>The middle on the canvas.</summary>
    public Vector2 GetCentre() => Vector2.Transform(Local.Centre, ToCanvas);

    /// <summary>Turns a place on the canvas into one from the own pivot.</summary>
    public Vector2 ToLocal(Vector2 canvasPoint) =>
        Matrix3x2.Invert(ToCanvas, out var inverse) ? Vector2.Transform(canvasPoint, inverse) : new Vector2(float.NaN);

    public bool Contains(Vector2 canvasPoint) => Local.Contains(ToLocal(canvasPoint));

    /// <summary>The node's own turn, scale and place; a turn out of the canvas shows as a narrower picture.</summary>
    internal static Matrix3x2 LocalMatrix(Node node)
    {
        var (place, scale) = (node.Position, node.Scale);
        if (node.Rotation.IsIdentity)
            return new Matrix3x2(scale.X, 0, 0, scale.Y, place.X, place.Y);

        var turn = Matrix4x4.CreateFromQuaternion(node.Rotation);
        return new Matrix3x2(
            turn.M11 * scale.X, turn.M12 * scale.X, turn.M21 * scale.Y, turn.M22 * scale.Y, place.X, place.Y);
    }

    /// <summary>Whether the width (0) or height (1) follows the parent's.</summary>
    internal bool Stretches(int axis) => AnchorMin[axis] != AnchorMax[axis];

    /// <summary>Padding on both sides of an axis together.</summary>
    internal float Borders(int axis) => axis == 0 ? Padding.X + Padding.Z : Padding.Y + Padding.W;

    /// <summary>Room for children in one axis.</summary>
    internal float Inner(int axis) => Size[axis] - Borders(axis);

    /// <summary>Places one axis in the parent, from its left or its upper side.</summary>
    internal void PlaceSpan(int axis, float start, float length)
    {
        var parent = Node.Parent!.Rect!.Inner(axis);
        var low = axis == 0 ? start : parent - start - length;
        var (min, max) = (OffsetMin, OffsetMax);
        min[axis] = low - parent * AnchorMin[axis];
        max[axis] = low + length - parent * AnchorMax[axis];
        SetOffsets(min, max);
    }

    /// <summary>Is at its present place at once: no picture shows it on the way there.</summary>
    public void Jump() => keptAt = -1;

    /// <summary>Keeps where the node is before a tick moves it.</summary>
    internal void KeepPlace() => (keptPlace, keptUnder, keptAt) = (LocalMatrix(Node), Node.Parent, Host.Time.Tick + 1);

    private static Matrix3x2 MatrixOf(Node node) =>
        node.Parent == null ? LocalMatrix(node) : LocalMatrix(node) * MatrixOf(node.Parent);

    internal void SetOffsets(Vector2 min, Vector2 max)
    {
        SizeDelta = max - min;
        AnchoredPosition = min + SizeDelta * Pivot;
    }
}
