using Varrowmede.Battle.Events;
using Varrowmede.Battle.Scene;
using Varrowmede.Engine;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Battle.Dialogs;

/// <summary>The dialogs over a run, as the player meets them.</summary>
public sealed class RunDialogTests : IDisposable
{
    private readonly GameFixture game = GameFixture.Start();
    private readonly BattleSceneRL scene;

    public RunDialogTests()
    {
        game.Host.Service<KEventManager>().Send(GameEvents.StartBattle.Create(GameMode.Roguelike, 2001));
        game.TickUntil(() => game.Host.Root.Find<BattleSceneRL>() is { Phase: not BattlePhase.STARTING });
        scene = game.Host.Root.Find<BattleSceneRL>()!;
        game.Tick(1);
    }

    private static UserData Player => KGameRuntime.Instance.UserData;

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_result_hands_over_what_can_be_used_at_home_and_leads_there_once()
    {
        const int nails = 3001;
        const int blueprint = 4103;
        var (gems, exits) = (Player.GetGem(), 0);
        KGameEventComponent.Create(new Node("listener")).Listen<BattleEvents.BeforeBattleExit>(_ => exits++);
        scene.BattleGameData.CollectDrops(
            new GameItem(Currency.COIN_BATTLE, 40), new GameItem(Currency.GEM, 3), new GameItem(nails, 2),
            new GameItem(blueprint, 1), new GameItem(Currency.GEM, 4));

        scene.FinishBattle(succ: false);
        game.Tick(3);
        var result = KUIManager.Instance.GetTop()!;
        result.OnConfirmKey();
        result.OnConfirmKey();
        game.TickUntil(() => OnScreen.Dialogs.SequenceEqual([Dialog.Main_Dialog]));

        Assert.Equal((1, gems + 7), (exits, Player.GetGem()));
        Assert.Equal([2, 1, 0], new[] { nails, blueprint, Currency.COIN_BATTLE }.Select(Player.GetItemCountByItemId));
    }
}
