using System.Reflection;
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

    /// <summary>A view whose layout lacks one of its parts tells that by itself.</summary>
    public static void ViewsCanBeBound(ContentCheck check)
    {
        Host.Current.Service<LayoutElements>().ShowId = (_, _) => { };
        foreach (var view in typeof(InterfaceRules).Assembly.GetTypes())
        {
            foreach (var address in view.GetCustomAttribute<LayoutAttribute>()?.Addresses ?? [])
                Layouts.Bind(view, Layouts.Build(address)).Node.Destroy();
        }
    }
}
