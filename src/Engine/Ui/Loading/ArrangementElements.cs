/*
 * Turns the elements Row, Column and Grid into arrangement components. Each reader adds its
 * component and passes it to the shared Read for gap and alignment. They answer null, since
 * nothing waits for the children.
 */
using System.Numerics;

namespace Varrowmede.Engine.Ui.Loading;

/// <summary>Reads the elements that place their children.</summary>
internal static class ArrangementElements
{
    public static Action? Row(Node node, XmlFields fields) => Read(node.Add<Row>(), fields);

    public static Action? Column(Node node, XmlFields fields) => Read(node.Add<Column>(), fields);

    public static Action? Grid(Node node, XmlFields fields)
    {
        var grid = node.Add<Grid>();
        // Without the attribute, the cell size that the new component came with stays.
        grid.Cell = Pair(fields, "cell", grid.Cell);
        grid.Columns = fields.Whole("columns");
        return Read(grid, fields);
    }

    private static Action? Read(Arrangement arrangement, XmlFields fields)
    {
        arrangement.Gap = Pair(fields, "gap", Vector2.Zero);
        arrangement.Align = fields.Choice("align", Align.Left);
        arrangement.VerticalAlign = fields.Choice("valign", VerticalAlign.Top);
        return null;
    }

    /// <summary>Two numbers, or one that stands for both.</summary>
    private static Vector2 Pair(XmlFields fields, string name, Vector2 missing)
    {
        if (fields.Text(name) is not { } text)
            return missing;

        var numbers = fields.Numbers(name, text, 1, 2);
        // A single 8 gives (8, 8), while 8 and 4 give (8, 4).
        return numbers.Length == 1 ? new Vector2(numbers[0]) : new Vector2(numbers);
    }
}
