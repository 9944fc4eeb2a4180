/*
 * Ties a side button to the chests of Roguelike mode. It is open by the chapter in ChapterId,
 * which the owner has to set, while the hint asks about the whole mode.
 */
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Season;

/// <summary>Leads to the chests along the chapters.</summary>
public sealed class ChapterRewardButton : SideButton
{
    /// <summary>The chapter that the page shows.</summary>
    public int ChapterId { get; set; }

    protected override bool IsOpen => ProjectConfig.IsOpen(OpenParts.Gear)
        && MainChapterRewardDialog.IsSomethingLeft(GameMode.Roguelike, ChapterId);

    protected override bool HasHint => UserData.Current.ChapterChests.HasReceivableChapterReward(GameMode.Roguelike);

    protected override void Press() => new MainChapterRewardDialog(GameMode.Roguelike, ChapterId).Open();
}
