using System.Numerics;
using Varrowmede.Ability.Attacks;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Stats;
using Varrowmede.Engine.Pools;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene;

/// <content>Who is around. None of these makes garbage; the lists are the callers'.</content>
public abstract partial class BattleScene
{
    private readonly Dictionary<int, float> monsterFirstAtkTime = [];
    private readonly Dictionary<int, int> lastTickOfKey = [];
    private CloseAttackBase? eraser;
    private float eraseUntil;

    /// <summary>Nobody fights while a boss makes its entrance.</summary>
    public bool CanAttack => !IsBossAppearing;

    /// <summary>Whoever talks or chooses something where nobody fights leaves the crates alone.</summary>
    private bool IsBusy => AllMonsterDied && Ui is { IsOnTop: false };

    public int CreatureCount(Camp camp) => camp == Camp.PLAYER ? buddies.Count + 1 : monsters.Count;

    /// <summary>Walks over the creatures of a side until the answer is false. Nobody may come or go meanwhile.</summary>
    public void IterateCreature(Camp camp, Func<Creature, bool> visit)
    {
        if (camp == Camp.PLAYER && (Player == null || !visit(Player)))
            return;

        foreach (var creature in camp == Camp.PLAYER ? buddies : monsters)
        {
            if (!visit(creature))
                return;
        }
    }

    /// <summary>Lets monsters of one kind begin one after another: each waits a gap longer than the one before.</summary>
    public float GetMonsterFirstAttackTime(int soulId, float initGap)
    {
        if (initGap <= 0)
            return 0;

        var wait = monsterFirstAtkTime.GetValueOrDefault(soulId);
        monsterFirstAtkTime[soulId] = wait + initGap;
        return wait;
    }

    /// <summary>True for the first of many who ask with the same key in one tick.</summary>
    public bool IsFirstInTick(int key)
    {
        if (lastTickOfKey.GetValueOrDefault(key) == FrameCount)
            return false;

        lastTickOfKey[key] = FrameCount;
        return true;
    }

    /// <summary>Whom an object should attack. The hero's side shares his target, monsters take the greatest threat.</summary>
    public BattleObject? AttackTarget(BattleObject obj, BattleObject? current)
    {
        if (IsBossAppearing)
            return null;
        if (obj.Camp == Camp.PLAYER)
            return IsBusy ? null : FindPlayerTarget(obj.Position, current);

        var best = Player;
        foreach (var buddy in buddies)
        {
            if (best == null || ThreatOf(buddy) > ThreatOf(best))
                best = buddy;
        }

        return best;

        static int ThreatOf(Creature creature) => creature.Property!.GetInt(PropertyAdjType.THREAT);
    }

    /// <summary>Adds the nearest enemies of somebody to a list; for monsters that is the hero.</summary>
    public void FindNearbyEnemies(BattleObject finder, int count, List<Creature> result)
    {
        if (IsBossAppearing)
            return;

        if (finder.Camp != Camp.PLAYER)
        {
            if (Player != null)
                result.Add(Player);
            return;
        }

        var first = result.Count;
        foreach (var monster in monsters)
        {
            var distance = GameUtils.DistanceXZ(monster.Position, finder.Position);
            var place = result.Count;
            while (place > first && distance < GameUtils.DistanceXZ(result[place - 1].Position, finder.Position))
                place--;
            if (place >= first + count)
                continue;

            result.Insert(place, monster);
            if (result.Count > first + count)
                result.RemoveAt(result.Count - 1);
        }
    }

    /// <summary>Adds the enemies of a side within a radius to a list.</summary>
    /// <param name="includeRadiu">The radius need only reach where they can be hit. Never so for the hero.</param>
    public void FindNearbyEnemies(
        Camp camp, Vector3 centre, float radius, List<BattleObject> result, int ignoreId = 0, bool includeRadiu = false)
    {
        if (camp == Camp.MONSTER && Player != null && IsNear(Player, centre, radius, ignoreId, includeRadiu: false))
            result.Add(Player);

        var others = camp == Camp.MONSTER ? buddies : camp == Camp.PLAYER ? monsters : [];
        foreach (var other in others)
        {
            if (IsNear(other, centre, radius, ignoreId, includeRadiu))
                result.Add(other);
        }
    }

    /// <summary>Does something to each of them; whoever falls by that leaves no gap.</summary>
    public void ApplyToNearbyEnemies(
        Camp camp, Vector3 centre, float radius, Action<BattleObject> act, int ignoreId = 0, bool includeRadiu = false)
    {
        using var lists = AutoReleaseListPool<BattleObject>.Create();
        var found = lists.GetList();
        FindNearbyEnemies(camp, centre, radius, found, ignoreId, includeRadiu);
        foreach (var enemy in found)
            act(enemy);
    }

    /// <summary>The monster that is nearest to a place and can be attacked.</summary>
    /// <param name="blackLives">Ids of those that do not count.</param>
    public Creature? FindNearestMonster(
        Vector3 position, BattleObject? ignore, float range, IReadOnlyCollection<int>? blackLives = null)
    {
        Creature? nearest = null;
        var shortest = float.PositiveInfinity;
        foreach (var monster in monsters)
        {
            var distance = BGDistance(position, monster.Position);
            if (distance > range || distance >= shortest || monster == ignore
                || monster.BattleObjectState != BattleObject.State.NORMAL || blackLives?.Contains(monster.BattleObjectId) == true)
                continue;

            (nearest, shortest) = (monster, distance);
        }

        return nearest;
    }

    public BattleObject? FindNearestEnemy(
        Camp camp, BattleObject? self, Vector3 centre, float range, IReadOnlyCollection<int>? blackLives = null) => camp switch
        {
            Camp.MONSTER => Player != null && Vector3.Distance(centre, Player.Position) <= range ? Player : null,
            Camp.PLAYER => FindNearestMonster(centre, self, range, blackLives),
            _ => null,
        };

    /// <summary>For some seconds a blade wipes away the enemy's shots that it reaches.</summary>
    public void EraseBullets(CloseAttackBase blade, float seconds) => (eraser, eraseUntil) = (blade, Time + seconds);

    public bool IsErased(BattleObject shot) => eraser != null && Time < eraseUntil
        && !eraser.Owner.IsGone && eraser.Owner.Camp != shot.Camp && eraser.IsBattleObjectInAttackRange(shot);

    public int CountOfMonster(int id)
    {
        var count = 0;
        foreach (var monster in monsters)
            count += monster.Property is MonsterProperty property && property.ConfigEntry.Id == id ? 1 : 0;
        return count;
    }

    /// <summary>The hero or a monster by its id in the battle.</summary>
    public Creature? GetCreatureById(int id)
    {
        if (Player?.BattleObjectId == id)
            return Player;

        foreach (var monster in monsters)
        {
            if (monster.BattleObjectId == id)
                return monster;
        }

        return null;
    }

    public BattleObject? FindRandomMonster(IReadOnlyCollection<BattleObject> blackList)
    {
        using var lists = AutoReleaseListPool<BattleObject>.Create();
        var free = lists.GetList();
        foreach (var monster in monsters)
        {
            if (!blackList.Contains(monster))
                free.Add(monster);
        }

        return free.Count == 0 ? null : free[RandomRange(0, free.Count)];
    }

    /// <summary>Whom the hero's side attacks. His weapon has the say: he keeps to whom it can hit.</summary>
    /// <param name="position">Of who asks.</param>
    protected virtual BattleObject? FindPlayerTarget(Vector3 position, BattleObject? current) =>
        Player?.Soul?.ChooseTarget(monsters, current);

    private static bool IsNear(Creature creature, Vector3 centre, float radius, int ignoreId, bool includeRadiu)
    {
        var reach = includeRadiu ? radius + creature.GetRadius(BattleObject.RadiusType.TRIGGER) : radius;

        // who still comes out of the ground, or hides there, can't be reached
        return creature.BattleObjectId != ignoreId && creature.BattleObjectState == BattleObject.State.NORMAL
            && BGDistance(centre, creature.Position) <= reach;
    }
}
