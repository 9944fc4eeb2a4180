using System.Numerics;
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle;
using Varrowmede.Battle.Entity;

namespace Varrowmede.Ability.Attacks;

/// <summary>Hurts whoever touches its owner, each at an interval of his own, for as long as it is on.</summary>
public abstract class AreaAttack : Attack
{
    private readonly Dictionary<Creature, float> timers = [];
    private readonly List<Creature> touching = [];
    private NearbyEnemyProbe? probe;

    public override AttackConfigBase? Config => null;

    /// <summary>Seconds between two hits of one victim.</summary>
    protected abstract float Interval { get; }

    /// <summary>Who touches the owner, also while this is off.</summary>
    protected IReadOnlyList<Creature> Inside => probe?.Nearby ?? [];

    protected override void Start()
    {
        base.Start();
        probe = Owner.GetOrAddAbility<NearbyEnemyProbe>();
        probe.OnEnter += EnemyEnter;
        probe.OnLeave += EnemyLeave;
    }

    protected override void OnActive() => timers.Clear();

    protected override void BattleUpdate()
    {
        if (probe is not { PhysicsInited: true })
            return;

        touching.Clear();
        touching.AddRange(Inside);
        foreach (var victim in touching)
        {
            var waited = timers.TryGetValue(victim, out var known) ? known : InitTime(victim);
            if (Interval > waited + BattleDeltaTime)
            {
                timers[victim] = waited + BattleDeltaTime;
                continue;
            }

            timers[victim] = 0;
            if (victim.Life != null)
                DoHurt(victim.Life);
        }
    }

    /// <summary>How long somebody who just came has waited already: by default he is hurt at once.</summary>
    protected virtual float InitTime(Creature victim) => Interval;

    protected virtual void EnemyEnter(Creature creature) { }

    protected virtual void EnemyLeave(Creature creature) => timers.Remove(creature);

    protected abstract void DoHurt(Life victim);
}

/// <summary>
/// Somebody who touches several of a kind is hurt no more often than by one of them: it is he who remembers the last time.
/// </summary>
public abstract class SharedTouchAttack(TempInfoKey lastTime) : AreaAttack
{
    protected abstract Damage? TouchDamage { get; }

    protected override float InitTime(Creature victim) =>
        MathF.Min(Battle.Time - victim.GetInfoFloat(lastTime), Interval);

    protected override void DoHurt(Life victim)
    {
        var last = victim.Owner.GetInfoFloat(lastTime);
        if ((last > 0 && Battle.Time - last < Interval) || TouchDamage is not { } damage)
            return;

        victim.Owner.SetInfoFloat(lastTime, Battle.Time);
        Hurt(victim, damage, Owner.Position, Vector3.Zero);
        Owner.Animator?.Butt(victim.Owner.Position - Owner.Position);
    }
}
