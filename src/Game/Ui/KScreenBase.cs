using Varrowmede.Runtime;

namespace Varrowmede.Ui;

/// <summary>
/// Base of dialogs and home pages. <see cref="Refresh"/> draws all that they show from the player's record, and nobody
/// has to call it: it runs when the screen opens, when it is on top again, after a change of language, and at the end of
/// each tick in which the record changed.
/// </summary>
public abstract class KScreenBase : KComponentBase
{
    /// <summary>Seconds after which it is drawn in any case, for what follows the clock; 0: never.</summary>
    protected virtual float RefreshInterval => 0;

    private Redrawer Redrawer => field ??= Node.Add(new Redrawer(Refresh, () => RefreshInterval));

    /// <summary>Draws at once, after a choice of which the record knows nothing, such as a tab.</summary>
    public void Redraw() => Redrawer.Draw();

    protected virtual void Refresh() { }

    /// <summary>It comes before the parts of the screen, so that they are drawn after it.</summary>
    protected override void OnCreate() => _ = Redrawer;
}
