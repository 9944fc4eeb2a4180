using Varrowmede.Engine;
using Varrowmede.Ui;

namespace Varrowmede.Runtime;

/// <summary>STAND-IN until there are dialogs: remembers what is open, so that the game can be followed without them.</summary>
public sealed class StandInDialogs
{
    private readonly List<Dialog> open = [];

    public static StandInDialogs Instance => Host.Current.Service<StandInDialogs>();

    /// <summary>From the bottom to the top.</summary>
    public IReadOnlyList<Dialog> Open => open;

    public void Push(Dialog dialog) => open.Add(dialog);

    public void Pop(Dialog dialog) => open.Remove(dialog);

    public void ClearAll() => open.Clear();
}
