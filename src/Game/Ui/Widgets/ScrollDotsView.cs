using System.Numerics;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Ui.Widgets;

/// <summary>A dot for each page, of which one is lit.</summary>
public sealed class ScrollDotsView : View
{
    public required Toggle dot;

    private readonly List<Toggle> dots = [];

    /// <param name="limitLength">Make the dots smaller when they would be longer than the view.</param>
    public void Init(int count, bool limitLength)
    {
        var size = dot.Rect.Size;
        if (limitLength)
            size = Vector2.Min(size, new Vector2(Node.Rect!.Size.X / Math.Max(count, 1)));
        dots.Clear();
        GameUtils.CreateWithTemplate(Enumerable.Range(0, count), dot, Node, (_, copy, _) =>
        {
            copy.Rect.Size = size;
            dots.Add(copy);
        });
    }

    /// <summary>Lights the dot of a page, or none when there is no such page.</summary>
    public void ScrollTo(int to)
    {
        for (var i = 0; i < dots.Count; i++)
            dots[i].Show(i == to);
    }
}
