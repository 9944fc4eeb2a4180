/*
 * Makes some hits of the owner certain criticals or instant kills, and lets a critical hurt
 * another monster too. CriticalEverySeveralAttacks and HeadShot step in while damage is being
 * processed: they compare the hit's source with the owner, then add an entry to its processes and
 * leave its health alone. CriticalHurtRandom waits until a critical has happened, because it needs
 * the health that was lost, and deals damage of its own.
 */
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Platform;
using Varrowmede.Util;

namespace Varrowmede.Ability.Passives;

/// <summary>After a number of attacks the next hit is certainly critical.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgCriticalEverySeveralAttacks : SkillConfig
{
    public int AttackTimes { get; init; }

    public override AbilityBase? Build(BattleObject owner)
    {
        var ability = AddUniqueAbility<CriticalEverySeveralAttacks>(owner);
        ability.Init(AttackTimes);
        return ability;
    }
}

public sealed class CriticalEverySeveralAttacks : AbilityBase
{
    private int attackTimes;
    /// <summary>
    /// Attacks begun since the last certain critical; Init sets it back to 0 too.
    /// </summary>
    private int accumulateTimes;

    /// <summary>Of several such skills the quickest one counts.</summary>
    public void Init(int times) => (attackTimes, accumulateTimes) = (attackTimes > 0 ? Math.Min(attackTimes, times) : times, 0);

    protected override void Start()
    {
        ListenOwn<BattleEvents.BeginHit>(_ => accumulateTimes++);
        Listen<BattleEvents.ProcessDamage>(OnHit, DamageProcessPriority.WHATEVER);
    }

    private void OnHit(BattleEvents.ProcessDamage hit)
    {
        // The count has to pass attackTimes, not just reach it: with 3, the attacks that bring it
        // to 1, 2 and 3 change nothing, and a hit that finds it at 4 is critical. An attackTimes
        // below 1 switches the skill off.
        if (!hit.IsRegularDamage || hit.source != Owner.BattleObjectId || attackTimes < 1 || accumulateTimes <= attackTimes)
            return;

        hit.processes.Add(DamageProcess.CRITICALCERTAINLY);
        accumulateTimes = 0;
    }
}

/// <summary>A critical hit also hurts somebody else.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgCriticalHurtRandom : SkillConfig
{
    /// <summary>Times the health that the hit took.</summary>
    public float Damping { get; init; } = 0.5f;

    public string LineEffect { get; init; } = "bolt";

    public string HitEffect { get; init; } = "lightning";

    public override AbilityBase? Build(BattleObject owner) => owner.GetOrAddAbility<CriticalHurtRandom>().With(this);
}

public sealed class CriticalHurtRandom : Passive<CfgCriticalHurtRandom>
{
    protected override void Start() => Listen<BattleEvents.Critical>(OnCritical);

    private void OnCritical(BattleEvents.Critical critical)
    {
        var victim = critical.victim;
        if (critical.bp != Owner.Property || Battle.FindRandomMonster([victim]) is not { Life: { } life } other)
            return;

        var way = other.Position - victim.Position;
        // A loss is a negative HpChange, hence the minus: at -40 and a Damping of 0.5 the other
        // one is dealt 20.
        life.Hurt(Owner, Damage.Direct(DamageType.RANGED, Config.Damping * -critical.result.HpChange), way);
        var from = BattleEffectPlayer.GetBtObjPosition(victim, EffectPositionType.BODY);
        Effect.LoadFx(Config.LineEffect).To(from).Toward(way).Stretch(way.Length()).LifeTime(0.5f);
        Effect.LoadFx(Config.HitEffect).To(other.PositionForAttackTarget).LifeTime(2);
    }
}

/// <summary>A hit sometimes ends it at once. No boss falls by that.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgHeadShot : SkillConfig
{
    public float Probability { get; init; }

    /// <summary>Seconds of rest after one.</summary>
    public float Cd { get; init; }

    public override AbilityBase? Build(BattleObject owner)
    {
        var ability = AddUniqueAbility<HeadShot>(owner);
        ability.AddHeadShotConfig(this);
        return ability;
    }
}

/// <summary>Adds up the chances of all such skills that are not resting.</summary>
public sealed class HeadShot : AbilityBase
{
    private const int VibrateMs = 30;

    /// <summary>
    /// One entry for each skill added, with the battle time from which it counts again; 0 means
    /// ready at once.
    /// </summary>
    private readonly List<(CfgHeadShot Config, float ReadyAt)> infoList = [];

    public void AddHeadShotConfig(CfgHeadShot config) => infoList.Add((config, 0));

    protected override void Start() => Listen<BattleEvents.ProcessDamage>(OnHit, DamageProcessPriority.WHATEVER);

    private void OnHit(BattleEvents.ProcessDamage hit)
    {
        if (!hit.IsRegularDamage || hit.source != Owner.BattleObjectId || hit.victim.IsBoss)
            return;

        // Ready skills of 0.1 and 0.05 make a single roll at 0.15. If all are resting the sum is
        // 0.
        var chance = infoList.Sum(info => Battle.Time >= info.ReadyAt ? info.Config.Probability : 0);
        if (!GameUtils.Posibility(chance))
            return;

        hit.processes.Add(DamageProcess.HEAD_SHOT);
        KAudio.Instance.PlaySound("headshot");
        MyPlatformUtils.Vibrate(VibrateMs, MyPlatformUtils.VibrateStyle.MEDIUM);
        Battle.Cameras.Shake();
        // One success sends all of them to rest, each for its own Cd. One that was still resting
        // did not add to the chance, but its rest starts again as well.
        for (var i = 0; i < infoList.Count; i++)
            infoList[i] = (infoList[i].Config, Battle.Time + infoList[i].Config.Cd);
    }
}
