/*
 * Presents newly unlocked skills before the game goes on, if the player's progress calls for it.
 * Show compares the stored chapter with the highest one reached and either opens the dialog or
 * runs the callback at once. Closing stores -1, so the same skills aren't shown again, and then
 * runs the callback.
 */
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Dialogs;

/// <summary>Shows the skills that came with a new chapter, once. Held, each tells what it does.</summary>
public sealed class GameUnlockSkillDialog(List<KTableSkill.Entry> skills, Action? onFinish) : KGameDialogBase<GameUnlockSkillView>
{
    /// <summary>Shows what there is to show, and then goes on.</summary>
    public static void Show(GameMode mode, Action callback)
    {
        // Counts as chapter 0 if no normal chapter has been reached.
        var chapter = UserData.Current.HighestChapterReached(GameMode.ChapterNormal)?.Id ?? 0;
        var unlocked = KTableSkill.UnlockSkillList(chapter);
        if (mode == GameMode.ChapterNormal && unlocked.Count > 0 && KLocalStorage.GetInt(LSKey.SKILL_UNLOCKED_NEW) == chapter)
            new GameUnlockSkillDialog(unlocked, callback).Open();
        else
            callback();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        KAudio.Instance.PlaySound("skill_unlock");
        // Too many skills are only logged: the loop runs over the view's places, so the surplus
        // stays unseen.
        if (skills.Count > view.skills.Count)
            Host.Log.Error("GameUnlockSkillDialog", $"进度回退造成可解锁的技能数量过多:{skills.Count}，超出界面预设数量上限:{view.skills.Count}");
        // Places beyond the last skill get null and hide themselves: with two skills and four
        // places, the last two disappear.
        for (var i = 0; i < view.skills.Count; i++)
            view.skills[i].Show(skills.ElementAtOrDefault(i), view.bubble);
        GameUtils.AddListener(view.btnBg, OnClose);
    }

    protected override void OnClose()
    {
        // Keeps another click during closing from running onFinish twice.
        if (IsClosing)
            return;

        base.OnClose();
        KLocalStorage.SetInt(LSKey.SKILL_UNLOCKED_NEW, -1);
        onFinish?.Invoke();
    }
}

[Layout("Game_Unlock_Skill_Dialog")]
public sealed class GameUnlockSkillView : DialogViewBase
{
    public required Button btnBg;
    public required List<NewSkill> skills;
    public required SkillBubble bubble;
}

/// <summary>A skill that one may meet from now on: layout <c>battle/new_skill</c>.</summary>
public sealed class NewSkill : View
{
    public required Image imgSkill;
    public required Text txtName;

    public void Show(KTableSkill.Entry? skill, SkillBubble bubble)
    {
        Node.SetActive(skill != null);
        if (skill == null)
            return;

        imgSkill.Address = skill.Icon;
        KLocalizeLabel.SetText(txtName, skill.SkillName);
        bubble.TellOn(Node.Get<Button>()!, () => skill);
    }
}
