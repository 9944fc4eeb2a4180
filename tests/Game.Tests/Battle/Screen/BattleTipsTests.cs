/*
 * Sends finds to the currency tips of the game view and reads the text on screen. Coins of 3 and 4
 * add up to 7. Gems of 1 and 2 wait behind them, add up unseen, and appear as 3 once the coins
 * have had their time.
 */
using Varrowmede.Battle.Screen;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Player;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Game.Tests.Battle.Screen;

public sealed class BattleTipsTests : HostTest
{
    [Fact]
    public void Finds_of_one_currency_add_up_and_another_takes_their_place()
    {
        KTableUtil.ReloadTable();
        var tips = Layouts.Build<GameView>("layouts/Game_Dialog", Host.Root).currencyTips;
        Find(Currency.COIN_BATTLE, 3);
        Find(Currency.COIN_BATTLE, 4);
        Assert.Equal("+ 7", Seen());
        Find(Currency.GEM, 1);
        Find(Currency.GEM, 2);
        Assert.Equal("+ 7", Seen());
        Tick(0.3f);
        Assert.Equal("+ 3", Seen());
        Tick(1);
        Assert.Equal("", Seen());

        string Seen() => string.Concat(OnScreen.TextsOf(tips.Node));

        // One tick after each event lets the tips take it in before the next one comes.
        void Find(int currency, int count)
        {
            Host.Service<KEventManager>().Send(GameEvents.ShowCurrencyCollectTips.Create(currency, count));
            Host.Tick();
        }
    }

    private void Tick(float seconds)
    {
        // Follows the clock of the host, so it always plays at least the given time.
        for (var end = Host.Time.Now + seconds; Host.Time.Now < end;)
            Host.Tick();
    }
}
