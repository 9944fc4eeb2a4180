using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine.Pools;
using Varrowmede.Util;

namespace Varrowmede.Battle.Projectiles;

/// <summary>A blast: everybody in reach takes the same.</summary>
public sealed record CfgExplode
{
    public float Delay { get; init; }

    public float Radius { get; init; } = 1;

    public CfgDamage Damage { get; init; } = new();

    public string Fx { get; init; } = "explosion";

    public float FxLifeTime { get; init; } = 1;

    public string Audio { get; init; } = "";

    public float KnockbackDistance { get; init; } = 0.5f;

    public float KnockbackTime { get; init; } = 0.1f;

    /// <summary>Pushes as hard as the weapon of whoever caused it.</summary>
    public bool PushesLikeWeapon { get; init; }

    /// <summary>States that it lays on everybody in reach.</summary>
    public int[] ContinueEffects { get; init; } = [];

    /// <summary>A blast with a share of somebody's damage that only defences lessen.</summary>
    public static CfgExplode Direct(float radius, float scale, string fx, float fxLifeTime, string audio = "") => new()
    {
        Radius = radius, Fx = fx, FxLifeTime = fxLifeTime, Audio = audio,
        Damage = new CfgDamage { Scale = scale, DamageCalc = DamageCalType.DIRECT },
    };
}

/// <summary>Lightning that jumps to some of those around.</summary>
public sealed record CfgExploreElectric
{
    public float Range { get; init; }

    public string LineEffect { get; init; } = "bolt";

    public string HitEffect { get; init; } = "lightning";

    public float Scale { get; init; }

    public int MaxCount { get; init; }

    public float LineTime { get; init; } = 0.3f;

    /// <summary>Strikes one of those whom a blast has caught.</summary>
    public void ExplodeElectric(BattleScene battle, BattleProperty source, Vector3 centre, IReadOnlyList<BattleObject> caught)
    {
        if (caught.Count > 0)
            Bomb.Electric(battle, source, GameUtils.RandomElement(caught), this);
    }
}

/// <summary>Whether a blast hurts somebody. It may change the damage, which all of them share.</summary>
public delegate bool ExplodeChecker(BattleObject enemy, Vector3 direction, Damage damage);

/// <summary>A blast is over.</summary>
/// <param name="caught">Everybody in reach; the list is gone after the call.</param>
public delegate void ExplodeFinished(
    BattleScene battle, BattleProperty source, Vector3 centre, IReadOnlyList<BattleObject> caught);

/// <summary>Hurts around a point.</summary>
public static class Bomb
{
    private const float BoltHeight = 0.5f;

    /// <param name="weapon">The one whose shot it is; null: what its owner holds when it goes off.</param>
    public static void Explode(
        CfgExplode config, BattleScene battle, BattleProperty source, Vector3 centre, ExplodeChecker checker,
        ExplodeFinished? finished = null, IWeapon? weapon = null) => battle.DelayInvoke(
            config.Delay, () => Burst(config, battle, source, weapon ?? source.Weapon, centre, checker, finished), owner: 0);

    /// <summary>Lets lightning jump from somebody, who feels it too, to others near him.</summary>
    public static void Electric(BattleScene battle, BattleProperty source, BattleObject centre, CfgExploreElectric config)
    {
        Electric(battle, source, centre.Position, config, centre.BattleObjectId);
        var damage = ElectricDamage(battle, source, config, out _);
        centre.Life?.Hurt(source, damage, Vector3.Zero);
    }

    /// <summary>Lets lightning jump to others around a point, not more often than the whole battle allows.</summary>
    public static void Electric(
        BattleScene battle, BattleProperty source, Vector3 centre, CfgExploreElectric config, int ignoreId)
    {
        if (battle.ElectricaCoolDown < KTableUtil.BattleConfig.LightningIntervalTime)
            return;

        battle.ElectricaCoolDown = 0;
        var damage = ElectricDamage(battle, source, config, out var range);
        using var lists = AutoReleaseListPool<BattleObject>.Create();
        var near = lists.GetList();
        battle.FindNearbyEnemies(source.Camp, centre, range, near, ignoreId, includeRadiu: true);
        near.RemoveAll(static enemy => !enemy.CanBeAttacked);
        GameUtils.Shuffle(near);
        for (var i = 0; i < Math.Min(near.Count, config.MaxCount); i++)
        {
            var enemy = near[i];
            enemy.Life?.Hurt(source, damage, enemy.Position - centre);
            battle.Effect.LoadFx(config.LineEffect).To(centre with { Y = BoltHeight }).Toward(enemy.Position - centre)
                .Stretch(GameUtils.DistanceXZ(centre, enemy.Position)).LifeTime(config.LineTime);
            battle.Effect.LoadFx(config.HitEffect).To(enemy.PositionForAttackTarget).LifeTime(2);
        }
    }

    private static Damage ElectricDamage(BattleScene battle, BattleProperty source, CfgExploreElectric config, out float range)
    {
        var asked = BattleEvents.TryGetElectricParam.Create(source);
        battle.Bus.Send(asked);
        range = config.Range * (1 + asked.rangeParam);
        return Damage.Direct(DamageType.RANGED, source.GetFloat(PName.Damage) * config.Scale * (1 + asked.damageParam));
    }

    private static void Burst(
        CfgExplode config, BattleScene battle, BattleProperty source, IWeapon weapon, Vector3 centre, ExplodeChecker checker,
        ExplodeFinished? finished)
    {
        var reach = config.Radius;
        if (weapon.Type == WeaponType.EXPLOTION)
            reach *= source.GetFloat(PName.ExplodeRangeScale);

        battle.Effect.LoadFx(config.Fx).To(centre).Scale(reach).LifeTime(config.FxLifeTime);
        KAudio.Instance.PlaySound(config.Audio);
        using var lists = AutoReleaseListPool<BattleObject>.Create();
        var caught = lists.GetList();
        battle.FindNearbyEnemies(source.Camp, centre, reach, caught);
        var damage = config.Damage.Create(source);
        damage.Weapon = weapon;
        foreach (var enemy in caught)
        {
            var direction = (enemy.Position - centre) with { Y = 0 };
            if (enemy.Life == null || !checker(enemy, direction, damage))
                continue;

            enemy.Life.Hurt(source, damage, direction);
            Push(config, weapon, enemy, direction);
        }

        finished?.Invoke(battle, source, centre, caught);
    }

    private static void Push(CfgExplode config, IWeapon weapon, BattleObject enemy, Vector3 direction)
    {
        var push = config.PushesLikeWeapon && enemy.Property is { } numbers
            ? weapon.GetKnockbackInfo(numbers.BeenKnockbackDistanceFactor, numbers.BeenHitStiffTimeFactor)
            : new Knockback(config.KnockbackDistance, config.KnockbackTime, config.KnockbackTime);
        enemy.Knockback(push.Time, push.Distance, push.StunTime, direction);
    }
}
