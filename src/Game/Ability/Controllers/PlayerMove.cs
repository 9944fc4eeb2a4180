using System.Numerics;
using Varrowmede.Ability.Movement;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Util;

namespace Varrowmede.Ability.Controllers;

/// <summary>Walks as the stick says, and shows on the ground where that leads.</summary>
public sealed class PlayerMove : AbilityBase
{
    /// <summary>Deflection at which the stick is fully pushed.</summary>
    public const float FullDeflection = 106;

    /// <summary>From so near the wall he finds a gate by himself.</summary>
    private const float GateReach = 2.5f;

    /// <summary>So far he steps aside by himself: past any single stone, also out of the corner beside it.</summary>
    private const float StepAside = 1.25f;

    private float speed;
    private float farthestMark;
    private FxEffect moveMark;

    /// <summary>The stick is held.</summary>
    public bool Moving { get; private set; }

    /// <summary>Switch it off to hold the hero in his place.</summary>
    public bool CanMove { get; set; } = true;

    /// <summary>Called whenever he sets off.</summary>
    public Action? OnStartMove { get; set; }

    public IMoveListener? Listener { get; set; }

    private CreatureAnimator Animator => Owner.Animator!;

    public void StartMove()
    {
        if (!CanMove)
            return;

        moveMark.Show(true);
        Animator.Move();
        OnStartMove?.Invoke();
    }

    public void StopMove() => Animator.Idle();

    /// <summary>He stands and fights.</summary>
    public void OnAttack() => moveMark.Show(false);

    protected override void Start()
    {
        base.Start();
        farthestMark = KTableUtil.GameConfig.JoystickMaxRange;
        speed = Owner.Property!.GetFloat(PName.MoveSpeed);
        moveMark = Effect.LoadFx("move_mark").To(Owner, EffectRootType.ANCHOR, EffectPositionType.FEET);
        moveMark.Show(false);
        Listen<BattleEvents.OnCreaturePropertyChanged>(change =>
        {
            if (change.type == PropertyAdjType.BUFF_MOVE_SPEED)
                speed = Owner.Property.GetFloat(PName.MoveSpeed);
        });
    }

    protected override void BattleUpdate()
    {
        if (!CanMove)
            return;

        var stick = Battle.JoystickDir;
        Moving = stick != Vector2.Zero;
        if (!Moving)
            return;

        var direction = new Vector3(stick.X, 0, stick.Y).Normalized();
        Owner.TurnTo(direction, smooth: true);
        Animator.SetMoveSpeed(speed);
        var way = direction * (speed * BattleDeltaTime);
        if (Owner.Move(way).Length() < way.Length() / 2)
            Owner.Move((WayIntoGate(direction) ?? WayPastCorner(direction)) * way.Length());
        var reach = MathF.Min(Battle.JoystickDistance / FullDeflection, 1) * farthestMark;
        moveMark.To(Owner.Position + (direction * reach)).Toward(Owner.Forward);
        Listener?.Moving();
    }

    /// <summary>Whoever pushes against the wall beside an open gate slides into it.</summary>
    private Vector3? WayIntoGate(Vector3 direction)
    {
        for (var i = 0; i < Battle.Gates.Count && Battle.IsDoorOpen; i++)
        {
            var gate = Battle.Gates[i];
            var outward = (gate.Gate.WorldPosition - gate.Root.WorldPosition).Normalized();
            var way = gate.Gate.WorldPosition - Owner.Position;
            var depth = Vector3.Dot(way, outward);
            var along = way - (outward * depth);
            if (Battle.Map.GateTypes.HasFlag(BattleField.GateOrientationFromIdx(i)) && depth < GateReach
                && Vector3.Dot(direction, outward) > 0.7f && along.Length() is > 0.1f and < GateCollider.Opening)
                return along.Normalized();
        }

        return null;
    }

    /// <summary>Whoever pushes against something near its end slips past it on the shorter way.</summary>
    private Vector3 WayPastCorner(Vector3 direction)
    {
        const float Step = 0.1f;
        var right = Vector3.Cross(Vector3.UnitY, direction);
        if (!IsStoneAhead(0))
            return Vector3.Zero;

        for (var aside = Step; aside < StepAside; aside += Step)
        {
            if (!IsStoneAhead(aside))
                return right;
            if (!IsStoneAhead(-aside))
                return -right;
        }

        return Vector3.Zero;

        bool IsStoneAhead(float aside)
        {
            var start = Owner.Position + (right * aside);
            return Battle.HasBarrierOnLine(start, start + direction, Obstacles.BORDER | ObstacleTools.NotPass(CreatureMoveType.WALK),
                Owner.GetRadius(BattleObject.RadiusType.MODEL), includeCreatures: false);
        }
    }

    protected internal override void DestroyAbility()
    {
        moveMark.Remove();
        base.DestroyAbility();
    }
}
