using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Platform.Desktop;

/// <summary>
/// A window that doesn't belong to the game but to who serves it: it lies above everything else. It is answered once, whatever
/// happens to it.
/// </summary>
/// <param name="ifClosed">The answer of who closes it.</param>
internal abstract class SystemWindow<TAnswer>(Action<TAnswer> answered, TAnswer ifClosed) : Component
{
    private const int AboveAll = 20000;

    private Action<TAnswer>? answered = answered;

    protected override void OnCreate()
    {
        Node.GetOrAdd<Canvas>().SortingOrder = AboveAll;
        Node.Get<ClipPlayer>()?.Play("dialog_open");
    }

    protected override void OnUpdate()
    {
        if (Host.Input.WentDown(Key.Back))
            Close();
    }

    protected override void OnDestroy()
    {
        // at the end of the game nobody is left to hear it
        if (Host.IsRunning)
            Tell(ifClosed);
    }

    protected virtual void Close() => Answer(ifClosed);

    protected void Answer(TAnswer answer)
    {
        Tell(answer);
        Node.Destroy();
    }

    private void Tell(TAnswer answer)
    {
        var hearer = answered;
        answered = null;
        hearer?.Invoke(answer);
    }
}
