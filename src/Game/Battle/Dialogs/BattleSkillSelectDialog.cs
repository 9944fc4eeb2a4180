/*
 * Offers the run's skill choices and hands the picked one to the battle scene. OnCreate has the
 * run fill choices, shows each on a card and ties the card's button to its index. Clicks and the
 * number keys of CardKeys both end in selectedSkillIndex, from which UpdateTipsAndButton redraws
 * the tip, the confirm button and the marks. OnConfirm passes the entry to the scene and closes,
 * while the back key does nothing.
 */
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Dialogs;

/// <summary>On a new floor the hero learns one of three skills. He can't go on without.</summary>
public sealed class BattleSkillSelectDialog(BattleSceneRL scene) : KGameDialogBase<BattleSkillSelectView>
{
    private readonly List<KTableSkill.Entry> choices = [];
    /// <summary>
    /// An index into both choices and view.skillViews, so the two must keep the same order; -1
    /// means that nothing is chosen.
    /// </summary>
    private int selectedSkillIndex = -1;

    public static void Show(BattleSceneRL battle) => new BattleSkillSelectDialog(battle).Open();

    public override void OnBackKey() { }

    protected override void OnCreate()
    {
        base.OnCreate();
        var run = scene.BattleGameDataRoguelike;
        run.DropSkill(
            choices, DropSkillTiming.SKILL, ChoosePool(run), BattleGameData.SKILL_COUNT, without: scene.FindIdleSkills());
        view.txtFloor.Value = GameUtils.ToLocalizedString(run.TerrainEntry.Floor);
        for (var i = 0; i < choices.Count; i++)
        {
            // Each listener needs its own copy: a captured i would have reached choices.Count by
            // the time anyone clicks.
            var index = i;
            view.skillViews[i].Show(choices[i], run);
            GameUtils.AddListener(view.skillViews[i].Button, () => OnSelectSkill(index));
        }

        // The test reads the field at each key press, so the key of the chosen card confirms.
        // Without it a second press would click the card again and undo the choice.
        CardKeys.Give(Node, view.skillViews.Select(card => card.Button), index => index == selectedSkillIndex);
        var known = run.GetAddedSkillList().Distinct().Select(id => KTableManager.GetSkillByID(id)!.Icon).ToList();
        view.known.SetActive(known.Count > 0);
        GameUtils.CreateWithTemplate(
            known, view.knownSkill, view.knownSkill.Node.Parent!, (icon, image, _) => image.Address = icon);
        GameUtils.AddListener(view.selectBtn, OnConfirm);
        UpdateTipsAndButton();
        KAudio.Instance.PlaySound("skill_open");
    }

    /// <summary>The very first choice of a beginner is between things that are easy to like.</summary>
    private static int ChoosePool(BattleGameDataRL run) => KLocalStorage.GetBool(LSKey.BEGINNER_PLAY_FIXED_SKILL)
        ? KTableUtil.GameConfigRl.BeginnerFirstSkillDrop
        : run.TerrainEntry.SkillDrop;

    private void OnSelectSkill(int index)
    {
        // Choosing the same card twice clears it: with 1 chosen, another click on 1 gives -1, a
        // click on 2 gives 2.
        selectedSkillIndex = selectedSkillIndex == index ? -1 : index;
        UpdateTipsAndButton();
    }

    private void UpdateTipsAndButton()
    {
        var isChosen = selectedSkillIndex >= 0;
        view.selectBtn.Interactable = isChosen;
        view.txtSelectTip.Value = isChosen ? Tell(choices[selectedSkillIndex]) : GameUtils.Localization("TID_UI_CHOOSE_SKILL");
        for (var i = 0; i < view.skillViews.Count; i++)
            view.skillViews[i].selected.SetActive(i == selectedSkillIndex);
    }

    /// <summary>What a skill does, and what its next star would add.</summary>
    private string Tell(KTableSkill.Entry skill)
    {
        var now = scene.BattleGameData.GetSkillDesc(skill);
        // The next star is left out where it has no text or would only repeat the present one.
        return skill.SkillDescAgain == "" || now == skill.SkillDescAgain
            ? GameUtils.Localization(now)
            : GameUtils.Localization("TID_UI_NEXT_STAR", GameUtils.Localization(now), GameUtils.Localization(skill.SkillDescAgain));
    }

    private void OnConfirm()
    {
        // Guards against a confirm with no choice, which would index choices at -1, and against
        // giving a second skill while the dialog closes.
        if (selectedSkillIndex < 0 || IsClosing)
            return;

        // whoever is interrupted before this chooses again, and between the same
        scene.OnSelectSkill(choices[selectedSkillIndex]);
        scene.KeepDeal();
        // ChoosePool reads this flag, so later dialogs draw from the floor's own SkillDrop.
        KLocalStorage.SetBool(LSKey.BEGINNER_PLAY_FIXED_SKILL, false);
        OnClose();
    }
}

[Layout("Battle_Skill_Select_Dialog")]
public sealed class BattleSkillSelectView : DialogViewBase
{
    public required Text txtFloor;
    public required List<SkillCard> skillViews;

    /// <summary>Asks for a choice, then tells what it does.</summary>
    public required Text txtSelectTip;
    public required Button selectBtn;

    /// <summary>What the hero has learned so far.</summary>
    public required Node known;
    public required Image knownSkill;
}
