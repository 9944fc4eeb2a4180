using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Data.Check;

internal static class InterfaceRules
{
    /// <summary>Building a layout tells its mistakes by itself; a text without words would only be seen.</summary>
    public static void LayoutsCanBeBuilt(ContentCheck check)
    {
        var layout = "";
        Host.Current.Service<LayoutElements>().ShowId = (_, id) =>
        {
            if (KTableManager.GetStringByID(id) == null)
                check.Missing(layout, 0, id, "a text");
        };
        foreach (var address in Layouts.Addresses)
        {
            layout = $"assets/{address}.xml";
            Layouts.Build(address).Destroy();
        }
    }
}
