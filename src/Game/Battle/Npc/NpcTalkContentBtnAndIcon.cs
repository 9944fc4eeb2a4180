/*
 * Lays out gifts as cards and hands over the one that is taken. OnShow gathers the offers, either
 * from a drop list of weapons or from the options of the character, and Fill puts each on an
 * OfferCard. An Offer carries both its looks and the action that gives it, so Accept needs to know
 * nothing of its kind: it runs Take and closes the dialog. Random skills and things are drawn
 * while the offers are built, so the card shows exactly what Take will give.
 */
using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Battle.Npc;

/// <summary>Gifts, of which the hero takes one: skills, things, a weapon to try, or a bet on the next fights.</summary>
[Layout("npc/offers")]
public sealed class NpcTalkContentBtnAndIcon : NpcTalkContent
{
    public required Node offers;
    /// <summary>
    /// CanLeave also reads this card: while its node is inactive, the player may go without a gift.
    /// </summary>
    public required OfferCard template;

    /// <summary>Where there is only one offer, a touch anywhere takes it.</summary>
    public required Button mask;

    /// <summary>A gift can't be overlooked. But a weapon takes the place of the hero's own.</summary>
    public override bool CanLeave => Npc.ContentType == NPCDialogContentType.SELECT_EQUIPMENT
        || Npc.GetOption(1) == NPCOptionReadable.TRY_EQUIPMENT || !template.Node.ActiveSelf;

    /// <summary>
    /// Active only for a single offer. With several, the keys that CardKeys gives to the cards make
    /// the choice.
    /// </summary>
    public override Button? ConfirmButton => mask;

    protected override void OnShow()
    {
        // Options count from 1. OfType drops the nulls of OfferOf, so with options 1 and 3 filled
        // and 2 empty there are two cards, not a gap.
        List<Offer> found = Npc.ContentType == NPCDialogContentType.SELECT_EQUIPMENT
            ? Weapons(Npc.GetOptionParams(1)[0])
            : [.. Enumerable.Range(1, KTableNpc.Entry.GetOptionCount).Select(OfferOf).OfType<Offer>()];
        GameUtils.CreateWithTemplate(found, template, offers, (offer, card, _) => Fill(card, offer));
        // Has to follow the creation of the cards, since it collects their buttons from the node.
        CardKeys.Give(Node, offers.FindAll<OfferCard>().Select(card => card.btn), decides: true);
        mask.Node.SetActive(found.Count == 1);
        if (found is [var only])
            GameUtils.AddListener(mask, () => Accept(only));
    }

    private static Offer OfThing(KTableItem.Entry item, Action take) =>
        new(item.Icon, GameUtils.Localization(item.Title), take) { Text = item.Desc, Tier = item.Quality };

    /// <summary>
    /// A skill's button goes through the dialog, so that it can be held for an explanation as well
    /// as pressed; other offers get a plain listener. Both end in Accept.
    /// </summary>
    private void Fill(OfferCard card, Offer offer)
    {
        card.Show(offer);
        if (offer.Skill is { } skill)
            Dialog.AddSkillButton(card.btn, skill, () => Accept(offer));
        else
            GameUtils.SetListener(card.btn, () => Accept(offer));
    }

    private void Accept(Offer offer)
    {
        // The mask and the card can both lead here, and a second press may come before the dialog
        // is gone. Without this check the gift would be given twice.
        if (Dialog.IsClosing)
            return;

        // A gift costs nothing, hence 0.
        Dialog.TrackDeal(0);
        offer.Take();
        Dialog.CloseDialog();
    }

    /// <summary>Null for an empty option and for one that is no gift.</summary>
    private Offer? OfferOf(int option)
    {
        // What the numbers mean depends on the option. They are read only in the matching case, so
        // an empty option may have none.
        var wish = Npc.GetOptionParams(option);
        var offer = Npc.GetOption(option) switch
        {
            NPCOptionReadable.DROP_SKILL => Skill(wish[0]),
            NPCOptionReadable.TRY_EQUIPMENT => Trial(wish[0], wish[1]),
            NPCOptionReadable.GIVE_TASK => new Offer(
                "ui/icon-gift", GameUtils.Localization("TID_CODE_NPCTALK_CHALLENGE_INFO", wish[0]),
                () => Battle.OnGamblerTask(wish[0], wish[1])) { Text = "TID_CODE_NPCTALK_OPTION_AWARDS" },
            NPCOptionReadable.AWARD => Things(wish[0]),
            _ => null,
        };
        // The caption is the same matter for all kinds and is added here. The null has to be
        // caught first, as with fails on it.
        return offer == null ? null : offer with { Caption = Npc.GetOptionInfo(option) };
    }

    private Offer Skill(int pool)
    {
        List<KTableSkill.Entry> skills = [];
        // Asks for one skill, leaving out those that the battle finds idle. The pool must yield
        // one, because the first is read unchecked.
        Run.DropSkill(skills, DropSkillTiming.NPC, pool, 1, without: Battle.FindIdleSkills());
        var skill = skills[0];
        return new Offer(skill.Icon, GameUtils.Localization(skill.SkillName), () => Battle.OnSelectSkill(skill))
        {
            Skill = skill, Text = Run.GetSkillDesc(skill), Tier = SkillCard.TierOf(skill),
        };
    }

    /// <summary>
    /// An item that the table doesn't know gives null, and its card is left out.
    /// </summary>
    private Offer? Trial(int itemId, int level) => KTableManager.GetItemByID(itemId) is not { } item
        ? null
        : OfThing(item, () => Battle.OnSelectEquipment(item, level, Npc.Id)) with
        {
            Title = GameUtils.Localization("TID_CODE_COWBOY_OPTION_WEAPON", GameUtils.Localization(item.Title)),
        };

    private Offer Things(int dropList)
    {
        List<GameItem> things = [];
        // Drawn once, into the list that both the card and the Take action use; drawing again on
        // Take could give other things than those shown.
        Run.CreateNpcItemDrop(dropList, things);
        var names = things.Select(thing => GameUtils.Localization(KTableManager.GetItemByID(thing.ItemId)!.Title));
        return new Offer("", string.Join(", ", names), () => Battle.OnCollectNPCRewards(things)) { Things = things };
    }

    /// <summary>These are drawn anew for everybody, whatever battle it is.</summary>
    private List<Offer> Weapons(int dropList)
    {
        List<GameItem> things = [];
        KTableManager.GetDropList().RollDrop(dropList, things);
        // Items missing from the table are skipped. The cards share the caption of option 1, which
        // also named the drop list.
        return
        [
            .. from thing in things
            let weapon = KTableManager.GetItemByID(thing.ItemId)
            where weapon != null
            select OfThing(weapon, () => Battle.OverrideEquipment(weapon)) with { Caption = Npc.GetOptionInfo(1) },
        ];
    }
}

/// <param name="Title">In the player's language, as the id of <see cref="Text"/> is not.</param>
public sealed record Offer(string Icon, string Title, Action Take)
{
    public string Text { get; init; } = "";

    public string Caption { get; init; } = "";

    /// <summary>
    /// Picks the background of the card, held between 1 and 6: 0 gives field 1, and 9 gives field
    /// 6.
    /// </summary>
    public int Tier { get; init; } = 1;

    /// <summary>What the player can ask about by holding the button.</summary>
    public KTableSkill.Entry? Skill { get; init; }

    /// <summary>Shown instead of one picture.</summary>
    public IReadOnlyList<GameItem> Things { get; init; } = [];
}

/// <summary>
/// Draws one Offer and leaves its button to the panel. An empty icon address hides the picture, as
/// for a bundle of things, whose icons then fill their own node.
/// </summary>
public sealed class OfferCard : View
{
    public required Image field, icon;
    public required Node things;
    public required ItemIcon thing;
    public required Text txtName, txtDesc, txtBtn;
    public required Button btn;

    public void Show(Offer offer)
    {
        (field.Address, icon.Address) = ($"ui/field-{Math.Clamp(offer.Tier, 1, 6)}", offer.Icon);
        icon.Node.SetActive(offer.Icon != "");
        (txtName.Value, txtDesc.Value) = (offer.Title, GameUtils.Localization(offer.Text));
        KLocalizeLabel.SetText(txtBtn, offer.Caption);
        things.SetActive(offer.Things.Count > 0);
        GameUtils.CreateWithTemplate(offer.Things, thing, things, (item, shown, _) =>
            shown.UpdateIcon(ItemIconCom.STANDARD, KTableManager.GetItemByID(item.ItemId)!, item, ItemIconAction.NULL));
    }
}
