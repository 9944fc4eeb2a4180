using Varrowmede.Engine.Sprites;

namespace Varrowmede.Engine.Ui;

public sealed class Button : Control, IPressHandler
{
    /// <summary>What a click calls, in this order. Add, remove and clear as you like.</summary>
    public List<Action> Clicked { get; } = [];

    /// <summary>The picture while the button is held; null leaves it as it is.</summary>
    public Sprite? PressedSprite { get; set; }

    /// <summary>The first text on the button.</summary>
    public Text? Label => Node.Find<Text>(includeInactive: true);

    /// <summary>Does what a tap does.</summary>
    public void Click()
    {
        foreach (var handler in Clicked.ToArray())
            Host.Guard($"click on {Node}", handler);
    }

    void IPressHandler.OnClick(PointerEvent touch) => Click();
}
