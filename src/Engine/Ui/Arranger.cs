namespace Varrowmede.Engine.Ui;

/// <summary>
/// Gives what follows its content its size, and arranged children their places. First all widths, as heights depend on
/// them; sizes from the leaves up, places from the root down.
/// </summary>
internal sealed class Arranger
{
    public List<Fit> Fits { get; } = [];

    public List<Arrangement> Arrangements { get; } = [];

    public void Arrange()
    {
        Fits.Sort(CompareDepth);
        Arrangements.Sort(CompareDepth);
        for (var axis = 0; axis < 2; axis++)
        {
            for (var i = Fits.Count - 1; i >= 0; i--)
                Fits[i].Apply(axis);
            foreach (var arrangement in Arrangements)
                arrangement.Place(axis);
        }
    }

    private static int CompareDepth(Component a, Component b) => DepthOf(a).CompareTo(DepthOf(b));

    private static int DepthOf(Component component)
    {
        var depth = 0;
        for (var node = component.Node; node != null; node = node.Parent)
            depth++;
        return depth;
    }
}
