/*
 * Runs a chain of skill choices, one dialog for each choice that is due. Show opens a dialog whose
 * closing callback calls Show again with one choice fewer, until none is left and onFinished runs.
 * Inside a dialog, ShowChoices draws skills into the shared list choices through DropSkill, and
 * the cards refer to that list by index. OnSelectSkill hands the chosen skill to the scene and
 * closes; ReselectSkill draws again into the same list.
 */
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Dialogs;

/// <summary>
/// Where heroes rise by levels, each level teaches one of three skills. The first tap decides; a long one explains.
/// </summary>
/// <param name="left">Choices that are still due, this one included.</param>
/// <param name="level">The hero's new level, which the last choice is for.</param>
public sealed class BattleSkillDialog(
    BattleSkillDialog.Reason reason, BattleScene scene, int left, Action onClose, int level)
    : KGameDialogBase<BattleSkillView>
{
    private readonly List<KTableSkill.Entry> choices = [];
    private bool isChosen;

    public enum Reason
    {
        TECH_INITIAL_SKILL,
        LV_UP,
        DDUNGEN_EVENT,
    }

    /// <summary>Lets the player choose so many times, one after the other, and then goes on.</summary>
    public static void Show(Reason reason, BattleScene battle, int count, Action onFinished, int level)
    {
        // This ends the chain, and a caller with nothing to choose goes straight on without a
        // dialog.
        if (count < 1)
        {
            onFinished();
            return;
        }

        if (reason == Reason.LV_UP)
            KAudio.Instance.PlaySound("battle_upgrade");
        // The level is passed on unchanged while the count falls; the dialog works out from both
        // which level it is showing.
        new BattleSkillDialog(
            reason, battle, count, () => Show(reason, battle, count - 1, onFinished, level), level).Open();
    }

    /// <summary>Draws skills from the pool that fits the player's progress.</summary>
    public static void DropSkill(List<KTableSkill.Entry> result, BattleGameData data, int count)
    {
        var (pool, without) = ChoosePool(data);
        data.DropSkill(result, DropSkillTiming.SKILL, pool, count, without);
    }

    /// <summary>
    /// Back does nothing, so it can't be used to leave without a skill.
    /// </summary>
    public override void OnBackKey() { }

    public override void OnConfirmKey()
    {
        if (!CardKeys.TakeFramed(Node))
            base.OnConfirmKey();
    }

    public override void OnDisappearFinished()
    {
        base.OnDisappearFinished();
        // The callback waits until the dialog has disappeared, so the next one doesn't open on top
        // of it.
        onClose();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        for (var i = 0; i < view.skillViews.Count; i++)
        {
            var index = i;
            GameUtils.AddListener(view.skillViews[i].Button, () => OnSelectSkill(index));
            // The bubble gets a function instead of a skill, so after a reselect it explains the
            // new choice at this index.
            view.bubble.TellOn(view.skillViews[i].Button, () => choices[index], scene.BattleGameData);
        }

        CardKeys.Give(Node, view.skillViews.Select(card => card.Button), decides: true);
        KLocalizeLabel.SetText(view.txtTitle, reason switch
        {
            Reason.TECH_INITIAL_SKILL => "TID_CODE_INITIAL_SKILL",
            Reason.LV_UP => "TID_CODE_SKILL_LEVEL",
            _ => "TID_CARD_SKILL_SELECT_TITLE",
        });
        view.badge.SetActive(reason == Reason.LV_UP);
        // With level 7 and three choices due, left runs 3, 2, 1 and the dialogs show levels 5, 6
        // and 7.
        view.txtLevelNum.Value = GameUtils.ToLocalizedString(level - left + 1);

        // only what always works comes along into battles that are no run
        if (reason == Reason.TECH_INITIAL_SKILL && scene.BattleGameData.SelectedTalent is { Mode: > 0 } talent)
            KLocalizeLabel.SetText(view.txtSelectTip, "TID_UI_CHOOSE_WITHOUT_TALENT", GameUtils.Localization(talent.TalentName));

        var chances = scene.BattleGameData.ReselectSkillChance;
        view.btnReselect.Node.SetActive(chances > 0);
        view.btnReselect.Label!.Value = GameUtils.Localization("TID_CODE_REFRESH_SKILLS_NUM", chances);
        GameUtils.AddListener(view.btnReselect, ReselectSkill);
        ShowChoices();
    }

    private static (int Pool, IEnumerable<int>? Without) ChoosePool(BattleGameData data)
    {
        var chapter = data.Chapter;
        if (chapter.GameMode is not (GameMode.ChapterNormal or GameMode.ChapterMaster or GameMode.Beginner))
            return (chapter.SkillDrop, null);

        var player = UserData.Current;
        var level = data.PlayerLevel;
        var firstPools = KTableUtil.GameConfig.Chapter1SkillDrop;
        // While chapter 1 is the highest reached, each early level has a pool of its own: level 1
        // takes entry 0, and levels beyond the array fall through to the rules below. Only these
        // pools come with a list of skills to leave out.
        if (level <= firstPools.Length && player.HighestChapterReached(GameMode.ChapterNormal)?.Id == 1)
            return (firstPools[level - 1], data.AddedRawSkills);

        // The pool comes from the highest chapter reached in this mode, even when an earlier one
        // is played; the played chapter only stands in when none is known.
        var top = player.HighestChapterReached(data.GameMode) ?? chapter;
        // The unique pool needs the highest chapter itself, a level below the maximum and few
        // enough challenges. With a maximum of 5 and 2 rounds, level 4 at a count of 2 gets it;
        // level 5 or a count of 3 gets the common pool.
        var isNew = chapter.Id == top.Id && top.UniqueSkillDrop != 0 && level < top.UniqueSkillDropMaxLevel
            && player.GetChapterChallengeTimes(chapter.Id) <= top.UniqueSkillDropRounds;
        return (isNew ? top.UniqueSkillDrop : top.SkillDrop, null);
    }

    private void ShowChoices()
    {
        var data = scene.BattleGameData;
        DropSkill(choices, data, BattleGameData.SKILL_COUNT);
        for (var i = 0; i < choices.Count; i++)
            view.skillViews[i].Show(choices[i], data);
        KAudio.Instance.PlaySound("skill_open");
    }

    /// <summary>Offers other skills, once in each dialog.</summary>
    private void ReselectSkill()
    {
        view.bubble.Hide();
        // Hiding the button is what limits a dialog to one reselect, whatever chances remain.
        view.btnReselect.Node.SetActive(false);
        KLocalizeLabel.SetText(view.txtSelectTip, "TID_CODE_RANDOM_AGAIN_PICK");
        scene.BattleGameData.OnReselectSkill();
        Node.Get<ClipPlayer>()!.Play("Battle_Skill_Dialog_new");
        ShowChoices();
    }

    private void OnSelectSkill(int index)
    {
        // Cards can still be tapped while the dialog closes; without this flag a second tap would
        // give another skill.
        if (isChosen)
            return;

        isChosen = true;
        // The scene gets the skill before the dialog closes, and so before the next dialog of the
        // chain draws its choices.
        scene.OnSelectSkill(choices[index]);
        OnClose();
    }
}

[Layout("Battle_Skill_Dialog")]
public sealed class BattleSkillView : DialogViewBase
{
    public required Text txtTitle;
    public required Node badge;
    public required Text txtLevelNum;
    public required Text txtSelectTip;
    public required List<SkillCard> skillViews;
    public required Button btnReselect;
    public required SkillBubble bubble;
}
