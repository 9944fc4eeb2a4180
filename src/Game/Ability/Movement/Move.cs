using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Stats;
using Varrowmede.Util;

namespace Varrowmede.Ability.Movement;

public enum BattleMoveType
{
    FlyRay,
    Parabolic,
    Drop,
    Bezier,
    Tracking,
    Sine,
    Round,
    Steering,
    Line,
    Path,
}

/// <summary>Hears when somebody walks: after each step, and of its begin and end.</summary>
public interface IMoveListener
{
    void MoveStart();

    void Moving();

    void MoveEnd();
}

/// <summary>A battle object that wants to know where its movement has brought it.</summary>
public interface IMoveOwner
{
    void OnReachTarget();

    /// <summary>It turns at a corner of its way.</summary>
    void OnDirectionChanged(Vector3 direction);
}

/// <summary>A movement that a wall or a skill can send another way.</summary>
public interface IRedirectableMove
{
    BattleObject Owner { get; }

    Vector3 Direction { set; }

    /// <summary>True when it took the new direction.</summary>
    bool Redirect(Vector3 direction)
    {
        Direction = direction;
        Owner.TurnTo(direction);
        return true;
    }
}

/// <summary>
/// Carries its owner along a way, one step in every physics step while it is active. Set it up while it is off: switching
/// it on begins the way where the owner stands.
/// </summary>
public abstract class Move : AbilityBase
{
    private float customSpeed;

    public enum RotationMode
    {
        /// <summary>The owner looks where it goes.</summary>
        ALONG_PATH,
        NOT_ROTATE,
    }

    public Vector3 Direction { get; set; }

    /// <summary>Where the way ends, if it has an end.</summary>
    public Vector3 Target { get; set; }

    public RotationMode Rotation { get; set; }

    public IMoveListener? Listener { get; set; }

    public abstract BattleMoveType MoveType { get; }

    /// <summary>Units a second.</summary>
    public virtual float Speed => customSpeed > GameUtils.kFloatEpsilon || Owner.Property == null
        ? customSpeed
        : Owner.Property.GetFloat(PName.MoveSpeed);

    protected bool TurnsAlong => Rotation == RotationMode.ALONG_PATH;

    /// <summary>Moves faster or slower than its owner walks; 0 takes the owner's speed again.</summary>
    public void SetCustomSpeed(float speed) => customSpeed = speed;

    protected override void OnActive() => (Owner as Creature)?.Animator.Move();

    protected override void OnDeactive() => (Owner as Creature)?.Animator.Idle();

    protected void OnArrive()
    {
        (Owner as IMoveOwner)?.OnReachTarget();
        Active = false;
    }
}
