using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Gallery;

/// <summary>All addresses that begin like the one asked for, to be opened with a tap.</summary>
internal static class IndexExhibit
{
    public static void Show(Node parent, string beginning, Action<string> open)
    {
        var view = Layouts.Build<IndexView>("layouts/kit/gallery", parent);
        var addresses = parent.Host.Assets.Addresses.Where(address => address.StartsWith(beginning, StringComparison.Ordinal));
        foreach (var address in addresses.Order(StringComparer.Ordinal))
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
