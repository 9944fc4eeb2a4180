using System.Numerics;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene;

/// <content>The monsters of the room, what they carry, and what lies on its floor.</content>
public partial class BattleGameDataRL
{
    private readonly Dictionary<(Cell Cell, int Layer), int> virtualMonsters = [];
    private readonly OrderedDictionary<(Cell Cell, int Layer), List<GameItem>> roomMonsterDrops = [];
    private int[] monsterWeights = [];

    /// <summary>The monster of a cell. Placeholders become one of the room's monsters, and stay it.</summary>
    public override int GetMonster(Cell cell, int layer)
    {
        var id = Map.GetMonster(cell, layer);
        if (KTableManager.GetMonsterByID(id)?.Type != KTableUtil.CREATUR_TYPE_VIRTUAL || MapRoomEntry.Monsters.Count == 0)
            return id;

        if (virtualMonsters.TryGetValue((cell, layer), out var known))
            return known;

        var index = GameUtils.RandomIndexByWeight(monsterWeights, GetRandom(RandomKey.MONSTER));
        return virtualMonsters[(cell, layer)] = MapRoomEntry.Monsters[index];
    }

    public override List<GameItem>? GetMonsterDrop(Cell cell, int layer) => roomMonsterDrops.GetValueOrDefault((cell, layer));

    /// <summary>What a chest gives: some coins and whatever its menu rolls.</summary>
    public List<GameItem> GetChestRewards(KTableChestRl.Entry chest)
    {
        var coins = GameUtils.Rng.Next(chest.ChapterCoinMin, Math.Max(chest.ChapterCoinMax, chest.ChapterCoinMin + 1));
        List<GameItem> rewards = [new GameItem { ItemId = Currency.COIN_BATTLE, Count = coins }];
        KTableManager.GetDropMenu().RollDrop(chest.DropMenu, rewards, GetRandom(RandomKey.DROP), FavourRareItems);
        if (chest.Type == 0)
            RollGear(KTableUtil.GameConfigRl.ChestGearMenu, rewards, GetRandom(RandomKey.DROP));
        return rewards;
    }

    public bool CanGetPotionWhenDestroyChest(float chance) => GetRandom(RandomKey.DROP).NextDouble() < chance;

    /// <summary>A number for a piece of loot that no other has in this run, also after a restore.</summary>
    public int GenUuid() => ++state.LastLootUid;

    /// <summary>Remembers a thing that lies in this room.</summary>
    public void OnDropLoot(int uid, int itemId, int itemCount, Vector3 position) => GetCurrentRoomRecord().Loots.Add(
        new BattleRoomLoot { ItemUid = uid, ItemId = itemId, ItemCount = itemCount, PosX = position.X, PosY = position.Z });

    /// <summary>The hero takes a thing from the floor.</summary>
    public void PickDropLoot(int uid)
    {
        var loots = GetCurrentRoomRecord().Loots;
        if (loots.FirstOrDefault(known => known.ItemUid == uid) is not { } loot)
            return;

        loots.Remove(loot);
        CollectDrops(new GameItem { ItemId = loot.ItemId, Count = loot.ItemCount });
    }

    public int GetBattleCoin() => CountInRewards(Currency.COIN_BATTLE);

    private void PrepareMonsters()
    {
        virtualMonsters.Clear();
        roomMonsterDrops.Clear();
        if (KTableManager.GetMonsterDropByID(MapRoomEntry.MonsterWeightGroup) is { } weights)
            monsterWeights = weights.GetMonsterPowers(MapRoomEntry);
        else
            monsterWeights = new int[MapRoomEntry.Monsters.Count];
    }

    /// <summary>Decides what every monster of the room carries: its own things, and its share of the room's.</summary>
    private void CreateDrop()
    {
        var stream = GetRandom(RandomKey.DROP);
        for (var layer = 0; layer < Map.MonsterLayerCount; layer++)
        {
            foreach (var cell in Map.CellsByColumn())
            {
                if (GetMonster(cell, layer) is var id and not 0 && KTableManager.GetMonsterByID(id) is { } monster)
                    roomMonsterDrops[(cell, layer)] = CreateDropByBattleObject(monster, stream);
            }
        }

        var carriers = roomMonsterDrops.Values;
        Statistics.ChapterMonsterTotalNum += carriers.Count;
        if (carriers.Count == 0)
            return;

        List<GameItem> pool = [];
        foreach (var menu in MapRoomEntry.DropMenu.Where(menu => menu > 0))
            KTableManager.GetDropMenu().RollDrop(menu, pool, stream);
        var config = KTableUtil.GameConfigRl;
        RollGear(MapRoomEntry.IsBossLevel ? config.ChestGearMenu : config.FightGearMenu, pool, stream);
        foreach (var item in pool.GroupBy(item => item.ItemId))
            Share(item.Key, item.Sum(found => found.Count), carriers);
    }

    /// <summary>Nobody finds what he could not wear.</summary>
    private void RollGear(int menu, List<GameItem> found, SeededRandom stream)
    {
        if (ProjectConfig.IsOpen(OpenParts.Gear))
            KTableManager.GetDropMenu().RollDrop(menu, found, stream, FavourFragments);
    }

    private List<GameItem> CreateDropByBattleObject(KTableMonster.Entry monster, SeededRandom stream)
    {
        var config = KTableUtil.GameConfigRl;
        var (min, max) = monster.Type == KTableUtil.CREATUR_TYPE_BOSS
            ? (config.BossCoinMin, config.BossCoinMax)
            : (config.MinionCoinMin, config.MinionCoinMax);
        var coins = stream.Next(min, max + 1);
        // of the few coins of a monster a share is a chance of one more
        var share = (1 + GetFloat(PName.BattleMoneyDropScale)) * (1 + Player.GetTechParam(TechType.COIN_RAISE));
        if (share > 1)
            coins = (int)((coins * share) + stream.NextDouble());
        List<GameItem> drops = [new GameItem { ItemId = Currency.COIN_BATTLE, Count = coins }];
        if (monster.DropMenu > 0)
            KTableManager.GetDropMenu().RollDrop(monster.DropMenu, drops, stream);
        return drops;
    }
}
