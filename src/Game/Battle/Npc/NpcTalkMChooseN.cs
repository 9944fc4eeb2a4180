/*
 * Lets the player pick skills from a larger draw and grants them together. OnShow draws the
 * skills, then builds the empty places and a card for each skill. The states of these icons are
 * the only record of the choice: Unknown marks a free place, Selected a taken card. Choose copies
 * a card into the first free place and PutBack undoes that; when the last place is filled, the
 * battle gets the skills and the dialog closes.
 */
using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Screen;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Npc;

/// <summary>Some of several skills as a gift. Once the last place is filled, the hero has them.</summary>
[Layout("npc/choose")]
public sealed class NpcTalkMChooseN : NpcTalkContent
{
    private static readonly Colour Chosen = new(0x93, 0x93, 0x93);

    public required Text txtTitle;
    public required Text txtRemian;

    /// <summary>What is offered.</summary>
    public required Node perpareRoot;
    public required SkillIcon templatePrepare;

    /// <summary>The places for what is chosen.</summary>
    public required Node selectRoot;
    public required SkillIcon templateSelected;

    /// <summary>A gift can't be overlooked.</summary>
    public override bool CanLeave => false;

    public override bool TellsName => true;

    /// <summary>
    /// Inactive ones count too, because OnShow hides selectRoot when there is a single place, and
    /// Choose still has to find it.
    /// </summary>
    private IEnumerable<SkillIcon> Places => selectRoot.FindAll<SkillIcon>(includeInactive: true);

    /// <summary>
    /// Evaluated anew at each use, so it follows a change of state at once.
    /// </summary>
    private IEnumerable<SkillIcon> FreePlaces => Places.Where(place => place.State.HasFlag(SkillIconState.Unknown));

    protected override void OnShow()
    {
        var wish = Npc.GetOptionParams(1);
        var (pool, offered, wanted) = (wish[0], wish[1], wish[2]);
        List<KTableSkill.Entry> skills = [];
        Run.DropSkill(skills, DropSkillTiming.NPC, pool, offered);
        KLocalizeLabel.SetText(txtTitle, Npc.Title);
        // Keeps the places fewer than the offered skills, so that there is something to decide: 2
        // wanted of 3 gives 2 places, but 3 of 3 also gives 2.
        var places = wanted < offered ? wanted : offered - 1;
        GameUtils.CreateWithTemplate(Enumerable.Range(0, places), templateSelected, selectRoot, (_, place, _) =>
        {
            Clear(place);
            GameUtils.AddListener(place.ClickButton, () => PutBack(place));
        });
        GameUtils.CreateWithTemplate(skills, templatePrepare, perpareRoot, (skill, card, _) => Offer(card, skill));

        CardKeys.Give(Node, perpareRoot.FindAll<SkillIcon>().Select(card => card.ClickButton), decides: true);

        // a single place would be left as soon as it is filled
        selectRoot.SetActive(places > 1);
        ShowRemaining();
    }

    private static void Clear(SkillIcon place)
    {
        place.SetContent(-1);
        place.State = SkillIconState.Unknown;
    }

    private void Offer(SkillIcon card, KTableSkill.Entry skill)
    {
        // Set before the first State below, so that this state already colours the name.
        card.OnStateChanged = changed =>
            changed.SkillName!.Colour = changed.State.HasFlag(SkillIconState.Selected) ? Chosen : Colour.Ink;
        card.SetContent(skill.Id);
        card.State = SkillIconState.Frame | SkillIconState.Normal;
        GameUtils.FindAndSetText(card.Node, "txtDesc", GameUtils.Localization(Run.GetSkillDesc(skill)));
        Dialog.AddSkillButton(card.ClickButton, skill, () => Choose(card));
    }

    private void Choose(SkillIcon card)
    {
        // A taken card can't fill a second place, and without a free place the click does nothing.
        if (card.State.HasFlag(SkillIconState.Selected) || FreePlaces.FirstOrDefault() is not { } place)
            return;

        card.State = SkillIconState.Frame | SkillIconState.Selected;
        place.SetContent(card.SkillId);
        place.State = SkillIconState.Frame | SkillIconState.Normal;
        // With two places, the first pick leaves one free and stops here; the second goes on to
        // the grant.
        if (FreePlaces.Any())
        {
            ShowRemaining();
            return;
        }

        // Nothing is granted before this point, which is why PutBack only has to reset icons.
        foreach (var filled in Places)
            Battle.AddSkill(filled.SkillId, recordHistroy: true, isRestore: false);
        Dialog.CloseDialog();
    }

    private void PutBack(SkillIcon place)
    {
        // The card is found by the id in the place, so this must come before Clear, which sets it
        // to -1. An empty place matches no card and is left alone.
        var card = perpareRoot.FindAll<SkillIcon>().Find(card => card.SkillId == place.SkillId);
        if (card == null)
            return;

        card.State = SkillIconState.Frame | SkillIconState.Normal;
        Clear(place);
        ShowRemaining();
    }

    private void ShowRemaining() => KLocalizeLabel.SetText(txtRemian, "TID_CODE_MONSTER_SKILL_SELECT_NUM", FreePlaces.Count());
}
