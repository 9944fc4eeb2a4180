/*
 * Turns the two comma-separated columns of a row, monsters and weights, into one dictionary from
 * monster id to weight. This happens once the tables are loaded, and GetMonsterPowers reads its
 * answers from that dictionary. Rows with faults are reported, not thrown.
 */
namespace Varrowmede.Data.Battle;

/// <summary>How often each monster takes the place of a map's placeholder.</summary>
public sealed class KTableMonsterDrop : KTable<int, KTableMonsterDrop.Entry>
{
    public override void AfterTablesLoaded()
    {
        foreach (var group in Entries)
            Init(group);
    }

    private void Init(Entry group)
    {
        var monsters = group.MonsterList.Split(',');
        var weights = group.MonsterWeight.Split(',');
        if (monsters.Length != weights.Length)
        {
            Report(group, $"monster_drop表，id： {group.Id}, 怪物数量和权重数量不一样");
            return;
        }

        // Without this, a second pass over the same rows would report every monster as a
        // duplicate.
        group.PowerDic.Clear();
        foreach (var (monster, weight) in monsters.Zip(weights))
        {
            // A faulty pair is reported and left out while the others still count; of a repeated
            // monster the first weight stays.
            if (!int.TryParse(monster, out var id) || !int.TryParse(weight, out var power))
                Report(group, $"monster drop 数据错误，id:{group.Id}");
            else if (!group.PowerDic.TryAdd(id, power))
                Report(group, $"monster {id} stands in the list twice");
        }
    }

    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        [RowOf<KTableMonster>] public string MonsterList { get; init; } = "";

        /// <summary>A weight for each monster of the list, in the same order.</summary>
        public string MonsterWeight { get; init; } = "";

        internal Dictionary<int, int> PowerDic { get; } = [];

        public int[] GetMonsterPowers(KTableMapRoom.Entry room) => GetMonsterPowers(room.Monsters);

        /// <summary>
        /// Answers in the order asked, with 0 for a monster without a weight: "7,8" with "3,5",
        /// asked for 8 and 9, gives 5 and 0.
        /// </summary>
        public int[] GetMonsterPowers(IReadOnlyList<int> monsters) =>
            [.. monsters.Select(monster => PowerDic.GetValueOrDefault(monster))];
    }
}
