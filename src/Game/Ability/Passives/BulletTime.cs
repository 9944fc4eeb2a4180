/*
 * Slows the host's clock when the owner is attacked and sets it back to 1 when the time is up or
 * when the owner, the battle or the ability ends. A hit starts the slow-down, BattleUpdate counts
 * it out and End closes it. SetScale changes the clock and sends the event together, so that
 * listeners learn of each change made here. Meanwhile the ghost shadow leaves images of an owner
 * who moves.
 */
using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Engine;

namespace Varrowmede.Ability.Passives;

/// <summary>The world slows down for a moment when the owner is hit.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgBulletTime : SkillConfig
{
    /// <summary>Real seconds.</summary>
    public float Duration { get; init; }

    /// <summary>The share of its speed that the world loses; never more than half.</summary>
    public float Percentage { get; init; }

    public override AbilityBase? Build(BattleObject owner) => owner.GetOrAddAbility<BulletTime>().With(this);
}

public sealed class BulletTime : Passive<CfgBulletTime>
{
    private const float LeastScale = 0.5f;

    private GhostShadow? shadow;
    private float elapsed;
    private bool isInBulletTime;
    /// <summary>
    /// Set when the owner is destroyed or the battle is left, and cleared by a revival; hits start
    /// nothing in between.
    /// </summary>
    private bool isOver;

    private Clock Clock => Battle.Host.Time;

    protected override void Start()
    {
        ListenOwn<BattleEvents.OnCreatureBeenAttack>(_ => BeenAttack());
        ListenOwn<BattleEvents.OnBattleObjectDestroy>(_ => EndAll());
        ListenOwn<BattleEvents.OnBattleObjectRevive>(_ => isOver = false);
        Listen<BattleEvents.BeforeBattleExit>(_ => EndAll());
    }

    protected override void BattleUpdate()
    {
        if (!isInBulletTime)
            return;

        shadow?.Update(BattleDeltaTime);
        // Dividing by the scale turns battle time back into real time: at a scale of 0.5 a step of
        // 0.01 counts as 0.02.
        elapsed += BattleDeltaTime / Clock.Scale;
        if (elapsed > Config.Duration)
            End();
    }

    protected internal override void DestroyAbility()
    {
        // The clock belongs to the host and would stay slow after the ability is gone.
        if (isInBulletTime)
            End();
        base.DestroyAbility();
    }

    private void BeenAttack()
    {
        if (isOver)
            return;

        (isInBulletTime, elapsed) = (true, 0);
        shadow ??= new GhostShadow((Creature)Owner);
        // A Percentage of 0.3 gives a scale of 0.7; 0.8 would give 0.2 and is held at 0.5.
        SetScale(MathF.Max(LeastScale, 1 - Config.Percentage));
    }

    private void End()
    {
        isInBulletTime = false;
        SetScale(1);
    }

    /// <summary>Who lies on the ground slows nothing down, whatever still hits him.</summary>
    private void EndAll()
    {
        End();
        isOver = true;
    }

    private void SetScale(float scale)
    {
        Clock.Scale = scale;
        Send(BattleEvents.TimeScaleChange.Create(scale));
    }
}

/// <summary>Somebody who moves leaves pictures of himself behind.</summary>
public sealed class GhostShadow(Creature owner)
{
    private const float Interval = 0.05f;

    private static readonly Colour Colour = new(0x4F, 0xC8, 0xFF, 0x80);

    private Vector3 lastPos;
    private float timer;

    public void Update(float seconds)
    {
        // Standing still adds no time, so the interval is one of movement.
        if (owner.Position == lastPos)
            return;

        lastPos = owner.Position;
        timer += seconds;
        if (timer < Interval)
            return;

        timer = 0;
        owner.View.Model.LeaveImage(Colour);
    }
}
