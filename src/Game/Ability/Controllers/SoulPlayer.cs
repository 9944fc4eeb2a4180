/*
 * Runs the hero as a machine of three states, MOVE, ATTACK and IDLE. Awake makes the weapon
 * groups, Start adds the movement and the listeners, and from then on each update asks whether he
 * moves and calls StartMove or StartAttack. Events that may open a chance to shoot go through
 * AttackWhenIdle, which acts only in IDLE. TryAttack picks a target if needed and starts the
 * current weapon, or lets him stand. The marks and talents of this class share the state, the
 * target and isCharging, which suspends these decisions while a skill carries him.
 */
using Varrowmede.Ability.Attacks;
using Varrowmede.Battle;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Tools;
using Varrowmede.Util;

namespace Varrowmede.Ability.Controllers;

[ClassName(ClassTag.BEHAVIOUR)]
public sealed record CfgSoulPlayer : SkillConfig
{
    public override AbilityBase Build(BattleObject owner) => AddUniqueAbility<SoulPlayer>(owner);
}

/// <summary>The hero's mind: he walks as long as the stick is held, and shoots by himself as soon as it is let go.</summary>
public sealed partial class SoulPlayer : SoulBase
{
    private const float TargetInterval = 0.2f;
    private const float SplitSeconds = 0.2f;

    /// <summary>
    /// Keyed by weapon id. A group is built once and kept, so a change of weapon neither builds its
    /// skills again nor loses its gathered energy.
    /// </summary>
    private readonly Dictionary<int, WeaponAbilityGroup> attacks = [];
    private PlayerMove move = null!;
    /// <summary>
    /// Null outside roguelike modes; CanAfford then answers yes without counting shots.
    /// </summary>
    private CartridgeHolder? magazine;
    /// <summary>
    /// Begins as MOVE, the enum's first value, until the StartAttack at the end of Start settles on
    /// ATTACK or IDLE.
    /// </summary>
    private State state;
    private float targetTimer;

    /// <summary>Before this time no attack follows one that was fired.</summary>
    private float nextAttackTime;
    /// <summary>
    /// Set by the weapon's callback, not by the start of an attack: one that is cut off before it
    /// fires costs no wait in StartAttack.
    /// </summary>
    private bool isFired;

    private enum State
    {
        MOVE,
        ATTACK,
        IDLE,
    }

    public override IWeaponAbilityGroup? WeaponAbilityGroup => CurrentWeapon;

    public WeaponAbilityGroup? CurrentWeapon { get; private set; }

    public override bool IsAttacking => state == State.ATTACK;

    public override float IsStationary => state == State.MOVE ? 0 : Owner.Property!.GetFloat(PName.DamageReduceStaticScale);

    /// <summary>The time that an attack takes of him, however soon it is over.</summary>
    private float ActionTime => 1 / MathF.Max(0.01f, Owner.Property!.AttackSpeed);

    /// <summary>How full the weapon is charged, 0 to 1.</summary>
    public float GetWeaponEnergy() => CurrentWeapon?.GetCurrentEnergyPercent() ?? 0;

    /// <summary>Spares the charged attacks of all carried weapons a share of their energy.</summary>
    public void Concentrate(float rate)
    {
        // Replaces the earlier rate instead of adding to it. At 0.25, a charged attack that needs
        // 4 seconds needs 3.
        foreach (var weapon in attacks.Values)
            weapon.ConcentrateRate = rate;
    }

    /// <summary>Keeps to whom he can hit, then takes the nearest. Where he can hit nobody, he watches who stands behind a stone.</summary>
    public override BattleObject? ChooseTarget(IReadOnlyList<Creature> among, BattleObject? current)
    {
        if (CurrentWeapon?.Main is not { } attack || among.Count == 0)
            return null;
        if (current != null && attack.CanAttack(CanAttackChecker.FIND_TARGET, current).IsOk)
            return current;

        Creature? best = null;
        // Tuples compare the result first and the distance second. This relies on OK having a
        // lower value than BLOCK_BY_OBSTACLE, and both a lower one than GENERAL_ERR: then a clear
        // target at 8 beats a blocked one at 3.
        var least = (Obstacle: CanAttackDetail.Result.GENERAL_ERR, Distance: 0f);
        foreach (var creature in among)
        {
            var (result, distance) = attack.CanAttack(CanAttackChecker.FIND_TARGET, creature);
            var isSeen = result is CanAttackDetail.Result.OK or CanAttackDetail.Result.BLOCK_BY_OBSTACLE;
            if (isSeen && (result, distance).CompareTo(least) < 0)
                (best, least) = (creature, (result, distance));
        }

        return best;
    }

    public override void ReloadAttackSkill()
    {
        var data = Battle.BattleGameData;
        var inHand = data.GetWeaponTypeInfo();
        IEnumerable<IWeapon> carried = data is BattleGameDataRL run
            ? run.GetWeapons().Select(item => KTableUtil.GetWeaponByItemId(item.ItemId)!)
            : [inHand];
        foreach (var weapon in carried)
        {
            if (!attacks.ContainsKey(weapon.Id))
                attacks[weapon.Id] = new WeaponAbilityGroup(Owner, weapon);
        }

        // The weapon in hand must be among the carried ones, or this lookup throws.
        CurrentWeapon = attacks[inHand.Id];
        foreach (var group in attacks.Values)
        {
            if (group != CurrentWeapon)
                group.OnUnSelect();
        }

        // the last shot takes its time, whatever he holds by now
        if (state == State.ATTACK)
            state = State.IDLE;
        CurrentWeapon.OnSelect();
        Owner.Animator!.ReloadConfig();
        UpdateAttackRange();
    }

    public override void OnPlayDieAnim()
    {
        if (KTableManager.GetHeroByID(Battle.BattleGameData.HeroId) is { DieSound: not "" and var sound })
            KAudio.Instance.PlaySound(sound);
    }

    public override void OnRevive() => Owner.Animator!.Play("Revive");

    protected override void Awake()
    {
        base.Awake();
        if (BattleUtils.IsRoguelikeMode(Battle.BattleGameData.GameMode))
        {
            magazine = Owner.AddAbility<CartridgeHolder>();
            // Reads CurrentWeapon at each call, so it may be set before ReloadAttackSkill has
            // chosen one; until then it answers false.
            magazine.HasValiadShoot = () => CurrentWeapon?.CanAfford(magazine) == true;
        }

        MakeTalentSlots();
        Owner.AddAbility<PushEnemyAway>();
        Owner.AddAbility<ImmueTime>();
        ReloadAttackSkill();
    }

    protected override void Start()
    {
        base.Start();
        // Has to come before the listeners and StartAttack, since StartMove and Stand use it
        // without a null check.
        move = Owner.AddAbility<PlayerMove>();
        ShowRings();
        Listen<BattleEvents.LayerMonstersRefresh>(_ => AttackWhenIdle());
        Listen<BattleEvents.OnBattleObjectVisibleChanged>(change =>
        {
            if (change.obj.BattleObjectState == BattleObject.State.NORMAL)
                AttackWhenIdle();
        });
        Listen<BattleEvents.PlayerResetPosition>(_ => ShowSmoke());
        Listen<BattleEvents.OnPlayerCanShoot>(_ => AttackWhenIdle());
        // A hit on the marked target proves that it can be reached, so AimAt skips its own check
        // for a while.
        Listen<BattleEvents.OnHpLoss>(loss =>
        {
            if (loss.target.Owner == MarkedTarget)
                lastHit = Battle.Time;
        });
        // The state is checked after the delay, so nothing happens if he walks by then.
        Listen<BattleEvents.MonstersSplit>(_ => Owner.DelayInvoke(SplitSeconds, AttackWhenIdle));
        Listen<BattleEvents.OnCreaturePropertyChanged>(_ => UpdateAttackRange());
        ListenToTalents();
        StartAttack();
    }

    protected override void BattleUpdate()
    {
        targetTimer += BattleDeltaTime;
        if (targetTimer > TargetInterval)
        {
            // During an attack he keeps his target if he still can; otherwise the choice starts
            // afresh.
            UpdateAttackTarget(keepCurrent: state == State.ATTACK);
            targetTimer = 0;
        }

        FadeAttackRange();
        StayInSight();
        CurrentWeapon?.GatherEnergy(BattleDeltaTime);
        // Marks and energy above go on while a skill carries him; only EndCharge gives him back
        // his decisions.
        if (isCharging)
            return;

        if (move.Moving)
            StartMove();
        else
            StartAttack();
    }

    protected internal override void DestroyAbility()
    {
        // This ring hangs on the target, not on the hero, so it is removed by hand.
        MarkTarget(null);
        reach?.Node.Destroy();
        base.DestroyAbility();
    }

    private void StartMove()
    {
        if (state == State.MOVE)
            return;

        state = State.MOVE;
        move.StartMove();
        ShowAttackRange(true);
        CurrentWeapon?.Stop(notAttack: true);
    }

    private void StartAttack()
    {
        // While attacking, the next attack waits for the weapon to finish. From MOVE or IDLE it
        // waits for nextAttackTime if the last one fired: at attack speed 2, after a start at
        // 10.0, he stands until 10.5 has passed.
        if (state == State.ATTACK)
        {
            if (CurrentWeapon?.IsAttacking != true)
                TryAttack();
        }
        else if (isFired && Battle.Time <= nextAttackTime)
        {
            Stand();
        }
        else
        {
            TryAttack();
        }

        move.OnAttack();
    }

    private void TryAttack()
    {
        if (attackTarget is not { IsGone: false })
            UpdateAttackTarget(keepCurrent: false);

        var canShoot = CurrentWeapon?.CanAfford(magazine) == true && !MenuChecked.PlayerNotAttack;
        // Cleared before Start, because the callback may set it during that call. If no attack
        // begins, the old value returns and the wait stays in force.
        var hadFired = isFired;
        isFired = false;
        if (canShoot && CurrentWeapon!.Start(attackTarget, magazine, () => isFired = true) != null)
        {
            state = State.ATTACK;
            // The later time wins, so a sudden gain in speed can't shorten a wait: with 12.0
            // pending, a start at 11.0 that takes 0.25 seconds leaves 12.0.
            nextAttackTime = MathF.Max(Battle.Time + ActionTime, nextAttackTime);
            ShowAttackRange(false);
            return;
        }

        isFired = hadFired;
        // If he could shoot but reaches nobody, energy begins to gather. Without shots, or when
        // the menu forbids attacks, the attack is only switched off.
        CurrentWeapon?.Stop(notAttack: canShoot);
        ShowAttackRange(false);
        Stand();
    }

    private void Stand()
    {
        if (state == State.IDLE)
            return;

        state = State.IDLE;
        move.StopMove();
    }

    private void AttackWhenIdle()
    {
        if (state == State.IDLE)
            TryAttack();
    }

    private void UpdateAttackTarget(bool keepCurrent)
    {
        attackTarget = Battle.AttackTarget(Owner, keepCurrent ? attackTarget : null);
        MarkTarget(attackTarget);
    }
}
