using Varrowmede.Engine.Ui;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Ui;

/// <summary>
/// A row or another part of a screen that draws itself, as <see cref="KScreenBase"/> does. One that shows something of a
/// list takes it in a method <c>Show(...)</c> of its own, which ends in <see cref="Redraw"/>.
/// </summary>
public abstract class PartBase : View
{
    private Redrawer? redrawer;

    /// <summary>Seconds after which it is drawn in any case, for what follows the clock; 0: never.</summary>
    protected virtual float RefreshInterval => 0;

    protected KGameEventComponent GetEventComp() => KGameEventComponent.Create(Node);

    protected abstract void Refresh();

    /// <summary>Draws it now. What lies hidden since it was made draws itself when it appears.</summary>
    protected void Redraw() => redrawer?.Draw();

    protected override void OnCreate() => redrawer = Node.Add(new Redrawer(Refresh, () => RefreshInterval));
}
