/*
 * Plays a run up to its end, spoils the line, takes the last step and disposes the game, then
 * starts another one and compares gems and dialogs. Player, Line and Play come from NetTest, and
 * what the server knows outlives the single game. LoseLine has to come just before the step under
 * test, because whatever is sent afterwards is affected too.
 */
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Game.Tests.Net;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Battle.Scene;

/// <summary>The program is killed while a run ends. The last that it sends may reach the server or not.</summary>
public sealed class EndingTests : NetTest
{
    private const int Found = 7;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_result_that_was_shown_counts_once(bool isHeard)
    {
        int gems;
        using (var game = Play())
        {
            var scene = FindGems(game);
            while (!scene.BattleGameData.IsLastMap)
                game.LeaveRoom(RoomType.PORTAL, RoomType.BOSS);

            // the gift of the day, which comes with chapter 2, would mix with what the run brought
            Player.LoginReward.GetLoginReward([]);
            game.Tick(2);
            LoseLine(isHeard);
            scene.FinishBattle(succ: true);
            // Read after the finish, so it already holds what the run brought; later starts must
            // show exactly this number.
            gems = Player.GetGem();
            game.Tick(0.5);
        }

        // The second start shows that a result made good at the first one is not added again.
        for (var start = 0; start < 2; start++)
        {
            using var game = Play();
            game.Tick(1);
            Assert.Equal((gems, 2002), (Player.GetGem(), Player.HighestChapterReached(GameMode.Roguelike)!.Id));
            Assert.Null(OnScreen.Question);
        }
    }

    [Fact]
    public void Whoever_lies_on_the_ground_keeps_what_he_has_found()
    {
        int gems;
        using (var game = Play())
        {
            // the last of it still flies to him as he falls
            Fall(game).BattleGameData.CollectDrops(new GameItem(Currency.GEM, 1));
            // What is collected stays with the run until it is settled, so this number lacks both
            // the 7 and the 1 that the next start pays out.
            gems = Player.GetGem();
            LoseLine(isHeard: false);
        }

        using var next = Play();
        next.TickUntil(() => OnScreen.Dialogs.Contains(Dialog.Common_Item_Claim_Dialog));
        Assert.Equal(gems + Found + 1, Player.GetGem());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_has_paid_to_get_up_goes_on_and_who_has_not_keeps_his_gems(bool isHeard)
    {
        int gems;
        using (var game = Play())
        {
            // Marks the free revive as used, since the sum below counts on the button costing
            // ReviveCostGem.
            Player.OnNoviceFreeRevive();
            Fall(game);
            gems = Player.GetGem();
            LoseLine(isHeard);
            OnScreen.Press("reviveBtn");
            game.Tick(0.1);
        }

        using var next = Play();
        next.Tick(1);
        Assert.Equal(isHeard, OnScreen.Question != null);
        // A payment that was heard stands, and the 7 found gems stay in the run that is offered
        // again. One that was not heard costs nothing, and the run is settled with its 7 gems.
        Assert.Equal(gems + (isHeard ? -KTableUtil.GameConfig.ReviveCostGem : Found), Player.GetGem());
        if (!isHeard)
            return;

        OnScreen.Choose(1);
        Assert.Equal(1, next.AwaitRun().Statistics.ReviveCount);
    }

    private static BattleSceneRL FindGems(GameFixture game)
    {
        var scene = game.StartRun();
        scene.BattleGameData.CollectDrops(new GameItem(Currency.GEM, Found));
        return scene;
    }

    private static BattleSceneRL Fall(GameFixture game)
    {
        var scene = FindGems(game);
        game.Tick(2);
        scene.DestroyBattleObject(scene.Player!, DestroyBattleObjectReason.KILLED);
        game.TickUntil(() => OnScreen.Dialogs.Contains(Dialog.Game_Revive_Dialog));
        game.Tick(0.5);
        return scene;
    }

    /// <summary>
    /// With ReplyLost the server gets the message and only its answer is missing; with Lost the
    /// message itself never arrives.
    /// </summary>
    private void LoseLine(bool isHeard) => Line.Weather = isHeard ? Trouble.ReplyLost : Trouble.Lost;
}
