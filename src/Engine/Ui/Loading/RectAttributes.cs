/*
 * Sets a rect's anchors, pivot, size, offsets and padding from attributes, and tells LayoutBuilder
 * which sides still need a size. Y grows upwards in rects, while "inset" and "box" are written
 * from the top, so both are converted. Later steps override earlier ones: "inset" replaces offsets
 * on stretched axes, and "box" replaces them all.
 */
using System.Numerics;

namespace Varrowmede.Engine.Ui.Loading;

/// <summary>
/// Reads the place of a node: <c>anchor</c> (left, right, top, bottom, wide, tall, fill), <c>x</c>, <c>y</c>,
/// <c>size</c>, <c>pivot</c>, <c>inset</c> (distances from the sides of the parent), or <c>box</c> (left, top, width,
/// height in the parent as it was drawn); and <c>padding</c>, what the children keep from the sides.
/// </summary>
internal static class RectAttributes
{
    /// <summary>Answers which of width and height the file leaves open.</summary>
    public static (bool Width, bool Height) Read(Rect rect, XmlFields fields, Vector2 room)
    {
        var (min, max) = ReadAnchor(fields);
        var inset = Sides(fields, "inset");
        // An inset needs sides to keep away from, so anchors that meet in one point are spread
        // over the whole parent. With "wide" they stay, and only the width is inset.
        if (inset != null && min == max)
            (min, max) = (Vector2.Zero, Vector2.One);

        var size = Numbers(fields, "size", 1, 2);
        (rect.AnchorMin, rect.AnchorMax) = (min, max);
        rect.Pivot = ReadPivot(fields);
        // One number is the width alone; the height stays 0 and may be left open.
        rect.SizeDelta = size is null ? Vector2.Zero : new Vector2(size[0], size.Length > 1 ? size[1] : 0);
        rect.AnchoredPosition = new Vector2(fields.Number("x"), fields.Number("y"));
        rect.IsLoose = fields.Flag("loose");
        rect.Spreads = fields.Flag("spread");
        if (inset != null)
            SetInset(rect, inset);
        if (Sides(fields, "padding") is { } padding)
            rect.Padding = new Vector4(padding);
        if (Numbers(fields, "box", 4) is { } box)
        {
            SetBox(rect, box, room);
            return (false, false);
        }

        // A side is open if no size was given for it and its anchors meet. For example, one number
        // with centred anchors leaves only the height open.
        return (size == null && min.X == max.X, size is not { Length: 2 } && min.Y == max.Y);
    }

    private static (Vector2 Min, Vector2 Max) ReadAnchor(XmlFields fields)
    {
        // Starts at the centre. Words change one axis or both, in the order written, so "top"
        // alone keeps X at 0.5.
        var (min, max) = (new Vector2(0.5f), new Vector2(0.5f));
        foreach (var word in (fields.Text("anchor") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            switch (word)
            {
                case "left": min.X = max.X = 0; break;
                case "right": min.X = max.X = 1; break;
                case "bottom": min.Y = max.Y = 0; break;
                case "top": min.Y = max.Y = 1; break;
                case "wide": (min.X, max.X) = (0, 1); break;
                case "tall": (min.Y, max.Y) = (0, 1); break;
                case "fill": (min, max) = (Vector2.Zero, Vector2.One); break;
                default: throw fields.Mistake(
                    $"'anchor' knows left, right, top, bottom, wide, tall and fill, not '{word}'.");
            }
        }

        return (min, max);
    }

    private static Vector2 ReadPivot(XmlFields fields)
    {
        var pivot = new Vector2(0.5f);
        foreach (var word in (fields.Text("pivot") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            switch (word)
            {
                case "left": pivot.X = 0; break;
                case "right": pivot.X = 1; break;
                case "bottom": pivot.Y = 0; break;
                case "top": pivot.Y = 1; break;
                default: throw fields.Mistake($"'pivot' knows left, right, top and bottom, not '{word}'.");
            }
        }

        return pivot;
    }

    private static void SetInset(Rect rect, float[] inset)
    {
        // The present offsets are the start, so an axis that does not stretch keeps its size and
        // position.
        var (min, max) = (rect.OffsetMin, rect.OffsetMax);
        if (rect.Stretches(0))
            (min.X, max.X) = (inset[0], -inset[2]);
        // Upper and right distances are negated because offsets point up and right: 10, 20, 30, 40
        // give min (10, 40) and max (-30, -20).
        if (rect.Stretches(1))
            (min.Y, max.Y) = (inset[3], -inset[1]);
        rect.SetOffsets(min, max);
    }

    private static void SetBox(Rect rect, float[] box, Vector2 room)
    {
        // In a room of 1000 by 600, the box 100, 50, 200, 80 spans (100, 470) to (300, 550). With
        // centred anchors at (500, 300) the offsets become (-400, 170) and (-200, 250).
        var min = new Vector2(box[0], room.Y - box[1] - box[3]);
        var max = new Vector2(box[0] + box[2], room.Y - box[1]);
        rect.SetOffsets(min - room * rect.AnchorMin, max - room * rect.AnchorMax);
    }

    /// <summary>Left, top, right and bottom, or one number for all.</summary>
    private static float[]? Sides(XmlFields fields, string name)
    {
        var sides = Numbers(fields, name, 1, 4);
        // Only one or four numbers are asked for; one is repeated for all sides.
        return sides is [var all] ? [all, all, all, all] : sides;
    }

    private static float[]? Numbers(XmlFields fields, string name, params ReadOnlySpan<int> counts) =>
        fields.Text(name) is { } text ? fields.Numbers(name, text, counts) : null;
}
