using Varrowmede.Ability.Effects;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Engine;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Ability.Passives;

/// <summary>Every so many enemies gone, its owner is stronger for good.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgKillMonsterPromotedProperties : SkillConfig
{
    public int KillNum { get; init; } = 1;

    /// <summary>The skill with the numbers that change.</summary>
    public int BuffId { get; init; }

    public override AbilityBase? Build(BattleObject owner)
    {
        if (Res.LoadConfig(BuffId) is not CfgAdjustProperty buff)
        {
            Host.Current.Log.Error("skills", $"CfgKillMonsterPromotedProperties技能不匹配: {Id}");
            return null;
        }

        var ability = owner.GetOrAddAbility<KillMonsterPromotedProperties>();
        ability.Add(this, buff, owner.Battle.LoadSkillRunningData(owner, Id));
        return ability;
    }
}

public sealed class KillMonsterPromotedProperties : AbilityBase
{
    private readonly List<One> ones = [];

    public void Add(CfgKillMonsterPromotedProperties config, CfgAdjustProperty buff, SkillRunningData data)
    {
        // a hero who was made anew gets back what he had earned
        for (var i = 0; i < data.IntParam2; i++)
            PropertyAdjHelper.ApplyAdjustmentTo(buff.Properties, Owner);
        ones.Add(new One(config.KillNum, buff, data));
    }

    protected override void Start() => Listen<BattleEvents.OnBattleObjectDestroy>(gone =>
    {
        if (gone.reason != DestroyBattleObjectReason.KILLED || gone.obj is not Creature || gone.obj.Camp == Owner.Camp)
            return;

        foreach (var one in ones)
            Count(one);
    });

    private void Count(One one)
    {
        if (++one.Data.IntParam1 < one.KillNum)
            return;

        one.Data.IntParam1 = 0;
        one.Data.IntParam2++;
        PropertyAdjHelper.ApplyAdjustmentTo(one.Buff.Properties, Owner);
        Effect.LoadFx("sparkle").To(Owner, EffectRootType.ANCHOR, EffectPositionType.HEAD);
    }

    /// <param name="Data">Enemies counted toward the next promotion, and promotions so far.</param>
    private readonly record struct One(int KillNum, CfgAdjustProperty Buff, SkillRunningData Data);
}

/// <summary>Shots at one and the same target, with nothing between, make its owner stronger and stronger.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgPropertyEffectByHitSameTarget : SkillConfig
{
    /// <summary>The state that each of them lays on him.</summary>
    public int BuffId { get; init; }

    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility<PropertyEffectByHitSameTarget>().With(this);
}

public sealed class PropertyEffectByHitSameTarget : Passive<CfgPropertyEffectByHitSameTarget>
{
    private BattleObject? curTarget;

    protected override void Awake() => ListenOwn<BattleEvents.OnBattleObjectShoot>(shot =>
    {
        if (shot.target != null && shot.target == curTarget && IsClearWayTo(shot.target))
            ContinueEffectRunner.Add(Config.BuffId, Owner, Owner.Property);
        else
            ContinueEffectRunner.RemoveAll(Config.BuffId, Owner);
        curTarget = shot.target;
    });

    private bool IsClearWayTo(BattleObject target) => !Battle.HasBarrierOnLine(
        Owner.Position, target.Position, Obstacles.BORDER | Obstacles.STONE, radius: 0, includeCreatures: false);
}
