using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Ui;

namespace Varrowmede.Battle.Dialogs;

/// <summary>
/// Lets the keys 1 to 8 choose wherever cards are offered. The first press never decides: the same key once more does.
/// </summary>
public sealed class CardKeys : Component
{
    private const string Cap = "keycap";
    private const string Frame = "keyframe";

    private static readonly Key[] Numbers = [.. Enumerable.Range(0, 8).Select(i => Key.Digit1 + i)];

    private IReadOnlyList<Button> cards = [];
    private Func<int, bool>? isChosen;
    private bool decides;
    private Button? framed;

    /// <summary>Gives each card its key, and shows it there. Cards that are laid out anew may get theirs again.</summary>
    /// <param name="isChosen">Where a choice must be confirmed: the key of the chosen card confirms it.</param>
    /// <param name="decides">A click takes the card at once: its key only frames it first.</param>
    public static void Give(
        Node owner, IEnumerable<Button> offered, Func<int, bool>? isChosen = null, bool decides = false)
    {
        var keys = owner.GetOrAdd<CardKeys>();
        (keys.isChosen, keys.decides, keys.framed) = (isChosen, decides, null);
        keys.cards = [.. offered.Take(Numbers.Length)];
        for (var i = 0; i < keys.cards.Count; i++)
        {
            var card = keys.cards[i].Node;
            PartOf(card, Cap).Find<Text>()!.Value = $"{i + 1}";
            if (!decides)
                continue;

            var frame = PartOf(card, Frame);
            frame.SiblingIndex = 0;
            frame.SetActive(false);
        }

        static Node PartOf(Node card, string name)
        {
            var part = card.Children.FirstOrDefault(child => child.Name == name) ?? Layouts.Build($"layouts/battle/{name}", card);
            part.Name = name;
            return part;
        }
    }

    /// <summary>Takes the card that its key has framed, for <see cref="KGameDialogBase.OnConfirmKey"/>. False: there is none.</summary>
    public static bool TakeFramed(Node owner)
    {
        if (owner.Get<CardKeys>()?.framed is not { CanInteract: true } card)
            return false;

        card.Click();
        return true;
    }

    protected override void OnUpdate()
    {
        if (KUIManager.Instance.GetTop() is not { } top || top != Node.FindUp<KGameDialogBase>())
            return;

        for (var i = 0; i < cards.Count; i++)
        {
            if (!Host.Input.WentDown(Numbers[i]) || !cards[i].CanInteract)
                continue;

            if (isChosen?.Invoke(i) == true)
                top.OnConfirmKey();
            else if (decides && framed != cards[i])
                FrameOnly(cards[i]);
            else
                cards[i].Click();
        }
    }

    private void FrameOnly(Button wanted)
    {
        framed = wanted;
        foreach (var card in cards)
            card.Node.Children.First(child => child.Name == Frame).SetActive(card == wanted);
    }
}
