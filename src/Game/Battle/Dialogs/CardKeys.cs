using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Ui;

namespace Varrowmede.Battle.Dialogs;

/// <summary>Lets the keys 1, 2, 3 choose wherever cards are offered, and E confirm as Enter does.</summary>
public sealed class CardKeys : Component
{
    private static readonly Key[] Numbers = [Key.Digit1, Key.Digit2, Key.Digit3];

    private IReadOnlyList<Button> cards = [];

    /// <summary>Gives each card its key, and shows it there.</summary>
    public static void Give(Node owner, IEnumerable<Button> offered)
    {
        var keys = owner.GetOrAdd<CardKeys>();
        keys.cards = [.. offered.Take(Numbers.Length)];
        for (var i = 0; i < keys.cards.Count; i++)
            Layouts.Build("layouts/battle/keycap", keys.cards[i].Node).Find<Text>()!.Value = $"{i + 1}";
    }

    protected override void OnUpdate()
    {
        if (KUIManager.Instance.GetTop() is not { } top || top != Node.FindUp<KGameDialogBase>())
            return;

        for (var i = 0; i < cards.Count; i++)
        {
            if (Host.Input.WentDown(Numbers[i]) && cards[i].CanInteract)
                cards[i].Click();
        }

        if (Host.Input.WentDown(Key.E))
            top.OnConfirmKey();
    }
}
