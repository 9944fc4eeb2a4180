using System.Numerics;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui;
using Varrowmede.Engine.Ui.Drawing;

namespace Varrowmede.Ui.Widgets.Spare;

/// <summary>
/// Joins round nodes by a line that leaves a gap at each. The last piece ends with the right end of the sprite, all
/// others with its left end, mirrored.
/// </summary>
public sealed class UILinkingLine : Widget
{
    private readonly List<(Vector2 Place, Vector2 Uv)> verts = [];
    private readonly List<int> quads = [];

    public required Sprite Sprite { get; set; }

    /// <summary>Width of the line in radii.</summary>
    public float widthRate { get; set; } = 1;

    /// <summary>Where a piece begins, in radii from the middle of its node.</summary>
    public float startToCenterRate { get; set; } = 0.34f;

    /// <summary>Where the end of the sprite meets its stretched middle, in radii.</summary>
    public float endToCenterRate { get; set; } = 1.49f;

    /// <summary>Width of the sprite's ends as a part of the whole.</summary>
    public float uvGap { get; set; } = 0.45f;

    /// <summary>How strongly short pieces shrink.</summary>
    public float mappingRate { get; set; } = 0.8f;

    /// <summary>Radius of the nodes.</summary>
    public float radius { get; set; }

    public override Vector2 PreferredSize => Rect.Size;

    /// <summary>Draws the line through these middles of nodes from now on.</summary>
    public void UpdatePoints(IReadOnlyList<Vector2>? points)
    {
        verts.Clear();
        quads.Clear();
        for (var i = 0; i + 1 < points?.Count; i++)
            AddPiece(points[i], points[i + 1], isLast: i == points.Count - 2);
    }

    protected override void Draw(Brush brush)
    {
        var area = brush.AreaFor(Sprite, Sprite.Size);
        foreach (var first in quads)
            brush.Draw(area.Page, [Make(first), Make(first + 2), Make(first + 3), Make(first + 1)]);

        Corner Make(int index) => brush.Make(verts[index].Place, area.ToPage(verts[index].Uv));
    }

    private void AddPiece(Vector2 from, Vector2 to, bool isLast)
    {
        var along = Vector2.Normalize(to - from);
        if (isLast)
            to += radius * along;

        var length = Vector2.Distance(from, to);
        var across = new Vector2(-along.Y, along.X) * widthRate * 0.5f * radius;
        var middle = (from + to) / 2;
        var (start, end) = (along * radius * startToCenterRate, along * radius * endToCenterRate);
        var (farEnd, farGap) = isLast ? (1, 1 - uvGap) : (0, uvGap);
        if (length > 2 * radius * endToCenterRate)
        {
            Join(0, 1, 2, 3);
            Add(from + start, 0);
            Add(from + end, uvGap);
            Add(middle, 0.5f);
            Add(to - end, farGap);
            Add(to - start, farEnd);
        }
        else if (length > 2 * radius)
        {
            var shrunk = 1 - mappingRate + mappingRate * (length - 2 * radius) / (2 * radius * (endToCenterRate - 1));
            Join(0, 2);
            Add(middle - (end - start) * shrunk, 0);
            Add(middle, uvGap);
            Add(middle, farGap);
            Add(middle + (end - start) * (isLast ? 1 : shrunk), farEnd);
        }

        void Add(Vector2 place, float u)
        {
            verts.Add((place + across, new Vector2(u, 0)));
            verts.Add((place - across, new Vector2(u, 1)));
        }

        void Join(params ReadOnlySpan<int> pairs)
        {
            foreach (var pair in pairs)
                quads.Add(verts.Count + 2 * pair);
        }
    }
}
