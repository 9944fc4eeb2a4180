using System.Reflection;
using Varrowmede.Engine.Ui;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Ui;

public sealed class ViewTests
{
    /// <summary>The content check binds every view to the layouts that it names.</summary>
    [Fact]
    public void Every_view_of_a_dialog_names_its_layout() => Assert.Empty(
        from view in typeof(DialogViewBase).Assembly.GetTypes()
        where view is { IsAbstract: false } && view.IsSubclassOf(typeof(DialogViewBase)) && view != typeof(CommonView)
        where view.GetCustomAttribute<LayoutAttribute>() == null
        select view.Name);
}
