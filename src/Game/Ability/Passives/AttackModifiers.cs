/*
 * Each config record here builds a passive on its owner and hands itself over through With, so the
 * passive reads its numbers from Config whenever it acts. Some passives answer an event with a
 * deed, such as an extra attack or more damage; others change the fields of the event itself.
 * Those that depend on the weapon in hand run at Start and again at every change of weapon, so
 * they have to bear being applied repeatedly.
 */
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Controllers;
using Varrowmede.Ability.Effects;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Util;

namespace Varrowmede.Ability.Passives;

/// <summary>When an extra attack may come.</summary>
[Flags]
public enum ExtraAttackTrigger
{
    ATTACK_START = 1,
}

/// <summary>Another attack sometimes goes along with the owner's own.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgTriggerExtraAttack : SkillConfig
{
    public ExtraAttackTrigger Trigger { get; init; } = ExtraAttackTrigger.ATTACK_START;

    public float Chance { get; init; }

    /// <summary>Seconds from one to the next.</summary>
    public float Cd { get; init; }

    public int AttackId { get; init; }

    public override AbilityBase? Build(BattleObject owner) => owner.GetOrAddAbility<TriggerExtraAttack>().With(this);
}

public sealed class TriggerExtraAttack : Passive<CfgTriggerExtraAttack>, IPassivityAbility
{
    /// <summary>
    /// Starts at 0, so the first extra attack has to wait until Battle.Time exceeds Cd.
    /// </summary>
    private float lastTriggerTime;
    private Attack? extraAttack;

    public Action? OnTrigger { get; set; }

    protected override void Awake() => ListenOwn<BattleEvents.BeginHit>(_ => OnAttackStart());

    private void OnAttackStart()
    {
        // The cooldown is tested before the dice are rolled. Because of the <=, a hit that begins
        // at the very moment of the last trigger is refused even when Cd is 0.
        if (Battle.Time - lastTriggerTime <= Config.Cd || !Config.Trigger.HasFlag(ExtraAttackTrigger.ATTACK_START)
            || !GameUtils.Posibility(Config.Chance))
            return;

        OnTrigger?.Invoke();
        // Made at the first trigger and kept for later ones; if none could be made, the next
        // trigger tries again. The cooldown starts only when there is both an attack and a target.
        extraAttack ??= SkillConfig.AddSubAbility<Attack>(Owner, Config.AttackId);
        if (extraAttack == null || Owner.Soul?.GetAttackTarget() is not { } target)
            return;

        // its own beginning is no occasion for another one
        lastTriggerTime = Battle.Time;
        extraAttack.Option = Attack.AnimOption.NO_ANIM;
        extraAttack.BeginAt(target);
    }
}

/// <summary>Attacks of some kinds of weapons come once more.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgMultiAttack : SkillConfig
{
    /// <summary>How much weaker they are for that.</summary>
    public float Damping { get; init; } = 0.1f;

    public float Interval { get; init; } = 0.05f;

    public float Chance { get; init; } = 1;

    public WeaponType WeaponType { get; init; }

    public override AbilityBase? Build(BattleObject owner) => AddUniqueAbility<MultiAttack>(owner).With(this);
}

/// <summary>
/// Raises the repetitions of each fitting attack by one, once for each attack.
/// </summary>
public sealed class MultiAttack : Passive<CfgMultiAttack>
{
    /// <summary>
    /// Ids of attacks already raised. FollowWeapon visits the attacks again after every change of
    /// weapon, and without this set their count would climb each time.
    /// </summary>
    private readonly HashSet<int> changed = [];

    protected override void Start() => FollowWeapon(Apply);

    private void Apply(AbilityBase ability)
    {
        // Add must stay last in the chain: it records the id, so an attack that fails an earlier
        // test is not marked and can still be raised on a later visit.
        if (ability.SourceWeapon is not { } weapon || !Config.WeaponType.HasFlag(weapon.Type)
            || ability is not IRepeatingAttack attack || !attack.CanRepeatMore || !changed.Add(ability.InstancesId))
            return;

        // Only Times builds on what the attack had, for example from 1 to 2; chance, interval and
        // damping are replaced by those of Config.
        attack.Repetition = new Repetition(Config.Chance, attack.Repetition.Times + 1, Config.Interval, Config.Damping);
    }
}

/// <summary>Makes weapons that scatter more or less so, and others more often critical.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgOldShooter : SkillConfig
{
    public float DitherScale { get; init; }

    public float Critical { get; init; }

    public override AbilityBase? Build(BattleObject owner) => AddUniqueAbility<OldShooter>(owner).With(this);
}

public sealed class OldShooter : Passive<CfgOldShooter>
{
    /// <summary>
    /// The adjustment now in force, kept because the next weapon may call for the other kind, and
    /// this one has to be taken back first.
    /// </summary>
    private OneProperty? adjusted;

    protected override void Start()
    {
        Listen<BattleEvents.OnWeaponChanged>(_ => Apply());
        Apply();
    }

    private void Apply()
    {
        if (adjusted != null)
            PropertyAdjHelper.RemoveAdjustmentFrom([adjusted], Owner);
        // A BulletOffset other than 0 marks a weapon that scatters and gets DitherScale; the rest
        // get Critical.
        adjusted = Owner.Property!.Weapon.BulletOffset != 0
            ? new OneProperty(PropertyAdjType.BULLET_DITHER_SCALE, Config.DitherScale)
            : new OneProperty(PropertyAdjType.BUFF_CRITICAL, Config.Critical);
        PropertyAdjHelper.ApplyAdjustmentTo([adjusted], Owner);
    }
}

/// <summary>Every hit makes the owner stronger, until he is hurt himself.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgAttackAddDamage : SkillConfig
{
    public float DamagePercent { get; init; }

    /// <summary>Hits that count at most.</summary>
    public int Times { get; init; } = 1;

    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility<AttackAddDamage>().With(this);
}

public sealed class AttackAddDamage : Passive<CfgAttackAddDamage>
{
    /// <summary>
    /// Hits counted so far, from 0 to Times; the damage bonus in force is DamagePercent times this.
    /// </summary>
    private int curTimes;

    protected override void Start() => Listen<BattleEvents.OnHpLoss>(loss =>
    {
        // The owner's own loss is tested first, so harm he does to himself resets the count
        // instead of raising it.
        if (loss.target.Owner == Owner)
            Count(0);
        else if (loss.sourceId == Owner.BattleObjectId)
            Count(Math.Min(curTimes + 1, Config.Times));
    });

    private void Count(int times)
    {
        // Applies only the difference to the bonus already given. With DamagePercent 10, going
        // from 2 hits to 3 adds 10, a reset from 3 adds -30, and a hit at the limit adds 0.
        Owner.Property!.AdjustByPencentage(PName.Damage, Config.DamagePercent * (times - curTimes));
        curTimes = times;
    }
}

/// <summary>Whoever is pushed sometimes flies farther.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgAddExtKnockBackDistance : SkillConfig
{
    public float Distance { get; init; }

    public string Effect { get; init; } = "";

    /// <summary>How often.</summary>
    public float Range { get; init; } = 1;

    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility<AddExtKnockBackDistance>().With(this);
}

public sealed class AddExtKnockBackDistance : Passive<CfgAddExtKnockBackDistance>
{
    protected override void Awake() => Listen<BattleEvents.TryGetMoreKnockBackDistance>(push =>
    {
        // Only the camp of the one pushed is looked at, not who pushed.
        if (push.creature.Camp == Owner.Camp || !GameUtils.Posibility(Config.Range))
            return;

        // The distance adds to what other listeners gave, while the effect replaces theirs.
        push.distance += Config.Distance;
        push.effect = Config.Effect;
    });
}

/// <summary>Its owner's rays are wider.</summary>
[ClassName(ClassTag.CONTINUE_EFFECTS)]
public sealed record CfgAdjustRay : SkillConfig
{
    public float Size { get; init; }

    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility<AdjustRay>().With(this);
}

public sealed class AdjustRay : Passive<CfgAdjustRay>
{
    protected override void Awake() => Listen<BattleEvents.GetRaySize>(asked =>
    {
        // Answers only for areas whose source property carries the owner's id; others keep their
        // size.
        if (asked.owner is AOE area && area.SourceProperty.OwnerBattleObjectId == Owner.BattleObjectId)
            asked.size += Config.Size;
    });
}

/// <summary>Its owner's lightning jumps farther and strikes harder.</summary>
[ClassName(ClassTag.CONTINUE_EFFECTS)]
public sealed record CfgAdjustElectric : SkillConfig
{
    public float RangeValue { get; init; }

    public float DamageValue { get; init; }

    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility<AdjustElectric>().With(this);
}

public sealed class AdjustElectric : Passive<CfgAdjustElectric>
{
    protected override void Awake() => Listen<BattleEvents.TryGetElectricParam>(asked =>
    {
        if (asked.property.OwnerBattleObjectId != Owner.BattleObjectId)
            return;

        // Both values are added, not multiplied, so several such passives sum up.
        asked.rangeParam += Config.RangeValue;
        asked.damageParam += Config.DamageValue;
    });
}

/// <summary>Every new floor puts another weapon into the hero's hands.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgLayerPortalExchangeWeapon : SkillConfig
{
    /// <summary>An item that stands for any weapon of its quality.</summary>
    public int VirtualWeaponId { get; init; }

    public override AbilityBase? Build(BattleObject owner) =>
        AddUniqueAbility<LayerPortalExchangeWeaponAbility>(owner).With(this);
}

public sealed class LayerPortalExchangeWeaponAbility : Passive<CfgLayerPortalExchangeWeapon>
{
    /// <summary>
    /// Draws a weapon for VirtualWeaponId and asks for the exchange by an event; when the draw
    /// gives null, nothing is sent.
    /// </summary>
    protected override void Awake() => Listen<BattleEvents.OnToNextMapLayer>(_ =>
    {
        if (KTableManager.GetItem().ConvertRandomWeapon(Config.VirtualWeaponId) is { } weapon)
            Send(BattleEvents.ReplaceWeapon.Create(weapon));
    });
}
