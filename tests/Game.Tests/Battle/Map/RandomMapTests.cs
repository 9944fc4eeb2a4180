/*
 * Checks the drafts of random rooms over a range of seeds, and the numbers that are refused. A
 * finished map is wrapped in a second RandomMap just to ask whether its floor hangs together. A
 * refusal gives null and one line in the log.
 */
using Varrowmede.Battle.Map;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Battle.Map;

public sealed class RandomMapTests : HostTest
{
    [Theory]
    [InlineData(21, 21, 0.45f, 0)]
    [InlineData(13, 17, 0.59f, 0.1f)]
    [InlineData(5, 5, 0.45f, 0)]
    public void Every_draft_is_one_floor_with_open_gates_and_spread_monsters(int width, int depth, float stones, float nails)
    {
        for (var seed = 0; seed < 30; seed++)
        {
            var settings = new RandomMapSettings { StonePct = stones, NailPct = nails };
            var map = RandomMap.OnRandomMap(new Cell(width, depth), settings, new SeededRandom(seed))!;

            var draft = new RandomMap(map, settings, new SeededRandom(0));
            Assert.True(draft.IsOnePool());
            Assert.All(GatePlaces.Middles(map.Size), gate =>
                Assert.All(gate.Inside.Around(), cell => Assert.Equal(BattleObjectCategory.EMPTY, map.GetTile(cell))));
            var monsters = map.GetBossPositions();
            Assert.InRange(monsters.Count, 0, settings.MonsterMaxCount + 1);
            // A monster is zero steps from itself, so looking for a distance of exactly one finds
            // only neighbours.
            Assert.All(monsters, one => Assert.DoesNotContain(monsters, other => other.Cell.StepsTo(one.Cell) == 1));
        }
    }

    /// <summary>
    /// Zero counts as even. -3 is odd and so passes that test, to be stopped by the limits of the
    /// size. Stones are refused at 0.6, while 0.59 above still works.
    /// </summary>
    [Theory]
    [InlineData(20, 21, 0.45f, "宽不能是偶数")]
    [InlineData(21, 0, 0.45f, "长不能是偶数")]
    [InlineData(21, 21, 0.6f, "石头概率过高")]
    [InlineData(-3, -3, 0.45f, "5 to 99 cells")]
    public void Numbers_that_give_no_room_are_refused(int width, int depth, float stones, string complaint)
    {
        var settings = new RandomMapSettings { StonePct = stones };
        Assert.Null(RandomMap.OnRandomMap(new Cell(width, depth), settings, new SeededRandom(1)));
        Assert.Contains(complaint, Assert.Single(Log));
    }
}
