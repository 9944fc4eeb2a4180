using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Ability.Passives;

/// <summary>Gets its owner up again when he falls.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgRevive : SkillConfig
{
    /// <summary>The share of his health with which he goes on.</summary>
    public float HpPercentage { get; init; } = 1;

    public int Times { get; init; } = 1;

    /// <summary>Seconds in which nothing hurts the hero then.</summary>
    public float Duration { get; init; }

    public override AbilityBase? Build(BattleObject owner) =>
        owner.AddAbility(new Revive(this, owner.Battle.LoadSkillRunningData(owner, Id)));
}

public sealed class Revive(CfgRevive config, SkillRunningData data) : AbilityBase
{
    private bool CanRevive => config.Times > data.IntParam1;

    protected override void Start() => ListenOwn<BattleEvents.ProcessDie>(OnProcessDie);

    private void OnProcessDie(BattleEvents.ProcessDie death)
    {
        if (death.processes.Living || !CanRevive)
            return;

        KAudio.Instance.PlaySound("player_revive_01");
        Effect.LoadFx("revive").To(Owner, EffectRootType.ANCHOR, EffectPositionType.FEET).LifeTime(2);
        death.processes.Living = true;
        death.processes.LifeChangeValue = config.HpPercentage;
        data.IntParam1++;
        if (Owner.IsPlayer)
            Battle.InvincibilityOnce(config.Duration);
        if (!CanRevive)
            Battle.ExpireRunningSkill(Owner, data);
    }
}

/// <summary>Undoes one last blow for an owner who was well until then.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgUndead : SkillConfig
{
    /// <summary>The least share of his health before the blow.</summary>
    public float LifePct { get; init; }

    public override AbilityBase? Build(BattleObject owner)
    {
        var undead = AddUniqueAbility<Undead>(owner);
        undead.Init(this, owner.Battle.LoadSkillRunningData(owner, Id));
        return undead;
    }
}

public sealed class Undead : AbilityBase
{
    private SkillRunningData data = null!;
    private float percent;

    public void Init(CfgUndead config, SkillRunningData counters) => (percent, data) = (config.LifePct, counters);

    protected override void Awake() => ListenOwn<BattleEvents.ProcessDie>(OnProcessDie);

    private void OnProcessDie(BattleEvents.ProcessDie death)
    {
        if (death.processes.Living || (float)death.remainingHpBeforeDeath / Owner.Life!.MaxHp < percent)
            return;

        switch (data.IntParam1++)
        {
            case 0:
                Effect.LoadFx("revive").To(Owner, EffectRootType.ANCHOR, EffectPositionType.FEET).LifeTime(1);
                death.processes.Living = death.processes.ResumeByValue = true;
                death.processes.LifeChangeValue = death.remainingHpBeforeDeath;
                break;
            case 1:
                Battle.ExpireRunningSkill(Owner, data);
                break;
        }
    }
}

/// <summary>Helps a hero in need, once: he is healed, and nothing hurts him for a while.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgHelpingHand : SkillConfig
{
    /// <summary>The share of his health.</summary>
    public float HpPercentage { get; init; }

    public float Duration { get; init; }

    public override bool IsOneOff => true;

    public override AbilityBase? Build(BattleObject owner)
    {
        owner.Life?.HealByPercentage(HpPercentage);
        owner.Battle.InvincibilityOnce(Duration);
        return null;
    }
}

/// <summary>Nothing hurts its owner now and then.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgInvincibility : SkillConfig
{
    public float Duration { get; init; }

    /// <summary>Seconds between two of them.</summary>
    public float Interval { get; init; }

    public override AbilityBase? Build(BattleObject owner) =>
        owner.AddAbility(new Invincibility { Duration = Duration, Interval = Interval });
}

/// <summary>Hits on enemies sometimes heal its owner.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgVampire : SkillConfig
{
    public float Probability { get; init; }

    /// <summary>Seconds between two heals.</summary>
    public float Cd { get; init; }

    public float RecoverHpPercentage { get; init; }

    public override AbilityBase? Build(BattleObject owner) => AddUniqueAbility<Vampire>(owner).With(this);
}

public sealed class Vampire : Passive<CfgVampire>
{
    private float lastTime;

    protected override void Start() => Listen<BattleEvents.OnCreatureBeenAttack>(hit =>
    {
        if (Battle.Time - lastTime < Config.Cd || hit.obj is not Creature || hit.obj.Camp == Owner.Camp
            || !GameUtils.Posibility(Config.Probability))
            return;

        lastTime = Battle.Time;
        Owner.Life?.Heal((int)(Config.RecoverHpPercentage * Owner.Life.MaxHp));
    });
}
