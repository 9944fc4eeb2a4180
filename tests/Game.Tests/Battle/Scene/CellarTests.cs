using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Scene.Modes;
using Varrowmede.Player;
using Varrowmede.Protocol;

namespace Varrowmede.Game.Tests.Battle.Scene;

public sealed class CellarTests : IDisposable
{
    private const int HalfAsMuchAgain = 7;
    private const int Twice = 9;
    private const int Loud = 1;

    private readonly GameFixture game = GameFixture.Start();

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
        battle.PickCard(card);

        battle.Settle(success: false);
        Assert.Equal(points, battle.Points);
        Assert.Equal(points, UserData.Current.Guild.TodayDungeonHistoryScore(1));
    }
}
