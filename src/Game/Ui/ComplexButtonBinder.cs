using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Util;

namespace Varrowmede.Ui;

/// <summary>A button with parts of its own, most often a word and what it costs: layout <c>kit/price</c>.</summary>
public sealed class ComplexButtonBinder : View
{
    private static readonly Colour TooDear = new(0x9A, 0x12, 0x32);

    public static Colour PriceColour(bool canPay) => canPay ? Colour.Ink : TooDear;

    public Image? icon;

    /// <summary>The main text: a price, where there is one.</summary>
    public Text? content;

    /// <summary>The second text: a word above the price.</summary>
    public Text? subContent;
    public Image? lockIcon;
    public Image? selectedFrame;

    /// <summary>A background beside the button's own picture.</summary>
    public Image? aloneBackground;

    public Button button => Node.Get<Button>()!;

    public Image background => aloneBackground ?? Node.Get<Image>()!;

    /// <summary>Shows a price, in red while the player can't pay it.</summary>
    public void ShowPrice(int price, bool canPay)
    {
        content!.Value = Currency.ShowCurrencyCount(price);
        content.Colour = PriceColour(canPay);
    }

    /// <summary>Shows what it costs to wait no longer, which may be nothing.</summary>
    public void ShowSpeedUp(int gems)
    {
        ShowPrice(gems, canPay: true);
        icon?.Node.SetActive(gems > 0);
        if (gems < 1)
            content!.Value = GameUtils.Localization("TID_CODE_INTRO_FREE");
    }
}
