namespace Varrowmede.Engine.Ui;

/// <summary>
/// Keeps touches from the interface, or from one part of it, until it is disposed or its owner destroyed. Several may
/// hold the same part.
/// </summary>
public sealed class InputLock : IDisposable
{
    private readonly Component owner;
    private readonly Node? part;
    private bool isDisposed;

    /// <param name="part">What is locked with everything below; null: all.</param>
    public InputLock(Component owner, Node? part = null)
    {
        (this.owner, this.part) = (owner, part);
        owner.Host.Display.Add(this);
    }

    public bool IsHeld => !isDisposed && owner.IsAlive;

    public void Dispose() => isDisposed = true;

    internal bool Holds(Node node)
    {
        if (part == null)
            return true;

        for (var above = node; above != null; above = above.Parent)
        {
            if (above == part)
                return true;
        }

        return false;
    }
}
