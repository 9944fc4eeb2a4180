/*
 * Draws a chest with its requirement, contents and the button that fits its state. Show can be
 * called again on a used row, because it first undoes the slide of Leave. Leave starts that slide
 * and returns its length, so that the caller knows how long to wait.
 */
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Player.Season;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Meta.Season;

/// <summary>A chest along a chapter, with all that is in it.</summary>
public sealed class ChapterRewardItem : View
{
    private const string Leaving = "leave";

    public required Text txtRequirement;
    public required Node itemParent;
    public required ItemIcon itemIcon;
    public required Button btnClaim;
    public required Button btnUnreach;

    /// <summary>
    /// The chest last shown; null before the first Show.
    /// </summary>
    public IChestLevel? Level { get; private set; }

    /// <summary>Slides out, and answers how long that takes.</summary>
    public float Leave()
    {
        var clips = Node.Get<ClipPlayer>()!;
        clips.Play(Leaving);
        return clips.LengthOf(Leaving);
    }

    public void Show(GameMode mode, IChestLevel level, Action claim)
    {
        Level = level;
        // The first moment of the clip puts a row that has slid out back in its place.
        Node.Get<ClipPlayer>()!.Sample(Leaving, 0);
        // Any state other than Receivable counts as closed here and gets the button that merely
        // prompts.
        var canOpen = UserData.Current.ChapterChests.GetChapterRewardState(level) == RewardState.Receivable;
        Node.Get<Image>()!.Address = canOpen ? "ui/paper" : "ui/card";
        txtRequirement.Colour = canOpen ? Colour.Ink : Colour.White;
        // Index counts from 0, so the chapter with index 2 reads as 3; an unknown chapter reads as
        // 1.
        KLocalizeLabel.SetText(
            txtRequirement, mode == GameMode.ChapterMaster ? "TID_CODE_REWARD_MASTER_REQUEST" : "TID_CODE_REWARD_CHAPTER_REQUEST",
            (KTableManager.GetChapterByID(level.ChapterId)?.Index ?? 0) + 1, level.LevelProgress);
        ItemIcon.ShowAll(ChapterChests.CreateChapterRewardDrop(level), itemIcon, itemParent);
        btnClaim.Node.SetActive(canOpen);
        btnUnreach.Node.SetActive(!canOpen);
        GameUtils.SetListener(btnClaim, claim);
        GameUtils.SetListener(btnUnreach, () => GameUtils.Prompt("TID_CODE_REWARD_UNLOCK_TIPS"));
    }
}
