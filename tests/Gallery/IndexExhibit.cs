using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Gallery;

/// <summary>A list of addresses or other names, each to be opened with a tap.</summary>
internal static class IndexExhibit
{
    /// <summary>Lists all addresses that begin like the one asked for.</summary>
    public static void Show(Node parent, string beginning, Action<string> open) =>
        Show(parent, parent.Host.Assets.AddressesBelow(beginning).Order(StringComparer.Ordinal), open);

    public static void Show(
        Node parent, IEnumerable<string> names, Action<string> open, string layout = "layouts/kit/gallery")
    {
        var view = Layouts.Build<IndexView>(layout, parent);
        foreach (var address in names)
        {
            var button = view.row.Node.Template!.Build(view.rows).Get<Button>()!;
            button.Label!.Value = address;
            button.Clicked.Add(() => open(address));
            button.Node.SetActive(true);
        }
    }

    private sealed class IndexView : View
    {
        public required Node rows;
        public required Button row;
    }
}
