/*
 * Feeds the dynamic difficulty of one battle thirty fights with the same loss and checks where the
 * level stands: at 10 when nothing is lost, at -6 when nine tenths of the base health goes each
 * time.
 */
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;

namespace Varrowmede.Game.Tests.Battle.Scene;

public sealed class DifficultyTests : FightTest
{
    [Theory]
    [InlineData(0, 10)]
    [InlineData(0.9f, -6)]
    public void Monsters_get_neither_stronger_nor_weaker_without_an_end(float lostInEachFight, int level)
    {
        OpenHall(5, 5);
        var battle = Scene.BattleGameData;
        battle.Statistics.LevelMonsterKilledNum = 1;
        for (var fight = 0; fight < 30; fight++)
        {
            battle.Statistics.DyndHurtValue = lostInEachFight * battle.GetBaseValueInt(PName.MaxHp);
            battle.Statistics.DyndHurtCount = KTableUtil.BattleConfig.DynamicDamageTakenTimes;
            battle.UpdateDynd(DyndTiming.INIT);
        }

        Assert.Equal(level, battle.Statistics.DyndLevel);
    }
}
