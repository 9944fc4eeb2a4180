using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Net;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Dialogs;

/// <summary>What all modes show at the end of a battle.</summary>
public abstract class ClearView : DialogViewBase
{
    public required ValueCell time;
    public required Text trophyText;
    public required Text txtNothing;
    public required RewardList rewardList;
    public required Button btnClose;

    public ClipPlayer anims => Node.Get<ClipPlayer>()!;

    public void ShowTime(BattleGameData data)
    {
        var seconds = (int)data.Statistics.ChapterPlayTime;
        time.txtValue.Value = $"{seconds / 60:D2}:{seconds % 60:D2}";
    }

    /// <summary>Prepares the rewards. They stay hidden until they fly in.</summary>
    /// <param name="firstMarkCount">How many of them, from the start, are marked.</param>
    public void ShowRewards(IReadOnlyList<GameItem> rewards, int firstMarkCount = 0)
    {
        KLocalizeLabel.SetText(trophyText, "TID_UI_LOOT_LIST");
        txtNothing.Node.SetActive(rewards.Count == 0);
        rewardList.Init(rewards, ItemIconCom.STANDARD_NO_FRAME, firstMarkCount);
        rewardList.Node.SetActive(false);
    }
}

/// <summary>The end of a run or of a chapter.</summary>
[Layout("Game_Clear_Dialog")]
public sealed class GameClearView : ClearView
{
    public required List<Text> titles;

    /// <summary>Only where there is something to show to others.</summary>
    public required Button btnShare;

    /// <summary>The first belongs to a battle that was lost, the second to one that was won.</summary>
    public required List<Node> levelPassedWings;

    /// <summary>One for each floor, gold for those behind the hero.</summary>
    public required Image star;
    public required Image imgHero;

    /// <summary>What was missing, for whoever has not made it.</summary>
    public required Text txtNear;
    public required ValueCell sentHome;

    /// <summary>How far the hero came, and where.</summary>
    public required ValueCell level;

    /// <summary>How many players have not come as far.</summary>
    public required Text txtRank;

    /// <summary>Shows what was reached, and answers the family of clips that goes with it.</summary>
    public string ShowOutcome(GameClearInfo info)
    {
        var isRecord = info.Result == GameClearResult.NEW_RECORD_LEVEL;
        var isPraised = isRecord || info.IsWon;
        var title = GameUtils.Localization(
            isRecord ? "TID_CODE_CLEAR_NEW_RECORD" : isPraised ? "TID_CODE_CLEAR_WIN" : "TID_CODE_CLEAR_WELL_DONE",
            info.Data.RoomEntry.LevelProgress);
        titles.ForEach(label => label.Value = title);
        levelPassedWings[0].SetActive(!isPraised);
        levelPassedWings[1].SetActive(isPraised);
        return isPraised ? "victory" : "well_done";
    }

    /// <summary>Shows how many floors of a chapter the hero has behind him.</summary>
    public void ShowFloors(string chapterName, int done, int all)
    {
        var name = GameUtils.Localization(chapterName);
        level.txtName.Value = name;
        level.txtValue.Value = GameUtils.Localization("TID_CODE_CHAPTER_PROGRESS", name, done, all);
        GameUtils.CreateWithTemplate(Enumerable.Range(0, all), star, star.Node.Parent!, (floor, one, _) =>
            one.Address = floor < done ? "ui/star" : "ui/star-empty");
    }

    /// <summary>Compares a level with what all players reach in its chapter, if that is known.</summary>
    public void ShowRank(int chapterId, int levelId)
    {
        var rank = ChapterStatistics.Instance.GetRealRank(chapterId, levelId);
        txtRank.Node.SetActive(rank >= 1);
        KLocalizeLabel.SetText(txtRank, "TID_CODE_CHAPTER_RANK", $"{Math.Clamp(rank, KTableUtil.GameConfig.FakeRank, 99)}%");
    }

    /// <summary>Gives a reason to go again: how little was missing.</summary>
    public void ShowWhatIsNear(BattleGameData data)
    {
        var run = data as BattleGameDataRL;
        var gems = UserData.Current.GetNextTalentPrice() - UserData.Current.GetGem();
        txtNear.Value = run?.DoorsToEnd() switch
        {
            0 when run.GetCurrentRoom().Type == RoomType.BOSS => GameUtils.Localization("TID_UI_BOSS_LEFT"),
            0 => GameUtils.Localization("TID_UI_NO_ROOM_LEFT", EndOf(run)),
            1 => GameUtils.Localization("TID_UI_ONE_ROOM_LEFT", EndOf(run)),
            (2 or 3) and var doors => GameUtils.Localization("TID_UI_ROOMS_LEFT", doors, EndOf(run)),
            _ when gems > 0 => GameUtils.Localization("TID_UI_GEMS_TO_TALENT", gems),
            _ when gems != null => GameUtils.Localization("TID_UI_TALENT_IN_REACH"),
            _ => "",
        };

        static string EndOf(BattleGameDataRL run) => run.RoomInfo.GetRoomByType(RoomType.BOSS) != null
            ? GameUtils.Localization("TID_UI_THE_BOSS")
            : GameUtils.Localization("TID_UI_THE_FLOOR", run.TerrainEntry.LevelProgress + 1);
    }

    /// <summary>Shows who fought, how long, and how many he sent home.</summary>
    public void ShowDeeds(BattleGameData data, bool isPraised)
    {
        var hero = KTableManager.GetHeroByID(data.HeroId);
        imgHero.Address = (isPraised ? hero?.PictureCard : hero?.PictureTired) ?? "";
        ShowTime(data);
        sentHome.txtValue.Value = GameUtils.ToLocalizedString(data.Statistics.MonsterKilled);
    }
}
