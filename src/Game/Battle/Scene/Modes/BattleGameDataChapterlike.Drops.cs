using Google.Protobuf.Collections;
using Varrowmede.Battle.Map;
using Varrowmede.Data;
using Varrowmede.Data.Loot;
using Varrowmede.Engine;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene.Modes;

/// <content>The map of a level, who stands on it, and what each of them leaves behind.</content>
public abstract partial class BattleGameDataChapterlike
{
    private const int MapsInMind = 3;

    private readonly Dictionary<int, int> virtualMonsters = [];
    private readonly OrderedDictionary<(Cell Cell, int Layer), List<GameItem>> levelMonsterDrops = [];

    /// <summary>Whether monsters leave anything behind.</summary>
    protected virtual bool HasDrops => true;

    /// <summary>Coins that the level spreads over its monsters.</summary>
    protected virtual float LevelDropCoinTotalCount => LevelConfig.CoinNum;

    /// <summary>Each placeholder stands for one kind of monster in the whole level, if possible not that of another.</summary>
    public override int GetMonster(Cell cell, int layer)
    {
        var id = Map.GetMonster(cell, layer);
        if (KTableManager.GetMonsterByID(id)?.Type != KTableUtil.CREATUR_TYPE_VIRTUAL)
            return id;
        if (virtualMonsters.TryGetValue(id, out var known))
            return known;

        List<int> candidates = [];
        GameUtils.SplitStringToIds(candidates, LevelConfig.MonsterDrop, ',');
        if (candidates.Count == 0)
        {
            Host.Current.Log.Error("battle", $"level {LevelConfig.Id} names no monsters.");
            return id;
        }

        if (virtualMonsters.Count < candidates.Count)
            candidates.RemoveAll(virtualMonsters.ContainsValue);
        return virtualMonsters[id] = candidates[GetRandom(RandomKey.MONSTER).Next(candidates.Count)];
    }

    public override List<GameItem>? GetMonsterDrop(Cell cell, int layer) => levelMonsterDrops.GetValueOrDefault((cell, layer));

    /// <summary>All that the monsters of this level left becomes the hero's.</summary>
    public void CollectMonsterDrops()
    {
        foreach (var drops in levelMonsterDrops.Values)
            CollectDrops(drops);
        levelMonsterDrops.Clear();
    }

    /// <summary>
    /// Chooses a map of the present level that this battle has not seen, if there is one. Levels of one pool look only at
    /// what the pool has given.
    /// </summary>
    protected virtual string ChooseMap(IReadOnlyCollection<string> appeared)
    {
        var maps = LevelConfig.Map.Zip(LevelConfig.WeightMap).Where(map => map.First != "").ToList();
        if (maps.Count == 0)
            return "";

        var given = LevelConfig.MapDrop == 0 ? null : GetMapDropInfo(LevelConfig.MapDrop);
        if (given != null && maps.TrueForAll(map => given.Contains(map.First)))
            Forget(given);
        var seen = given ?? appeared;
        if (maps.Exists(map => map.Second > 0 && !seen.Contains(map.First)))
            maps.RemoveAll(map => seen.Contains(map.First));
        var chosen = maps[GameUtils.RandomIndexByWeight([.. maps.Select(map => map.Second)], GetRandom(RandomKey.MAP))].First;
        given?.Add(chosen);
        return chosen;
    }

    /// <summary>In hours of income, for modes that open when the player earns more.</summary>
    protected float CommonExLevelDropCoinTotalCount() =>
        LevelConfig.CoinNumCorrectionFactor * Player.CalcCurrencyOutputPerHour(Currency.COIN);

    /// <summary>Once a pool is through, only its last maps are still fresh in mind.</summary>
    private static void Forget(RepeatedField<string> given)
    {
        while (given.Count > MapsInMind)
            given.RemoveAt(0);
    }

    /// <summary>The maps that a pool has given in this battle.</summary>
    private RepeatedField<string> GetMapDropInfo(int pool)
    {
        var pools = Statistics.ChapterMapDropInfo;
        if (!pools.TryGetValue(pool, out var info))
            pools[pool] = info = new BattleMapDropInfo();
        return info.UsedMapIndex;
    }

    private void CreateDrop()
    {
        virtualMonsters.Clear();
        levelMonsterDrops.Clear();
        if (!HasDrops)
            return;

        var stream = GetRandom(RandomKey.DROP);
        List<List<GameItem>> ofBosses = [];
        for (var layer = 0; layer < Map.MonsterLayerCount; layer++)
        {
            foreach (var cell in Map.CellsByColumn())
            {
                if (KTableManager.GetMonsterByID(GetMonster(cell, layer)) is not { } monster)
                    continue;

                // who carries nothing at all has no share either; what a boss like that should have had is lost
                List<GameItem> drops = [];
                RollByMenuDropId(monster.DropMenu, drops, stream);
                if (monster.DropMenu >= 0)
                    levelMonsterDrops[(cell, layer)] = drops;
                if (monster.IsBoss)
                    ofBosses.Add(drops);
            }
        }

        Statistics.ChapterMonsterTotalNum += levelMonsterDrops.Count;
        if (levelMonsterDrops.Count > 0)
            SpreadDrops(ofBosses.Count > 0 ? ofBosses : levelMonsterDrops.Values, stream);
    }

    /// <summary>What the level itself gives lies with its bosses; without any, everybody has a share.</summary>
    private void SpreadDrops(IList<List<GameItem>> carriers, SeededRandom stream)
    {
        List<GameItem> pool = [];
        foreach (var menu in LevelConfig.DropType == 0 ? LevelConfig.DropMenu : [])
            RollByMenuDropId(menu, pool, stream);
        if (LevelDropCoinTotalCount > 0)
            pool.Add(new GameItem(Currency.COIN, (int)MathF.Round(LevelDropCoinTotalCount)));
        foreach (var item in pool.GroupBy(item => item.ItemId))
        {
            var count = item.Sum(found => found.Count);
            if (item.Key == Currency.IRON)
                carriers[GameUtils.Rng.Next(carriers.Count)].Add(new GameItem(item.Key, count));
            else
                Share(item.Key, count, carriers);
        }
    }

    private void RollByMenuDropId(int menu, List<GameItem> result, SeededRandom stream)
    {
        if (menu > 0)
            KTableManager.GetDropMenu().RollDrop(menu, result, stream, FavourFragments);
    }

    /// <summary>There are most of those that the player is nearest to completing.</summary>
    protected override bool FavourFragments(RandomType type, int itemId, float before, out float after)
    {
        if (!base.FavourFragments(type, itemId, before, out after))
            after = before;
        if (itemId != 0 && itemId == Player.FragmentDropIncTarget)
            after *= KTableUtil.GameConfig.EquipmentDropTimes;
        return after != before;
    }
}
