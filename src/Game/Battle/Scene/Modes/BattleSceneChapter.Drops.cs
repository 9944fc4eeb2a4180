using System.Collections;
using Varrowmede.Battle.Drops;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene.Modes;

/// <content>
/// What monsters leave behind. It lies there until the level is won and then flies to the hero; soup comes at once.
/// </content>
public partial class BattleSceneChapter
{
    private const float FlySpeed = 20;
    private const float SecondsOnFloor = 0.5f;
    private const float Spread = 3;

    private readonly List<FieldDropEffect> monsterDrops = [];

    public override void OnAllMonsterDied()
    {
        BattleGameDataChapter.CollectMonsterDrops();
        base.OnAllMonsterDied();
    }

    protected override void OnMonstersDied(Creature monster, DestroyBattleObjectReason reason)
    {
        base.OnMonstersDied(monster, reason);
        var isKilled = reason == DestroyBattleObjectReason.KILLED;
        if (isKilled)
        {
            StartRoutine(ProcessPotion(monster));
            HealByKill();
            ThrowLoot(monster);
        }

        // the last things fall before all of them fly
        if (IsMonstersClear)
            DelayInvoke(isKilled && monster.Drops is { Count: > 0 } ? SecondsOnFloor : 0, OnAllMonsterDied, owner: 0);
    }

    /// <summary>Takes all soup out of a list, as one helping.</summary>
    private static GameItem? TakePotions(List<GameItem> drops)
    {
        var potions = drops.FindAll(item => KTableManager.GetItemByID(item.ItemId)?.Type == ItemType.POTION);
        drops.RemoveAll(potions.Contains);
        return potions.Count == 0 ? null : new GameItem(potions[^1].ItemId, potions.Sum(potion => potion.Count));
    }

    private void ThrowLoot(Creature monster)
    {
        var more = (1 + BattleGameData.GetFloat(PName.BattleMoneyDropScale)) * (1 + UserData.GetTechParam(TechType.COIN_RAISE));
        foreach (var item in monster.Drops ?? [])
        {
            // the same thing becomes the reward, so that is what grows
            if (item.ItemId == Currency.COIN)
                item.Count = (int)MathF.Ceiling(item.Count * more);
            monsterDrops.Add(MonsterDrop(monster, item));
        }
    }

    /// <summary>Scatters a thing around a monster. Of many coins a few are enough to be seen.</summary>
    private FieldDropEffect MonsterDrop(Creature monster, GameItem item)
    {
        var isBoss = monster.Property!.CreatureType == KTableUtil.CREATUR_TYPE_BOSS;
        var (least, most) = (item.ItemId, isBoss) switch
        {
            (Currency.IRON, true) => (7, 9),
            (Currency.COIN, true) => (15, 20),
            (Currency.IRON or Currency.COIN, false) => (3, 5),
            _ => (item.Count, item.Count),
        };
        var seen = Math.Min(item.Count, GameUtils.Rng.Next(least, most + 1));
        return FieldDropEffect.Drop(this, item.ItemId, seen, monster.Position, Spread);
    }

    private IEnumerator ProcessPotion(Creature monster)
    {
        if (monster.Drops == null || TakePotions(monster.Drops) is not { } soup)
            yield break;

        var piece = MonsterDrop(monster, soup);
        yield return Wait.Seconds(SecondsOnFloor);
        yield return Wait.Seconds(piece.Collect(Player!.Node, FlySpeed));
        Player.Life!.Heal((int)(soup.Count * BattleGameData.GetFloat(PName.PotionLifeRecover)));
    }

    private IEnumerator CollectDropsOnFloor()
    {
        if (monsterDrops.Count == 0)
            yield break;

        var seconds = monsterDrops.Max(drop => drop.Collect(Player!.Node, FlySpeed));
        monsterDrops.Clear();

        // only the end of the battle waits for them
        if (BattleGameData.IsLastMap)
            yield return Wait.Seconds(seconds);
    }
}
