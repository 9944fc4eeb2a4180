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

    /// <summary>How many monsters of each kind stand on a map.</summary>
    public static Dictionary<int, int> GetMonsters(BattleMap map, out int totalCount)
    {
        var counts = map.Monsters().CountBy(monster => monster.Id).ToDictionary();
        totalCount = counts.Values.Sum();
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
