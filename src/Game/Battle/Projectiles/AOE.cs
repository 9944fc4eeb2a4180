using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Battle.Events;
using Varrowmede.Engine;
using Varrowmede.Engine.Scene;

namespace Varrowmede.Battle.Projectiles;

/// <summary>An area on the ground or around somebody. It may warn first; then its attack hurts whoever is inside.</summary>
public sealed class AOE(CfgAOE config) : Projectile
{
    private AOEAttack attack = null!;
    private MarkView? warning;
    private float growTimer;
    private int growStep;
    private float removeWaiting = config.DelayRemove;
    private bool isRunning;

    public CfgAOE Config => config;

    private bool Grows => config.Scales.Length > 0;

    public override float GetRadius(RadiusType type) => ((ProjectileView)View).Radius * Node.Scale.X;

    public override void InitDamage(Damage damage)
    {
        base.InitDamage(damage);
        damage.Scale(this, Grows ? config.Scales[0] : config.Scale);
    }

    public override void Launch(in ProjectileParam launch)
    {
        Position = launch.SpawnPosition;
        TurnTo(launch.Direction);
        attack = new AOEAttack(config) { Active = false };
        AddAbility(attack);
        ListenForEnd();
        if (config.DelayActive > 0)
            Warn();
        else
            Begin();
        base.Launch(launch);
    }

    public override void Step()
    {
        base.Step();
        if (BattleObjectState == State.DEAD)
            return;

        Grow();
        if (!isRunning || attack.Active)
            return;

        removeWaiting -= Battle.DeltaTime;
        if (removeWaiting < 0)
            OnRemove();
    }

    public override void OnRemove()
    {
        warning?.Node.Destroy();
        warning = null;
        base.OnRemove();
    }

    private void ListenForEnd()
    {
        var owner = SourceProperty.OwnerBattleObjectId;
        Listen<BattleEvents.PlayerEnterGate>(_ => OnRemove());
        Listen<BattleEvents.OnBattleObjectDestroy>(gone =>
        {
            if (config.DieWithOwner && gone.obj.BattleObjectId == owner)
                OnRemove();
        });
        Listen<BattleEvents.OnAttackEnd>(end =>
        {
            if (end.obj.BattleObjectId == owner)
                OnRemove();
        });
    }

    private void Warn()
    {
        View.VisibilityRoot.SetActive(false);
        if (config.WaringFx != "")
            Battle.Effect.LoadFx(config.WaringFx).To(Position).LifeTime(config.DelayActive);
        else
            ShowDisc();
        DelayInvoke(config.DelayActive, Begin);
    }

    private void ShowDisc()
    {
        warning = new Node("warning", Battle.ObjectRoot) { Position = Position }.Add<MarkView>();
        warning.Disc(GetRadius(RadiusType.TRIGGER), config.DelayActive);
    }

    private void Begin()
    {
        warning?.Node.Destroy();
        warning = null;
        View.VisibilityRoot.SetActive(true);
        attack.Active = true;
        isRunning = true;
    }

    private void Grow()
    {
        if (growStep >= config.Scales.Length - 1)
            return;

        growTimer += Battle.DeltaTime;
        if (growTimer <= config.AoeAtkInterval)
            return;

        growTimer -= config.AoeAtkInterval;
        Damage.Scale(this, config.Scales[++growStep]);
    }
}
