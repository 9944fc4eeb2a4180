using System.Numerics;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Timing;

namespace Varrowmede.Engine.Ui;

/// <summary>Calls its handlers when it is tapped.</summary>
public sealed class Button : Control, IPressHandler, IHoverHandler
{
    private const float PressedDepth = 9;
    private const float HoverShine = 0.08f;

    private float depth;
    private Sprite? usualSprite;
    private Colour? usualLabelColour;

    /// <summary>What a click calls, in this order. Add, remove and clear as you like.</summary>
    public List<Action> Clicked { get; } = [];

    /// <summary>The picture while the button is held; null leaves it as it is.</summary>
    public Sprite? PressedSprite { get; set; }

    /// <summary>The picture while the button is switched off; null leaves it as it is.</summary>
    public Sprite? OffSprite { get; set; }

    /// <summary>The first text on the button.</summary>
    public Text? Label => Node.Find<Text>(includeInactive: true);

    private Image? Image => Node.Get<Image>();

    /// <summary>Does what a tap does.</summary>
    public void Click()
    {
        foreach (var handler in Clicked.ToArray())
            Host.Guard($"click on {Node}", handler);
    }

    void IPressHandler.OnPress(PointerEvent touch)
    {
        if (!CanInteract || PressedSprite == null)
            return;

        Tween.Kill(this);
        Shine(0);
        Wear(PressedSprite);
        Sink(PressedDepth);
    }

    void IPressHandler.OnRelease(PointerEvent touch)
    {
        if (depth == 0)
            return;

        Wear(Interactable ? null : OffSprite);
        Tween.Of(depth, 0, 0.12f, Sink, EaseType.BackOut).Run(this);
    }

    void IPressHandler.OnClick(PointerEvent touch)
    {
        if (CanInteract)
            Click();
    }

    /// <summary>One that opens under a resting mouse stays as it is: it would look chosen.</summary>
    void IHoverHandler.OnEnter(PointerEvent touch) => Shine(CanInteract && touch.Delta != Vector2.Zero ? HoverShine : 0);

    void IHoverHandler.OnExit(PointerEvent touch) => Shine(0);

    protected override void OnInteractable()
    {
        Wear(Interactable ? null : OffSprite);
        if (OffSprite == null || Label is not { } label)
            return;

        if (!Interactable)
            usualLabelColour = label.Colour;
        label.Colour = Interactable ? usualLabelColour ?? label.Colour : Colour.White.Fade(0.5f);
    }

    private void Shine(float shine)
    {
        if (Image is { } image)
            image.Shine = shine;
    }

    /// <summary>Shows another picture; null brings back the one from before.</summary>
    private void Wear(Sprite? other)
    {
        if (Image is not { } image)
            return;

        if (other != null)
            usualSprite ??= image.Sprite;
        image.Sprite = other ?? usualSprite ?? image.Sprite;
        if (other == null)
            usualSprite = null;
    }

    /// <summary>Moves what lies on the button down with its face.</summary>
    private void Sink(float to)
    {
        foreach (var child in Node.Children)
        {
            if (child.Rect is { } rect)
                rect.AnchoredPosition += new Vector2(0, depth - to);
        }

        depth = to;
    }
}
