using Varrowmede.Battle.Scene;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Util;

namespace Varrowmede.Battle.Npc;

/// <summary>The coins that the hero has in this run.</summary>
[Layout("npc/purse")]
public sealed class Purse : View
{
    public required Text txtCoin;

    public void Show(BattleGameData run) => txtCoin.Value = GameUtils.ToLocalizedString(run.CountInRewards(Currency.COIN_BATTLE), "N0");
}

/// <summary>A deal and its price. It is grey while the coins don't suffice.</summary>
public sealed class PriceButton : View
{
    /// <summary>On paper.</summary>
    public static readonly Colour TooExpensive = new(0xA3, 0x24, 0x5A);

    private const float WordOverPrice = -16;

    private static readonly Colour TooExpensiveOnGrey = new(0xFF, 0x9A, 0xA4);
    private static readonly Colour Amber = new(0xE8, 0x8C, 0x24);
    private static readonly Colour Grey = new(0x3D, 0x46, 0x6E);

    public required Text subContent;
    public required Image pill;
    public required Text content;

    public Button button => Node.Get<Button>()!;

    public void Show(BattleGameData run, int price)
    {
        var canPay = run.CountInRewards(Currency.COIN_BATTLE) >= price;
        button.Interactable = canPay;
        content.Value = GameUtils.ToLocalizedString(price, "N0");
        ShowPrice(true);
        (pill.Colour, content.Colour) = canPay ? (Amber, Colour.Ink) : (Grey, TooExpensiveOnGrey);
    }

    /// <summary>It costs nothing.</summary>
    public void ShowFree() => ShowPrice(false);

    /// <summary>Nothing is chosen yet.</summary>
    public void ShowNothing()
    {
        button.Interactable = false;
        ShowPrice(false);
    }

    /// <summary>Without a price the word has the button to itself.</summary>
    private void ShowPrice(bool isShown)
    {
        pill.Node.Parent!.SetActive(isShown);
        var word = subContent.Rect;
        var y = isShown ? WordOverPrice : (word.Size.Y - button.Rect.Size.Y) / 2;
        word.AnchoredPosition = word.AnchoredPosition with { Y = y };
    }
}
