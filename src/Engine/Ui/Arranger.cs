namespace Varrowmede.Engine.Ui;

/// <summary>
/// Gives what follows its content its size, and arranged children their places. First all widths, as heights depend on
/// them; sizes from the leaves up, places from the root down.
/// </summary>
internal sealed class Arranger
{
    private readonly Comparison<Component> byDepth = (a, b) => DepthOf(a).CompareTo(DepthOf(b));

    public List<Component> Fits { get; } = [];

    public List<Component> Arrangements { get; } = [];

    public void Arrange()
    {
        Fits.Sort(byDepth);
        Arrangements.Sort(byDepth);
        for (var axis = 0; axis < 2; axis++)
        {
            for (var i = Fits.Count - 1; i >= 0; i--)
                ((Fit)Fits[i]).Apply(axis);
            foreach (var arrangement in Arrangements)
                ((Arrangement)arrangement).Place(axis);
        }
    }

    private static int DepthOf(Component component)
    {
        var depth = 0;
        for (var node = component.Node; node != null; node = node.Parent)
            depth++;
        return depth;
    }
}
