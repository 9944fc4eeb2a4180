using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Ui;

namespace Varrowmede.Battle.Dialogs;

/// <summary>Lets the keys 1 to 8 choose wherever cards are offered.</summary>
public sealed class CardKeys : Component
{
    private const string Cap = "keycap";

    private static readonly Key[] Numbers = [.. Enumerable.Range(0, 8).Select(i => Key.Digit1 + i)];

    private IReadOnlyList<Button> cards = [];
    private Func<int, bool>? isChosen;

    /// <summary>Gives each card its key, and shows it there. Cards that are laid out anew may get theirs again.</summary>
    /// <param name="isChosen">Where a choice must be confirmed: the key of the chosen card confirms it.</param>
    public static void Give(Node owner, IEnumerable<Button> offered, Func<int, bool>? isChosen = null)
    {
        var keys = owner.GetOrAdd<CardKeys>();
        keys.isChosen = isChosen;
        keys.cards = [.. offered.Take(Numbers.Length)];
        for (var i = 0; i < keys.cards.Count; i++)
        {
            var card = keys.cards[i].Node;
            var cap = card.Children.FirstOrDefault(child => child.Name == Cap) ?? Layouts.Build("layouts/battle/keycap", card);
            cap.Name = Cap;
            cap.Find<Text>()!.Value = $"{i + 1}";
        }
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
            else
                cards[i].Click();
        }
    }
}
