using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Effects;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Stats;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Battle.Events;

/// <summary>The order of those who have a say in a hit, a heal or a death: the highest number first.</summary>
public static class DamageProcessPriority
{
    public const int GM = 0;
    public const int WHATEVER = 1;
    public const int ABSORT = 2;
    public const int INVINCIBILITY = 3;
    public const int BATTLE_TASK = 4;
}

/// <summary>
/// What happens in a battle. An event says after its send what the last listener made of it, until the next event of
/// its class is created. Events of one object can be heard for that object alone.
/// </summary>
public static partial class BattleEvents
{
    /// <summary>
    /// A hit is about to be reckoned: listeners add and remove flags and may scale the damage. Without damage somebody
    /// only asks whether the victim would take a debuff.
    /// </summary>
    public sealed class ProcessDamage : KGameEventWithPriorityBaseNoDefaultCreate<ProcessDamage>, IEventAbout
    {
        public DamageProcessWrapper processes = null!;
        public BattleObject victim = null!;

        /// <summary>Id of whoever hits; 0 when nobody does.</summary>
        public int source;
        public Vector3 direction;
        public Damage? damage;

        public object? About => victim;

        public DamageTag DamageTag => damage?.Tag ?? DamageTag.NULL;

        public bool IsRegularDamage => damage?.CalType == DamageCalType.REGULAR;

        public static ProcessDamage Create(
            int source, BattleObject victim, Damage? damage, DamageProcessWrapper processes, Vector3 direction) =>
            Create((source, victim, damage, processes, direction), static (made, v) =>
                (made.source, made.victim, made.damage, made.processes, made.direction) = v);
    }

    /// <summary>Listeners may scale the damage by where it comes from.</summary>
    public sealed class TryGetDamageDirectReduce : KGameEventBaseNoDefaultCreate<TryGetDamageDirectReduce>, IEventAbout
    {
        public BattleObject victim = null!;
        public Damage damage = null!;
        public Vector3 direction;

        public object? About => victim;

        public static TryGetDamageDirectReduce Create(BattleObject victim, Damage damage, Vector3 direction) =>
            Create((victim, damage, direction), static (made, v) => (made.victim, made.damage, made.direction) = v);
    }

    /// <summary>The owner dodged a hit.</summary>
    public sealed class Dodge : OwnerEvent<Dodge>;

    public sealed class Critical : KGameEventBaseNoDefaultCreate<Critical>, IEventAbout
    {
        public HPChangeProcessResult result = null!;
        public BattleObject victim = null!;

        /// <summary>The numbers of whoever hit.</summary>
        public BattleProperty bp = null!;
        public Damage damage = null!;

        public object? About => victim;

        public static Critical Create(HPChangeProcessResult result, BattleObject victim, BattleProperty bp, Damage damage) =>
            Create((result, victim, bp, damage), static (made, v) =>
                (made.result, made.victim, made.bp, made.damage) = v);
    }

    /// <summary>A hit was reckoned and is about to be taken.</summary>
    public sealed class DamageHappen : KGameEventBaseNoDefaultCreate<DamageHappen>, IEventAbout
    {
        public BattleObject victim = null!;
        public HPChangeProcessResult damage = null!;
        public BattleProperty bp = null!;
        public DamageTag tag;

        public object? About => victim;

        public static DamageHappen Create(
            BattleObject victim, HPChangeProcessResult damage, BattleProperty bp, DamageTag tag = DamageTag.NULL) =>
            Create((victim, damage, bp, tag), static (made, v) => (made.victim, made.damage, made.bp, made.tag) = v);
    }

    public sealed class OnHpLoss : KGameEventBaseNoDefaultCreate<OnHpLoss>, IEventAbout
    {
        /// <summary>The change that was left after the jacket; a negative number.</summary>
        public int value;
        public Life target = null!;

        /// <summary>The health that was really lost; a positive number.</summary>
        public int realValue;
        public int sourceId;

        public object? About => target.Owner;

        public static OnHpLoss Create(Life target, int sourceId, int value, int realValue) =>
            Create((target, sourceId, value, realValue), static (made, v) =>
                (made.target, made.sourceId, made.value, made.realValue) = v);
    }

    public sealed class OnHpGain : KGameEventBaseNoDefaultCreate<OnHpGain>, IEventAbout
    {
        public int value;
        public Life target = null!;
        public int sourceId;

        public object? About => target.Owner;

        public static OnHpGain Create(Life target, int sourceId, int value) =>
            Create((target, sourceId, value), static (made, v) => (made.target, made.sourceId, made.value) = v);
    }

    /// <summary>Health was set to a number, not won or lost.</summary>
    public sealed class OnHpReset : KGameEventBaseNoDefaultCreate<OnHpReset>, IEventAbout
    {
        public Life target = null!;

        public object? About => target.Owner;

        public static OnHpReset Create(Life target) => Create(target, static (made, value) => made.target = value);
    }

    /// <summary>The owner has no health left. Whoever sets <see cref="DieProcessWrapper.Living"/> keeps it.</summary>
    public sealed class ProcessDie : KGameEventWithPriorityBaseNoDefaultCreate<ProcessDie>, IEventAbout
    {
        public BattleObject owner = null!;
        public DieProcessWrapper processes = null!;

        /// <summary>The health that the last blow took.</summary>
        public int remainingHpBeforeDeath;

        public object? About => owner;

        public static ProcessDie Create(BattleObject owner, DieProcessWrapper processes, int remainingHpBeforeDeath) =>
            Create((owner, processes, remainingHpBeforeDeath), static (made, v) =>
                (made.owner, made.processes, made.remainingHpBeforeDeath) = v);
    }

    /// <summary>A heal is about to be taken; listeners may change it.</summary>
    public sealed class ProcessHeal : KGameEventWithPriorityBaseNoDefaultCreate<ProcessHeal>, IEventAbout
    {
        public BattleObject target = null!;
        public HPChangeProcessResult processResult = null!;

        public object? About => target;

        public static ProcessHeal Create(BattleObject target, HPChangeProcessResult processResult) =>
            Create((target, processResult), static (made, v) => (made.target, made.processResult) = v);
    }

    /// <summary>The health that a group shares has changed.</summary>
    public sealed class ShareHpChange : KGameEventBaseNoDefaultCreate<ShareHpChange>
    {
        public int pre;
        public int cur;
        public ShareLife life = null!;

        public static ShareHpChange Create(int pre, int cur, ShareLife life) =>
            Create((pre, cur, life), static (made, v) => (made.pre, made.cur, made.life) = v);
    }

    /// <summary>Asks how long nothing hurts the timer's owner after a hit, and which effect shows it.</summary>
    public sealed class TryGetImmueTimeLength : ImmunityQuestion<TryGetImmueTimeLength>;

    /// <summary>The same for a dash.</summary>
    public sealed class TryGetChargeImmueTimeLength : ImmunityQuestion<TryGetChargeImmueTimeLength>;

    public abstract class ImmunityQuestion<T> : KGameEventBaseNoDefaultCreate<T>, IEventAbout
        where T : ImmunityQuestion<T>, new()
    {
        public float time;
        public string effect = "";
        public AbilityBase timer = null!;

        public object? About => timer.Owner;

        public static T Create(AbilityBase timer, float time) =>
            Create((timer, time), static (made, v) => (made.timer, made.time, made.effect) = (v.timer, v.time, ""));
    }

    /// <summary>A creature was hit by a weapon.</summary>
    public sealed class OnCreatureBeenAttack : ObjectEvent<OnCreatureBeenAttack>;

    /// <summary>Asks how much farther a creature is thrown, and which effect shows it.</summary>
    public sealed class TryGetMoreKnockBackDistance : KGameEventBaseNoDefaultCreate<TryGetMoreKnockBackDistance>, IEventAbout
    {
        public float distance;
        public string effect = "";
        public Creature creature = null!;

        public object? About => creature;

        public static TryGetMoreKnockBackDistance Create(Creature creature) =>
            Create(creature, static (made, value) => (made.creature, made.distance, made.effect) = (value, 0, ""));
    }

    public sealed class OnDebuffChanged : KGameEventBaseNoDefaultCreate<OnDebuffChanged>, IEventAbout
    {
        public DebuffType current;
        public BattleObject owner = null!;

        public object? About => owner;

        public static OnDebuffChanged Create(BattleObject owner, DebuffType current) =>
            Create((owner, current), static (made, v) => (made.owner, made.current) = v);
    }

    /// <summary>Somebody sets another one on fire. Whoever makes fires fiercer answers with how.</summary>
    public sealed class WillAddFire : KGameEventBaseNoDefaultCreate<WillAddFire>
    {
        public BattleProperty source = null!;
        public CfgFire fire = null!;
        public CfgFireEnhance? enhance;

        public static WillAddFire Create(BattleProperty source, CfgFire fire) =>
            Create((source, fire), static (made, v) => (made.source, made.fire, made.enhance) = (v.source, v.fire, null));
    }

    /// <summary>Asks to take the debuffs that hurt off an object.</summary>
    public sealed class CleanDebuff : KGameEventBaseNoDefaultCreate<CleanDebuff>
    {
        public int id;

        public static CleanDebuff Create(int id) => Create(id, static (made, value) => made.id = value);
    }

    /// <summary>The task of the floor puts another icon over the hero; an empty one takes it away.</summary>
    public sealed class OnTaskDebuffChanged : KGameEventBaseNoDefaultCreate<OnTaskDebuffChanged>
    {
        public string buffIcon = "";

        public static OnTaskDebuffChanged Create(string buffIcon) =>
            Create(buffIcon, static (made, value) => made.buffIcon = value);
    }
}
