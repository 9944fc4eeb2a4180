using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Ui.Widgets;

/// <summary>Lets a number run to its new value.</summary>
public sealed class AnimatedChangeLabel : View
{
    /// <summary>The text of the own node when there is no other.</summary>
    public Text? lb;

    /// <summary>How the number is written.</summary>
    public string Format { get; set; } = "N0";

    private const float FollowTime = 1;

    private Tween? action;
    private int? goal;

    /// <summary>The number shown now, also while it runs.</summary>
    public int current { get; private set; }

    private Text Label => lb ?? Node.Get<Text>()!;

    public string GetText() => Label.Value;

    public void Set(int value)
    {
        current = value;
        Label.Value = GameUtils.ToLocalizedString(value, Format);
    }

    /// <summary>Shows a number at once the first time, and from then on runs to each new one.</summary>
    public void Follow(int value)
    {
        if (goal == null)
            Set(value);
        else if (value != goal)
            AnimTo(value, FollowTime);
        goal = value;
    }

    /// <summary>Runs from the number shown now; an earlier run ends where it is.</summary>
    /// <returns>The number from which it starts.</returns>
    public int AnimTo(int end, float duration)
    {
        var old = current;
        EndAnim(finish: false);
        action = Tween.Of((float)old, end, duration, value => Set((int)value)).Then(() => Set(end)).Run(this);
        return old;
    }

    /// <param name="finish">Jump to the end instead of staying at the number reached.</param>
    public void EndAnim(bool finish) => action?.Kill(finish);
}
