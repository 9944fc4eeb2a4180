using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui.Widgets.Spare;

/// <summary>Shows sprites one after the other on its own image, round and round or to and fro.</summary>
public sealed class SequenceFrameAnimation : View
{
    private int ticks;
    private bool isForward;

    /// <summary>Their addresses.</summary>
    public List<string> sprites { get; } = [];

    /// <summary>Ticks for which each is seen.</summary>
    public int spritePerFrame { get; set; } = 6;

    public bool isPingPong { get; set; }

    public bool play { get; set; } = true;

    /// <summary>The sprite that comes next.</summary>
    public int currentSpIndex { get; set; }

    protected override void OnUpdate()
    {
        if (sprites.Count == 0)
            return;

        if (!play || sprites.Count == 1)
        {
            Show(currentSpIndex = Math.Clamp(currentSpIndex, 0, sprites.Count - 1));
            return;
        }

        if (++ticks < spritePerFrame)
            return;

        ticks = 0;
        Show(currentSpIndex);
        currentSpIndex += isForward ? 1 : -1;
        if (currentSpIndex < 0)
            (isForward, currentSpIndex) = (true, 1);
        else if (currentSpIndex >= sprites.Count)
            (isForward, currentSpIndex) = isPingPong ? (false, sprites.Count - 2) : (isForward, 0);
    }

    private void Show(int index) => Node.Get<Image>()!.Address = sprites[index];
}
