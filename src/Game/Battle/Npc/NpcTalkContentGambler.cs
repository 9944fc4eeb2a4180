/*
 * Sells hidden cards that are kept in the record of the room. Refresh deals a row if it has to and
 * draws it, Select notes a card and brings up the pay button, and Buy takes the coins, hands over
 * the thing and turns the card. Once the prize has been shown, Refresh runs again and closes the
 * circle. Cards are counted from 1, both in the selection and in the marks of the record, while
 * SavedValues counts from 0.
 */
using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Protocol;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Battle.Npc;

/// <summary>
/// A row of hidden cards, each for the same price. Only how good a card is can be seen. After the third one they are
/// dealt anew.
/// </summary>
[Layout("npc/cards")]
public sealed class NpcTalkContentGambler : NpcTalkContent
{
    /// <summary>
    /// How many cards may be taken before a new deal. How many are dealt is up to the drop list.
    /// </summary>
    private const int CardsOfARow = 3;

    public required Purse purse;
    public required Node cards;
    public required GamblerCard template;
    public required Text txtItemDesc;
    public required Node nodeBtns;
    public required PriceButton btnConfirm;

    /// <summary>
    /// 0 means that no card is chosen.
    /// </summary>
    private int gamblerSelectIndex;

    public override Button? ConfirmButton => btnConfirm.button;

    private static int Price => KTableUtil.GameConfigRl.WishPrice;

    private BattleSceneRL Scene => (BattleSceneRL)Battle;

    private BattleRoomRecord Room => Scene.BattleGameDataRoguelike.GetCurrentRoomRecord();

    protected override void OnShow()
    {
        // Added here and not in Refresh, which runs again after each prize.
        GameUtils.AddListener(btnConfirm.button, Buy);
        Refresh();
    }

    /// <summary>What lies there belongs to the room, so it still does when the hero comes back.</summary>
    private void Deal()
    {
        List<GameItem> hidden = [];
        Run.CreateNpcItemDrop(Npc.GetOptionParams(1)[0], hidden);
        Room.Keep(hidden);
        // The marks belong to places, not to things: left standing, they would show the new cards
        // as already bought.
        Room.ResetRecordIndexItemBuy();
        Scene.KeepDeal();
    }

    private void Refresh()
    {
        // With cards 1 and 3 bought this is 2 and the row stays; the third purchase makes it 3. As
        // it is counted only here, the new row waits until the prize has been seen.
        var taken = Enumerable.Range(1, Room.SavedValues.Count).Count(Room.IsIndexItemBuyed);
        if (Room.SavedValues.Count == 0 || taken >= CardsOfARow)
            Deal();

        gamblerSelectIndex = 0;
        purse.Show(Run);
        nodeBtns.SetActive(false);
        KLocalizeLabel.SetText(txtItemDesc, "TID_UI_NPC_PICK_A_CARD", Price);
        GameUtils.CreateWithTemplate(Room.SavedValues, template, cards, (saved, card, i) =>
        {
            var index = i + 1;
            card.Show(new GameItem(saved.ItemId, saved.Count), isOpen: Room.IsIndexItemBuyed(index));
            GameUtils.SetListener(card.Button, () => Select(card, index));
        });
        CardKeys.Give(Node, cards.FindAll<GamblerCard>().Select(card => card.Button));
    }

    private void Select(GamblerCard card, int index)
    {
        gamblerSelectIndex = index;
        foreach (var other in cards.FindAll<GamblerCard>())
            other.selection.SetActive(other == card);
        btnConfirm.Show(Run, Price);
        nodeBtns.SetActive(true);
    }

    private void Buy()
    {
        // The order matters: without a chosen card, Pay isn't reached and no coins go. If Pay
        // refuses, nothing has changed yet.
        if (gamblerSelectIndex == 0 || !Scene.Pay(Price))
            return;

        purse.Show(Run);
        var saved = Room.SavedValues[gamblerSelectIndex - 1];
        var thing = new GameItem(saved.ItemId, saved.Count);
        // The mark and the handing over both come before KeepDeal, so that it finds the deal
        // complete.
        Room.RecordIndexItemBuy(gamblerSelectIndex);
        Scene.HandOver(thing);
        Scene.KeepDeal();
        Dialog.TrackDeal(Price);

        // Cards lie in the order of SavedValues. The card is looked up before the index is cleared
        // on the next line; clearing it makes another press of the button during the turn do
        // nothing.
        var card = cards.FindAll<GamblerCard>()[gamblerSelectIndex - 1];
        gamblerSelectIndex = 0;
        nodeBtns.SetActive(false);
        // Leaving is barred until the turn has ended, so that the prize is shown before the player
        // can go.
        Dialog.LetLeave(false);
        card.Turn(thing, () =>
        {
            Dialog.LetLeave(true);
            purse.Show(Run);
            Dialog.ShowPrize(thing, Refresh);
        });
    }
}

/// <summary>A card that shows what is on it once it is paid.</summary>
public sealed class GamblerCard : View
{
    private const string TurnClip = "turn";
    private const float HalfTurn = 0.15f;

    public required Node back, face, selection;
    public required QualityStar star;
    public required ItemIcon item;
    public required Text txtName;

    public Button Button => Node.Get<Button>()!;

    /// <summary>
    /// An unknown item is shown with quality 0 and no name, and the icon keeps what it had. The
    /// star is set for a closed card too, as the hint to its worth.
    /// </summary>
    public void Show(GameItem thing, bool isOpen)
    {
        var row = KTableManager.GetItemByID(thing.ItemId);
        back.SetActive(!isOpen);
        face.SetActive(isOpen);
        selection.SetActive(false);
        Button.Interactable = !isOpen;
        star.UpdateStar(KTableManager.GetEquipmentQualityUpByID(row?.Quality ?? 0));
        KLocalizeLabel.SetText(txtName, row?.Title ?? "");
        if (row != null)
            item.UpdateIcon(ItemIconCom.STANDARD, row, thing);
    }

    /// <summary>
    /// The button is locked at once, but the face appears only after HalfTurn, in the middle of the
    /// clip, so that the swap isn't noticed. The callback goes to the clip player, not to the
    /// delay.
    /// </summary>
    public void Turn(GameItem thing, Action turned)
    {
        selection.SetActive(false);
        Button.Interactable = false;
        Node.Get<ClipPlayer>()!.Play(TurnClip, turned);
        this.Delay(HalfTurn, () => Show(thing, isOpen: true));
    }
}
