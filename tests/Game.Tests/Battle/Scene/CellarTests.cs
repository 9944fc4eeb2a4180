/*
 * Checks guild dungeon battles: how cards raise the points, whose interrupted battle can be taken
 * up again, and that a level keeps its card over restarts. The first test settles battle data
 * without a scene; the other two send a start event to the running fixture and then ask for a
 * restore. A restore succeeds only when guild and period match those the battle was entered with,
 * so the arguments and ThisWeek must agree.
 */
using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Scene.Modes;
using Varrowmede.Battle.Screen;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;
using static Varrowmede.Battle.Scene.BattleSnapshot;

namespace Varrowmede.Game.Tests.Battle.Scene;

public sealed class CellarTests : IDisposable
{
    /// <summary>
    /// Ids of cards, not factors: from 40 points, card 7 makes 60, card 9 makes 80 and card 1
    /// leaves them at 40.
    /// </summary>
    private const int HalfAsMuchAgain = 7;
    private const int Twice = 9;
    private const int Loud = 1;

    private static readonly GuildActivityInfo ThisWeek = new() { Id = 1, Period = "week 1" };

    private readonly GameFixture game = GameFixture.Start(open: OpenParts.Guild);

    /// <summary>
    /// Looked up at each use, because a restore may put another dialog and scene in place; it
    /// throws while no GameDialog is open.
    /// </summary>
    private static BattleScene Scene => KUIManager.Instance.FindDialog<GameDialog>()!.Scene!;

    public void Dispose() => game.Dispose();

    /// <summary>The first floor of the first cellar is worth 40 points.</summary>
    [Theory]
    [InlineData(40, Loud)]
    [InlineData(60, HalfAsMuchAgain)]
    [InlineData(80, Loud, Twice)]
    [InlineData(60, HalfAsMuchAgain, Twice)]
    public void The_last_card_that_raises_the_points_decides(int points, int card, params int[] cardsOfGuild)
    {
        var args = new BattleEnterArgsDungeon { GuildId = "g", ActivityId = 1, Period = "p", ChapterId = 3401 };
        args.GuildBuffEventId.Add(cardsOfGuild);
        var battle = (BattleGameDataDungeon)BattleGameData.NewData(GameMode.Dungeon, args, UserData.Current);
        // The picked card counts after those of the guild: 7 over the guild's 9 gives 60, not 80
        // or 120, while 1 raises nothing and leaves the guild's 80.
        battle.PickCard(card);

        battle.Settle(success: false);
        Assert.Equal(points, battle.Points);
        Assert.Equal(points, UserData.Current.Guild.TodayDungeonHistoryScore(1));
    }

    [Theory]
    [InlineData("guild", "week 1", RestoreResult.OK)]
    [InlineData("guild", "week 2", RestoreResult.LOAD_FAILED)]
    [InlineData("other", "week 1", RestoreResult.LOAD_FAILED)]
    public void An_interrupted_battle_waits_for_its_guild(string guild, string week, RestoreResult expected)
    {
        var args = new BattleEnterArgsDungeon { GuildId = "guild", ActivityId = 1, Period = "week 1", ChapterId = 3401 };
        game.Host.Service<KEventManager>().Send(GameEvents.StartBattle.Dungeon(args));
        game.Tick(seconds: 1);

        // A restore without guild and activity declines a dungeon battle but must leave it in
        // place, since the next call still has to find it.
        Assert.Equal(RestoreResult.OTHER_OCCASION, Restore(this, out _));
        var activity = new GuildActivityInfo { Id = 1, Period = week };
        Assert.Equal(expected, Restore(GameEvents.EventTryRestoreDungeonBattle.Create(guild, activity), out _));
    }

    [Fact]
    public void Each_level_with_monsters_has_one_card_however_often_the_program_ends()
    {
        var args = new BattleEnterArgsDungeon { GuildId = "guild", ActivityId = 1, Period = "week 1", ChapterId = 3401 };
        game.Host.Service<KEventManager>().Send(GameEvents.StartBattle.Dungeon(args));
        ChooseSkill();
        GoOn();
        game.TickUntil(() => KUIManager.Instance.GetTop() is BattleCardSelectDialog);
        OnScreen.Press("card");
        OnScreen.Press("actionButton");
        game.Tick(1);
        if (KUIManager.Instance.GetTop() is BattleSkillDialog)
            ChooseSkill();
        Assert.Equal(BattlePhase.FIGHTING, Scene.Phase);
        var card = ((BattleGameDataDungeon)Scene.BattleGameData).Card;

        // Each round resumes before the gate, which has to be passed again. A second card offer
        // would lie on top of the GameDialog, and a new draw could change the compared card.
        for (var i = 0; i < 2; i++)
        {
            game.Host.Service<KEventManager>().Send(GameEvents.EventTryRestoreDungeonBattle.Create("guild", ThisWeek));
            OnScreen.Choose(1);
            game.Tick(3);
            GoOn();
            game.Tick(3);
            Assert.IsAssignableFrom<GameDialog>(KUIManager.Instance.GetTop());
            Assert.Equal((BattlePhase.FIGHTING, card), (Scene.Phase, ((BattleGameDataDungeon)Scene.BattleGameData).Card));
        }

        void ChooseSkill()
        {
            game.TickUntil(() => KUIManager.Instance.GetTop() is BattleSkillDialog);
            OnScreen.Press(KUIManager.Instance.GetTop()!.Node.Get<BattleSkillView>()!.skillViews[0].Button);
            game.Tick(1);
        }

        void GoOn()
        {
            game.TickUntil(() => Scene.IsDoorOpen);
            Scene.PlayerEnterGate(BattleMap.GateOrientation.UP);
        }
    }
}
