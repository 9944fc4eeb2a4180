using Varrowmede.Ability;
using Varrowmede.Ability.Passives;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Util;

namespace Varrowmede.Battle.Screen;

/// <summary>Adds up the health of the bosses who wait in a room.</summary>
public static class BossHpHelper
{
    /// <summary>Ends the count of a monster that would split into itself.</summary>
    private const int LargestFamily = 64;

    /// <summary>How many monsters of each kind stand on a map, in the order of its cells.</summary>
    public static OrderedDictionary<int, int> GetMonsters(BattleMap map, out int totalCount)
    {
        var counts = new OrderedDictionary<int, int>();
        totalCount = 0;
        foreach (var node in map.TileNodes())
        {
            for (var layer = 0; layer <= map.MonsterLayerCount; layer++)
            {
                if (node.GetMonsterType(layer) is var id and not 0)
                {
                    counts[id] = counts.GetValueOrDefault(id) + 1;
                    totalCount++;
                }
            }
        }

        return counts;
    }

    /// <summary>The health of all bosses among them.</summary>
    public static int TotalOf(IReadOnlyDictionary<int, int> monsters, BattleGameData data) => monsters.Sum(
        monster => KTableManager.GetMonsterByID(monster.Key) is { IsBoss: true } row
            ? monster.Value * GetBossMonsterMaxHp(row, data.RoomEntry, data) : 0);

    /// <summary>The health of a boss, and of everybody into whom he splits.</summary>
    public static int GetBossMonsterMaxHp(KTableMonster.Entry boss, IRoomEntry room, IDynamicMonsterProperty dynamic)
    {
        List<int> family = [boss.Id];
        var sum = 0;
        for (var i = 0; i < Math.Min(family.Count, LargestFamily); i++)
        {
            if (KTableManager.GetMonsterByID(family[i]) is not { } monster)
                continue;

            sum += monster.ShowBossHpBar ? dynamic.MaxHP(monster, room) : 0;
            family.AddRange(ChildrenOf(monster));
        }

        return sum;
    }

    /// <summary>Who comes out of a monster when it falls.</summary>
    public static IEnumerable<int> ChildrenOf(KTableMonster.Entry monster) =>
        from skill in (Res.LoadConfig(monster.Behavior) as ICfgMonsterSoul)?.PassiveSkills ?? []
        let split = Res.LoadConfig(skill) as CfgDeathSplit
        where split != null
        from child in Enumerable.Repeat(split.TargetId, Math.Max(0, split.MonsterNum))
        select child;
}
