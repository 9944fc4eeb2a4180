using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Stats;
using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Ability.Effects;

/// <summary>Hurts by the way that somebody goes. Who stands still is spared.</summary>
[ClassName(ClassTag.CONTINUE_EFFECTS)]
public sealed record CfgBleed : StateConfig
{
    public CfgIntervalDamage Damage { get; init; } = new();

    public float DamagePerMeter { get; init; }

    public override ContinueEffect? CreateContinueEffect(BattleObject target, BattleProperty? source) =>
        ContinueEffectRunner.CreateAndAdd<Bleed>(target, source, this);
}

public sealed class Bleed : HarmfulState<CfgBleed>
{
    private const float LeastWay = 0.1f;

    private Vector3 lastPos;

    public override DebuffType DebuffType => DebuffType.BLEED;

    public override float Interval => Lasting(Config.Damage.Interval);

    public override float Duration => Lasting(Config.Damage.Time);

    protected internal override void OnAdd(ContinueEffectRunner runner, int time)
    {
        lastPos = runner.Owner.Position;
        base.OnAdd(runner, time);
    }

    protected internal override void OnSchedule(ContinueEffectRunner runner)
    {
        var way = GameUtils.DistanceXZ(lastPos, runner.Owner.Position);
        if (way < LeastWay)
            return;

        lastPos = runner.Owner.Position;
        Hurt(runner.Owner, Config.Damage.Create(way * Config.DamagePerMeter));
    }
}

/// <summary>Hurts at intervals, and takes some protection each time that it is laid on.</summary>
[ClassName(ClassTag.CONTINUE_EFFECTS)]
public sealed record CfgCorrosion : StateConfig
{
    public CfgIntervalDamage Damage { get; init; } = new();

    /// <summary>Only changes of the protection count.</summary>
    public OneProperty[] Properties { get; init; } = [];

    /// <summary>How many times it can lie on somebody; below 1 there is no limit.</summary>
    public int BuffCount { get; init; } = 1;

    public override ContinueEffect? CreateContinueEffect(BattleObject target, BattleProperty? source) =>
        ContinueEffectRunner.CreateAndAdd<Corrosion>(target, source, this);
}

public sealed class Corrosion : HarmfulState<CfgCorrosion>
{
    private float totalCorrosionValue;

    public override DebuffType DebuffType => DebuffType.CORROSION;

    public override float Interval => Config.Damage.Interval;

    public override float Duration => Lasting(Config.Damage.Time);

    public override int MaxCount => AtMost(Config.BuffCount);

    protected internal override void OnAdd(ContinueEffectRunner runner, int time)
    {
        var value = Config.Properties.Where(property => property.Type == PropertyAdjType.BUFF_DAMAGE_REDUCE)
            .Sum(property => property.Value) * StrengthOf(PropertyAdjType.CORROSION_SCALE);
        totalCorrosionValue += value;
        PropertyAdjHelper.AdjustProperty(PropertyAdjType.BUFF_DAMAGE_REDUCE, value, runner.Owner, add: true);
        base.OnAdd(runner, time);
    }

    protected internal override void OnSchedule(ContinueEffectRunner runner) =>
        Hurt(runner.Owner, Config.Damage, StrengthOf(PropertyAdjType.CORROSION_DAMAGE_SCALE));

    protected internal override void OnRemove(ContinueEffectRunner runner, int times)
    {
        PropertyAdjHelper.AdjustProperty(PropertyAdjType.BUFF_DAMAGE_REDUCE, totalCorrosionValue, runner.Owner, add: false);
        base.OnRemove(runner, times);
    }

    private float StrengthOf(PropertyAdjType kind) => SourceProperty?.GetFloat(kind) ?? 0;
}

/// <summary>Slows at first. Whoever is hit by it again and again, quickly, stands frozen for a moment.</summary>
[ClassName(ClassTag.CONTINUE_EFFECTS)]
public sealed record CfgFreeze : StateConfig
{
    /// <summary>The thaw, for those who have learned to make it hurt.</summary>
    public CfgDamage Damage { get; init; } = new();

    /// <summary>The slowness.</summary>
    public OneProperty[] Properties { get; init; } = [];

    /// <summary>Hits before the one that freezes.</summary>
    public int BuffCount { get; init; } = 3;

    /// <summary>Seconds until a hit is forgotten, and seconds of frost.</summary>
    public float ContinueTime { get; init; } = 1;

    /// <summary>Seconds after the frost in which the cold does nothing to its victim.</summary>
    public float Rest { get; init; } = 4;

    public override ContinueEffect? CreateContinueEffect(BattleObject target, BattleProperty? source) =>
        ContinueEffectRunner.CreateAndAdd<Freeze>(target, source, this);
}

public sealed class Freeze : HarmfulState<CfgFreeze>
{
    private bool frozen;

    public override DebuffType DebuffType => DebuffType.FREEZE;

    public override float Duration => Config.ContinueTime;

    public override int MaxCount => Config.BuffCount + Enhancement;

    /// <summary>Who is frozen can't be frozen again until he has had a rest from it.</summary>
    public override float Cooldown => frozen ? Config.ContinueTime + Config.Rest : 0;

    public override Colour? OwnerChangeColor => frozen ? Config.ChangeColor : null;

    private int Enhancement => SourceProperty?.GetInt(PropertyAdjType.FREEZE_ENHANCE) ?? 0;

    protected internal override void OnAdd(ContinueEffectRunner runner, int time)
    {
        if (time == 0)
            PropertyAdjHelper.ApplyAdjustmentTo(Config.Properties, runner.Owner);
        base.OnAdd(runner, time);
    }

    protected internal override void OnReachMaxCount(ContinueEffectRunner runner)
    {
        // nothing of its owner goes on meanwhile, this neither: the state ends with the frost
        frozen = true;
        Timer = Config.ContinueTime;
        runner.Owner.Dizzy(BattleObject.DizzyType.FROZEN, Config.ContinueTime);
        runner.UpdateOwnerColor();
        Show(runner.Owner);
    }

    protected internal override void OnRemove(ContinueEffectRunner runner, int times)
    {
        PropertyAdjHelper.RemoveAdjustmentFrom(Config.Properties, runner.Owner);
        base.OnRemove(runner, times);
        if (Enhancement < 0)
            Hurt(runner.Owner, Config.Damage);
    }
}
