using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Util;

namespace Varrowmede.Ability.Attacks;

/// <summary>Changes one answer about its owner's magazine.</summary>
public abstract class CartridgeAnswer<TQuestion>(Action<TQuestion> answer) : AbilityBase
    where TQuestion : BattleEvents.MagazineQuestion<TQuestion>, new()
{
    protected override void Awake() => ListenOwn(answer);
}

/// <summary>Sometimes a reload fills only a share of the magazine.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgCartridgeHolderChange : SkillConfig
{
    /// <summary>The draw between 0 and 1 must be above this.</summary>
    public float TriggerRange { get; init; }

    public float BulletPct { get; init; } = 1;

    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility(new CartridgeHolderChange(this));
}

public sealed class CartridgeHolderChange(CfgCartridgeHolderChange config)
    : CartridgeAnswer<BattleEvents.TryGetBulletPct>(asked =>
    {
        if (GameUtils.Posibility(1 - config.TriggerRange))
            asked.pct = config.BulletPct;
    });

/// <summary>Sometimes a shot takes only a share of what it should.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgCartridgeHolderCostChange : SkillConfig
{
    public float TriggerRange { get; init; }

    public float BulletPct { get; init; } = 1;

    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility(new CartridgeHolderCostChange(this));
}

public sealed class CartridgeHolderCostChange(CfgCartridgeHolderCostChange config)
    : CartridgeAnswer<BattleEvents.TryGetBulletCostPct>(asked =>
    {
        if (GameUtils.Posibility(1 - config.TriggerRange))
            asked.pct = config.BulletPct;
    });

/// <summary>A larger magazine.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgCartridgeHolderCountChange : SkillConfig
{
    /// <summary>The share of its size that is added.</summary>
    public float BulletPct { get; init; } = 1;

    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility(new CartridgeHolderCountChange(this));
}

public sealed class CartridgeHolderCountChange(CfgCartridgeHolderCountChange config)
    : CartridgeAnswer<BattleEvents.TryGetBulletMaxCountPct>(asked => asked.pct += config.BulletPct)
{
    // the magazine may begin in the same turn, and hears nothing before its end
    protected override void Start() => DelayInvokeFrame(1, () => Send(BattleEvents.BulletMaxCountChange.Create(Owner)));
}

/// <summary>Reloads faster.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgCartridgeHolderSpeedChange : SkillConfig
{
    /// <summary>The share of the time that is saved.</summary>
    public float SpeedPct { get; init; }

    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility(new CartridgeHolderSpeedChange(this));
}

public sealed class CartridgeHolderSpeedChange(CfgCartridgeHolderSpeedChange config)
    : CartridgeAnswer<BattleEvents.TryGetCartridgeChangeTimePct>(asked => asked.pct += config.SpeedPct);
