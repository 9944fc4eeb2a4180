/*
 * Offers cards drawn from the guild dungeon event table and reports the chosen entry's Id to a
 * callback. OnCreate fills range in the order of the cards on screen, so card i stands for
 * range[i]. Pick settles finalResult, turns all cards over and shows the action button; Confirm
 * then closes the dialog and calls back. EventCard plays the turn and swaps its content halfway.
 */
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Dialogs;

/// <summary>Lets the player turn over one of three cards, which decides about the battle.</summary>
/// <param name="chosen">Gets the number of the card.</param>
public sealed class BattleCardSelectDialog(Action<int> chosen) : KGameDialogBase<BattleCardSelectView>
{
    private const float TurnSeconds = 0.24f;

    private readonly List<KTableGuildDungeonEvent.Entry> range = [];
    private KTableGuildDungeonEvent.Entry? finalResult;

    public override ResBar ResBarMask => ResBar.ResNone;

    /// <summary>The battle waits for a card.</summary>
    public override void OnBackKey() { }

    public override void OnConfirmKey()
    {
        if (!CardKeys.TakeFramed(Node))
            base.OnConfirmKey();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        var table = KTableManager.GetGuildDungeonEvent();
        // A copy is shuffled, so the table's own list keeps its order. The table needs at least as
        // many different entries as the view has cards, because range[i] is read for each card.
        List<KTableGuildDungeonEvent.Entry> others = [.. table.Entries];
        GameUtils.Shuffle(others);

        // one card comes by its weight, the others are there to be regretted
        range.AddRange(others.Prepend(table.Random()!).Distinct().Take(view.card.Count));
        // Prepend put the weighted draw first, so without this second shuffle it would always lie
        // on the first card.
        GameUtils.Shuffle(range);
        for (var i = 0; i < view.card.Count; i++)
        {
            var card = range[i];
            GameUtils.AddListener(view.card[i].Button, () => Pick(card));
        }

        CardKeys.Give(Node, view.card.Select(card => card.Button), decides: true);
        GameUtils.AddListener(view.actionButton, Confirm);
    }

    private void Pick(KTableGuildDungeonEvent.Entry picked)
    {
        // The first pick stands; a later one would change the result after the cards are turned.
        if (finalResult != null)
            return;

        finalResult = picked;
        for (var i = 0; i < view.card.Count; i++)
        {
            view.card[i].Button.Interactable = false;
            view.card[i].Turn(range[i], TurnSeconds, isPicked: range[i] == picked);
        }

        view.txtBeforeSelect.Node.SetActive(false);
        KLocalizeLabel.SetText(view.cardDesc, picked.Title);
        view.cardDesc.Node.SetActive(true);
        view.actionButton.Node.SetActive(true);
    }

    private void Confirm()
    {
        if (IsClosing)
            return;

        CloseDialog();
        // Pick alone sets finalResult, so Confirm relies on a card having been picked before.
        chosen(finalResult!.Id);
    }
}

[Layout("Battle_Card_Select_Dialog")]
public sealed class BattleCardSelectView : DialogViewBase
{
    public required List<EventCard> card;
    public required Text txtBeforeSelect;
    public required Text cardDesc;
    public required Button actionButton;
}

/// <summary>A card that shows its back until one is picked: layout <c>battle/event_card</c>.</summary>
public sealed class EventCard : View
{
    public required Node face;
    public required Image icon;
    public required Text content;

    public Button Button => Node.Get<Button>()!;

    /// <summary>Turns to its face. Those that were not picked stay in the shade.</summary>
    public void Turn(KTableGuildDungeonEvent.Entry card, float seconds, bool isPicked)
    {
        // The width shrinks to 0, the content changes while the card can't be seen, and the width
        // grows to 1.12 for the picked card or 0.92 for the others. With 0.24 seconds a half, the
        // turn takes 0.48.
        new Sequence()
            .Append(Tween.Of(1f, 0f, seconds, Narrow))
            .Call(() =>
            {
                icon.Address = card.Image;
                KLocalizeLabel.SetText(content, card.EventTitle);
                face.SetActive(true);
                Node.Get<Image>()!.Colour = Colour.Clear;
                Node.GetOrAdd<Group>().Alpha = isPicked ? 1 : 0.55f;
            })
            .Append(Tween.Of(0f, isPicked ? 1.12f : 0.92f, seconds, Narrow))
            .Run(this);

        void Narrow(float width) => Node.Scale = new(width, Node.Scale.Y, 1);
    }
}
