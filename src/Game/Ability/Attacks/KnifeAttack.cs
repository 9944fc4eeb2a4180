/*
 * Strikes with a blade at close range and closes the distance with a leap when the target was out
 * of reach. CanAttack notes when an attack was first refused for distance or an obstacle; from a
 * later moment on, a leap counts as reach. Hit then starts the leap, slashes if the enemy is near
 * enough, or does both. BattleUpdate carries the leap on, and its end deals one blow. Slash and
 * leap both deal damage through OneHit, which collects its victims afresh each time.
 */
using System.Numerics;
using Varrowmede.Battle;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Stats;
using Varrowmede.Util;

namespace Varrowmede.Ability.Attacks;

/// <summary>A blade: sweeps what is near, and leaps at what is not.</summary>
[ClassName(ClassTag.ATTACK)]
public record CfgKnifeAttack : CfgCloseAttack
{
    /// <summary>How far it leaps. Its blade reaches as far as <see cref="AttackConfigBase.Range"/>.</summary>
    public float StrikeDistance { get; init; }

    public float ChargeSpeed { get; init; } = 14;

    /// <summary>Times the damage of the blow that ends a leap.</summary>
    public float StrikeScale { get; init; } = 1;

    public bool IsHitAllEnemyInRange { get; init; }

    /// <summary>Lightning with every blow.</summary>
    public CfgExploreElectric? Electric { get; init; }

    public override float Reach => StrikeDistance;

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new KnifeAttack(this));
}

public class KnifeAttack(CfgKnifeAttack config) : CloseAttackBase(config), IRepeatingAttack
{
    /// <summary>
    /// Shared buffer: FindVictims clears and fills it for each OneHit, so it holds nothing of value
    /// between blows.
    /// </summary>
    private readonly List<BattleObject> victims = [];
    private Vector3 strikeDir;
    private float strikeTimer;
    /// <summary>
    /// Slashes whose series of hits is still running.
    /// </summary>
    private int pending;

    /// <summary>Since when somebody has been out of reach; null: nobody since the last blow.</summary>
    private float? missedSince;

    public Repetition Repetition { get; set; } = Repetition.Of(config);

    /// <summary>
    /// The range for choosing to attack is that of the leap; what the blade itself reaches is
    /// DamageRange.
    /// </summary>
    public override float Range => ApplyRangeScale(config.StrikeDistance);

    public override bool HasPendingAttack => pending > 0 || IsStriking;

    private bool IsStriking => strikeTimer > 0;

    /// <summary>Whom the blade did not reach a moment ago, it leaps at.</summary>
    private bool CanLeap => Battle.Time > missedSince;

    private float DamageRange => config.Range * Owner.Property!.GetFloat(PropertyAdjType.ATK_RANGE_CLOSE_SCALE);

    public override bool IsBattleObjectInAttackRange(BattleObject obj) => IsInFront(obj) && GapTo(obj) <= DamageRange;

    public override CanAttackDetail CanAttack(CanAttackChecker checker, BattleObject? enemy)
    {
        var result = base.CanAttack(checker, enemy);
        // The null-forgiving enemy relies on the base refusing an attack without one.
        if (result.IsOk && IsBarred(enemy!))
            result = result with { Err = CanAttackDetail.Result.BLOCK_BY_OBSTACLE };

        // Beyond the blade only a possible leap saves the attack. CanLeap is false at the very
        // time of the first refusal, so an enemy just out of reach is refused at least once before
        // it is leapt at.
        if (result.IsOk && GapTo(enemy!) > DamageRange && (!CanLeap || FindLeap(enemy!) == null))
            result = result with { Err = CanAttackDetail.Result.OUT_OF_RANGE };
        // Keeps the first time and does not move it with later refusals; Hit clears it.
        if (result.Err is CanAttackDetail.Result.OUT_OF_RANGE or CanAttackDetail.Result.BLOCK_BY_OBSTACLE)
            missedSince ??= Battle.Time;
        return result;
    }

    protected override void Awake()
    {
        base.Awake();
        ListenOwn<BattleEvents.ProcessDamage>(
            hit =>
            {
                // Asked anew for each damage event, so the protection lasts just as long as the
                // leap.
                if (IsStriking)
                    hit.processes.Add(DamageProcess.INVINCIBILITY | DamageProcess.HIDE_PROMPT);
            },
            DamageProcessPriority.INVINCIBILITY);
    }

    protected override void OnDeactive()
    {
        base.OnDeactive();
        (strikeTimer, pending) = (0, 0);
    }

    protected override void BattleUpdate()
    {
        if (IsStriking)
            Leap();
        base.BattleUpdate();
    }

    protected override void Hit(int index, int point)
    {
        if (TargetObject is not { } enemy)
            return;

        foreach (var plugin in Plugins)
            plugin.OnCloseAttackStart(Owner, enemy.Life);
        var way = (enemy.Position - Owner.Position).Normalized();
        Owner.TurnTo(way);
        // Speed turns length into time: 2.8 at a ChargeSpeed of 14 takes 0.2 seconds. CanLeap must
        // be read before missedSince is cleared below, or no leap would ever start.
        if (CanLeap && !IsStriking && FindLeap(enemy) is { } length)
            (strikeDir, strikeTimer) = (way, length / config.ChargeSpeed);
        missedSince = null;
        // Still too far: no slash and no event now, and the blow at the end of the leap does the
        // damage.
        if (!IsBattleObjectInAttackRange(enemy))
            return;

        Slash();
        Send(BattleEvents.OnBattleObjectShoot.Create(Owner, enemy, costBullet: 0));
    }

    /// <summary>
    /// How far to leap at somebody: until both touch, or less far where he stands among traps and the blade still reaches
    /// him. Null: there is no safe place to land.
    /// </summary>
    private float? FindLeap(BattleObject enemy)
    {
        const float Step = 0.2f;
        var way = (enemy.Position - Owner.Position).Normalized();
        var gap = GapTo(enemy);
        // Tries the full gap first and shortens it by steps. With a gap of 3 and a DamageRange of
        // 1 it tries 3, 2.8 and so on, while above 2. Without a gap the loop does not run and the
        // result is null.
        for (var length = gap; length > Math.Max(0, gap - DamageRange); length -= Step)
        {
            if (!Battle.IsOnTrap(Owner.Position + (way * length), Owner.GetRadius(BattleObject.RadiusType.TRIGGER)))
                return length;
        }

        return null;
    }

    private void Leap()
    {
        // The last step covers only the time that is left, so a long tick does not carry the owner
        // past the end.
        Owner.Move(strikeDir * (Math.Min(strikeTimer, BattleDeltaTime) * config.ChargeSpeed));
        strikeTimer -= BattleDeltaTime;
        if (IsStriking)
            return;

        foreach (var plugin in Plugins)
            plugin.OnStrike(Owner, TargetObject);
        // A single blow even when the count is higher; the count only enters the damping.
        OneHit(GetHitCount(), config.StrikeScale * Owner.Property!.GetFloat(PropertyAdjType.STRIKE_ATK_SCALE));
    }

    private void Slash()
    {
        var count = GetHitCount();
        // Raised before the series is scheduled, lowered by its closing callback and set to 0 on
        // deactivation.
        pending++;
        ScheduleTimes(Repetition.Interval, count, _ => OneHit(count, 1), () => pending--, callOnInit: true);
    }

    /// <summary>
    /// An AttackCount of 2 and Times of 1 give 4 hits when the chance comes up, otherwise 2.
    /// </summary>
    private int GetHitCount() =>
        GameUtils.Posibility(Repetition.Chance) ? config.AttackCount * (Repetition.Times + 1) : config.AttackCount;

    private void OneHit(int count, float scale)
    {
        var enemy = TargetObject;
        // With no target the blow is shown straight ahead, at the end of the blade's reach.
        var point = enemy == null ? Owner.Position + (Owner.Forward * DamageRange) : HitPointOf(enemy);
        ShowBlow();
        ShowHit(point);
        if (config.Electric is { Scale: > 0 } electric && enemy != null)
            Bomb.Electric(Battle, Owner.Property!, enemy, electric);

        FindVictims(enemy);
        // Damping weakens all hits of a series alike: at 0.1 and a count of 3 each deals 0.8 of
        // its damage.
        var damage = config.CreateDamage(Owner.Property!).Scale(config.Scale * scale * (1 - (Repetition.Damping * (count - 1))));
        if (victims.Count > 0)
            PlayRandomSound(config.DamageSounds);
        foreach (var victim in victims)
        {
            if (victim.Life != null)
                Hurt(victim.Life, damage, Owner.Position, victim.Position - Owner.Position);
        }

        // A second pass, so plugins hear of a hit only after all victims have been hurt.
        foreach (var plugin in Plugins)
        {
            foreach (var victim in victims)
                plugin.OnCloseAttackHit(Owner, point, victim.Life);
        }
    }

    private void FindVictims(BattleObject? enemy)
    {
        victims.Clear();
        // The target may have moved off since the blow began, so its distance is checked again for
        // each hit.
        if (enemy != null && IsBattleObjectInAttackRange(enemy))
            victims.Add(enemy);
        // Only an owner in the player's camp sweeps up others, as the search below covers monsters
        // alone.
        if (!config.IsHitAllEnemyInRange || Owner.Camp != Camp.PLAYER)
            return;

        foreach (var monster in Battle.Monsters)
        {
            // The target is left out because it was added above and would be hurt twice.
            if (monster != enemy && monster.BattleObjectState == BattleObject.State.NORMAL
                && IsBattleObjectInAttackRange(monster))
                victims.Add(monster);
        }
    }
}
