using Varrowmede.Ability.Controllers;
using Varrowmede.Battle.Entity;

namespace Varrowmede.Ability.Attacks;

/// <summary>A gun that has to get going again after every walk.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgFixedBulletWarmupAttack : CfgFixedBulletAttack
{
    /// <summary>Seconds that the first shots take together.</summary>
    public float WarmUpTime { get; init; }

    public int WarmUpAttackNum { get; init; }

    public float WarmUpBulletDither { get; init; }

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new FixedBulletWarmupAttack(this));
}

public sealed class FixedBulletWarmupAttack(CfgFixedBulletWarmupAttack config) : FixedCastingAttack(config)
{
    private int leftWarmUpAttackNum = config.WarmUpAttackNum;

    /// <summary>It ends with its action, or it would never be quick.</summary>
    public override bool HasPendingAttack => false;

    public override void OnUnSelected()
    {
        Battle.BattleGameData.OverrideAttackSpeed = 0;
        CoolDown();
    }

    protected override void OnActive()
    {
        if (Owner.GetAbility<PlayerMove>() is { } walk)
            walk.OnStartMove = CoolDown;
        var data = Battle.BattleGameData;
        data.OverrideAttackSpeed = 0;
        var share = (float)leftWarmUpAttackNum / Math.Max(1, config.WarmUpAttackNum);
        BulletDither = float.Lerp(config.BulletDither, config.WarmUpBulletDither, share);
        if (leftWarmUpAttackNum > 0)
            data.OverrideAttackSpeed = 1 / SecondsOfShot(1 / data.AttackSpeed, leftWarmUpAttackNum--);
        base.OnActive();
    }

    /// <summary>The hero may lose the gun while it still gets going.</summary>
    protected internal override void DestroyAbility()
    {
        Battle.BattleGameData.OverrideAttackSpeed = 0;
        base.DestroyAbility();
    }

    private void CoolDown() => leftWarmUpAttackNum = config.WarmUpAttackNum;

    /// <summary>The first shot takes longest, and all of them together the time to warm up.</summary>
    private float SecondsOfShot(float usual, int left)
    {
        var count = config.WarmUpAttackNum;
        return usual + ((config.WarmUpTime - (count * usual)) / (count * (count + 1) * 0.5f) * left);
    }
}
