using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine.Ui;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Progression;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Meta;

/// <summary>The pass, the missions, the chests and the offers, as a player finds them from the battle page.</summary>
public sealed class SeasonScreenTests : IDisposable
{
    private const int Day = 24 * 3600;

    private readonly GameFixture game = GameFixture.Start(open: OpenParts.Gear);

    public SeasonScreenTests()
    {
        // otherwise the gift of the day would open above the page
        Player.LoginReward.GetLoginReward([]);
        Player.OnMainlineBattleFinished(succ: true, KTableManager.GetMapRoom().Entries.Last(room => room.ChapterId == 2001));
        game.Tick(2);
    }

    private static UserData Player => UserData.Current;

    private static MainPrepareView Page => MenuDialog.GetCurrentPage<MainPreparePage>()!.View;

    public void Dispose() => game.Dispose();

    [Fact]
    public void An_errand_leads_to_a_level_whose_rewards_can_be_taken_once()
    {
        Player.BattlePass.UpdateBattleQuest(BattlePassQuestType.KILL_MONSTER, 100);
        OnScreen.Press(Page.btnBattlePass.button);
        OnScreen.Press("btnClaimAll", times: 2);
        Assert.Equal(Dialog.Common_Item_Claim_Dialog, OnScreen.Dialogs.Last());
        game.Tick(1);
        KUIManager.Instance.OnBackKey();
        game.Tick(1);

        KUIManager.Instance.GetTop()!.Node.FindAll<Toggle>().Single(tab => tab.Node.Name == "btnQuest").IsOn = true;
        OnScreen.Press("btnCollect1", times: 2);
        Assert.Equal(120, Player.BattlePass.BattlePassExp);
        Assert.Empty(Player.BattlePass.GetCurrentBattlePassLevelDetail()!.pickable);
    }

    [Fact]
    public void The_pass_closes_with_its_season_and_the_next_one_can_be_opened()
    {
        OnScreen.Press(Page.btnBattlePass.button);
        Assert.Equal(Dialog.Main_Battlepass_Info_Dialog, OnScreen.Dialogs.Last());
        TimeUtils.SyncTime(TimeUtils.ServerTimestamp + (28 * Day));
        game.Tick(3);
        Assert.Equal(Dialog.Main_Dialog, OnScreen.Dialogs.Last());
        OnScreen.Press(Page.btnBattlePass.button);
        Assert.Single(Player.BattlePass.GetCurrentBattlePassLevelDetail()!.pickable);
    }
}
