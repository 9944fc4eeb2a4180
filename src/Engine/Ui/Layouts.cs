using Varrowmede.Engine.Ui.Loading;

namespace Varrowmede.Engine.Ui;

/// <summary>
/// Builds interface nodes from the XML files below <c>assets/layouts</c>. Each node built can be built again by its
/// <see cref="Node.Template"/>, its view and references included: that is how lists get their rows.
/// </summary>
public static class Layouts
{
    /// <summary>All layouts there are.</summary>
    public static IEnumerable<string> Addresses =>
        Host.Current.Assets.AddressesBelow(LayoutFile.Folder).Where(address => address != LayoutStyles.Address);

    /// <summary>Builds a layout. A missing or broken one is reported and shows a stand-in.</summary>
    public static Node Build(string address, Node? parent = null)
    {
        var host = Host.Current;
        if (host.Assets.Load<LayoutFile>(address) is { } layout)
            return new LayoutBuilder(host, layout).Build(parent ?? host.Root);

        var node = new Node(address, parent);
        node.Add<Rect>().Fill();
        MistakeMark.Put(node, $"{address}: the log tells why this layout cannot be shown.");
        return node;
    }

    /// <summary>Builds a layout and binds its view.</summary>
    public static TView Build<TView>(string address, Node? parent = null)
        where TView : View => Bind<TView>(Build(address, parent));

    /// <summary>
    /// Adds a view to a node and fills its fields with what lies below; the node may have it already.
    /// </summary>
    public static TView Bind<TView>(Node node)
        where TView : View => (TView)Bind(typeof(TView), node);

    public static View Bind(Type view, Node node) => ViewBinder.Bind(view, node);
}
