using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Runtime;

/// <summary>Base of the game's views and logic components.</summary>
public abstract class KComponentBase : Component
{
    private KGameEventComponent? eventComp;

    /// <summary>The port through which this component listens and sends.</summary>
    public KGameEventComponent GetEventComp() =>
        eventComp is { IsAlive: true } ? eventComp : eventComp = KGameEventComponent.Create(Node);

    /// <summary>Plays a clip of the own node and returns its length; one that is missing is over at once.</summary>
    public float PlayAnimation(string clip, Action? callback = null)
    {
        if (Node.Get<ClipPlayer>() is { } player)
        {
            player.Play(clip, callback);
            return player.LengthOf(clip);
        }

        callback?.Invoke();
        return 0;
    }

    public void StopAllAnimation() => Node.Get<ClipPlayer>()?.Stop();

    /// <summary>Binds all visible buttons below a node to the handlers of their names.</summary>
    protected static void BindBtns(Node root, IReadOnlyDictionary<string, Action> handlers)
    {
        if (!root.ActiveSelf)
            return;

        if (root.Get<Button>() is { } button && handlers.TryGetValue(root.Name, out var handler))
            button.Clicked.Add(handler);
        foreach (var child in root.Children)
            BindBtns(child, handlers);
    }
}
