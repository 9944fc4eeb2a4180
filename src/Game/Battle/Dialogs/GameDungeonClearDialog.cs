using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Scene.Modes;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Guild.Logic;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Dialogs;

/// <summary>
/// The end of a battle in the guild's cellars: what it was worth to the guild and to the player. On the way home the guild
/// hears of both, the points and the card. What it doesn't hear now <see cref="GuildLife.Reports"/> keeps.
/// </summary>
public sealed class GameDungeonClearDialog(bool success, BattleSceneDungeon scene) : KGameDialogBase<GameDungeonClearView>
{
    /// <summary>Whoever still fights with his fingers must not close it.</summary>
    private const float SecondsToLook = 1;

    private GameClearInfo clearInfo = null!;
    private InputLock? inputLock;

    /// <summary>Battles of which the guild has not answered yet.</summary>
    private int requestCount;

    public override ResBar ResBarMask => ResBar.ResNone;

    private static UserData Player => UserData.Current;

    private BattleGameDataDungeon Data => (BattleGameDataDungeon)scene.BattleGameData;

    public override void OnConfirmKey() => OnClose();

    protected override void OnCreate()
    {
        base.OnCreate();
        scene.Ui?.SetVisible(false);
        clearInfo = Player.WithFlyAnim(GameUtils.ScreenCentre, _ => Data.Settle(success), manualPlay: true);
        view.Show(Data, clearInfo.Rewards, Player.Guild.TodayDungeonHistoryScore(Data.StartArgs.ActivityId));
        KAudio.Instance.PlaySound(success ? "victory" : "well_done");
        inputLock = new InputLock(this);
        this.Delay(SecondsToLook, () => inputLock.Dispose());
    }

    protected override void OnClose()
    {
        if (requestCount > 0)
            return;

        List<GuildBattleReport> reports = [.. Player.Guild.Reports];
        requestCount = reports.Count;
        if (requestCount == 0)
            scene.ToMenu(clearInfo);
        foreach (var report in reports)
        {
            GuildLogic.Tell(report, GetEventComp(), () =>
            {
                requestCount--;
                if (requestCount == 0)
                    scene.ToMenu(clearInfo);
            });
        }
    }
}

[Layout("Game_Dungeon_Clear_Dialog")]
public sealed class GameDungeonClearView : DialogViewBase
{
    public required Image imgCellar;

    /// <summary>The cellar and how far the hero came there.</summary>
    public required Text txtChapterLevelName;
    public required Text txtBattleScore;
    public required Text txtHistoryBattleScore;

    /// <summary>The card that the hero picked.</summary>
    public required Node txtDungeonEvent;
    public required Image imgCard;
    public required Text txtCard;
    public required RewardList rewardList;
    public required Node noReward;
    public required Button btnClose;

    public void Show(BattleGameDataDungeon data, IReadOnlyList<GameItem> rewards, int pointsOfToday)
    {
        var cellar = data.Chapter;
        imgCellar.Address = cellar.Icon;
        var name = GameUtils.Localization("TID_CODE_CHAPTER", cellar.Index + 1, GameUtils.Localization(cellar.ChapterName));
        KLocalizeLabel.SetText(txtChapterLevelName, "TID_UI_CELLAR_FLOOR", name, data.MapLevelId);
        txtBattleScore.Value = GameUtils.ToLocalizedString(data.Points, "N0");
        KLocalizeLabel.SetText(
            txtHistoryBattleScore, "TID_UI_CELLAR_POINTS_SO_FAR", GameUtils.ToLocalizedString(pointsOfToday, "N0"));
        txtDungeonEvent.SetActive(data.Card != null);
        if (data.Card is { } card)
        {
            imgCard.Address = card.Image;
            KLocalizeLabel.SetText(txtCard, "TID_CODE_GUILD_REWARD_CARD", GameUtils.Localization(card.EventTitle));
        }

        noReward.SetActive(rewards.Count == 0);
        rewardList.Node.SetActive(rewards.Count > 0);
        rewardList.Init(rewards, ItemIconCom.STANDARD_NO_FRAME);
    }
}
