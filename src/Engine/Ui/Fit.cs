namespace Varrowmede.Engine.Ui;

/// <summary>Gives its node the size that its arranged children, or else its text or sprite, want.</summary>
public sealed class Fit : Component
{
    public bool Width { get; set; }

    public bool Height { get; set; }

    internal void Apply(int axis)
    {
        if (!(axis == 0 ? Width : Height))
            return;

        var rect = Node.Rect!;
        var size = rect.Size;
        size[axis] = Node.Get<Arrangement>() is { } arrangement ? arrangement.Measure(axis) + rect.Borders(axis)
            : Node.Get<Widget>()?.PreferredSize[axis] ?? size[axis];
        rect.Size = size;
    }

    protected override void OnEnable() => Host.Service<Arranger>().Fits.Add(this);

    protected override void OnDisable() => Host.Service<Arranger>().Fits.Remove(this);
}
