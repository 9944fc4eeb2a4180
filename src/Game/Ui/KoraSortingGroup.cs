using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui;

/// <summary>
/// Keeps the layers at and below its node in their order above or below the dialog that holds them. A node further down
/// with a group of its own is left to that.
/// </summary>
public sealed class KoraSortingGroup : Component
{
    /// <summary>Further from its dialog a layer would leave the room between two of them.</summary>
    private const int MaxOrder = 89;

    private readonly List<(Canvas Canvas, int Order)> sortables = [];

    /// <summary>Puts the layers of all groups at and below a node in their order over a root.</summary>
    public static void UpdateWithRoot(Node node, IUISortingRoot root) =>
        node.FindAll<KoraSortingGroup>().ForEach(group => group.Sync(root));

    public void Sync(IUISortingRoot root)
    {
        foreach (var (canvas, order) in sortables)
            canvas.SortingOrder = root.SortingOrder + order;
    }

    protected override void OnCreate() => Collect(Node);

    protected override void OnStart()
    {
        if (Node.FindUp<IUISortingRoot>() is { } root)
            Sync(root);
    }

    private void Collect(Node node)
    {
        if (node.Get<Canvas>() is { } canvas && node.Get<IUISortingRoot>() == null)
        {
            sortables.Add((canvas, canvas.SortingOrder));
            if (Math.Abs(canvas.SortingOrder) > MaxOrder)
                Host.Log.Error("ui", $"{node.Name} order {canvas.SortingOrder} wrong.");
        }

        foreach (var child in node.Children)
        {
            if (child.Get<KoraSortingGroup>() == null)
                Collect(child);
        }
    }
}
