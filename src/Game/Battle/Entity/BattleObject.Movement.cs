using System.Numerics;
using Varrowmede.Battle.Stats;
using Varrowmede.Util;

namespace Varrowmede.Battle.Entity;

/// <content>Where it stands and looks. The ground is the plane x, z; y is height.</content>
public partial class BattleObject
{
    private Vector3 safePos;

    /// <summary>Its place in the battle.</summary>
    public Vector3 Position
    {
        get => Node.Parent == Battle.ObjectRoot ? Node.Position : Node.WorldPosition;
        set => Node.WorldPosition = value;
    }

    public Quaternion FaceDirection => View.RotateRoot.WorldRotation;

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, FaceDirection);

    /// <summary>Where to aim at it.</summary>
    public Vector3 PositionForAttackTarget => Position + View.ColliderOffset;

    /// <summary>Walks by a way as far as nothing solid stops it, and answers how far it came.</summary>
    /// <param name="keepOnGround">Takes it back to the ground; monsters also stay inside the room.</param>
    public Vector3 Move(Vector3 motion, bool keepOnGround = true)
    {
        var made = motion;
        if (View.Body != null)
            made = View.Body.Move(motion);
        else
            Position += motion;

        if (IsPlayer && !Battle.AllMonsterDied)
            Battle.Statistics.PlayerMoveLength += made.Length();
        if (keepOnGround)
            KeepOnGround();
        return made;
    }

    /// <summary>Puts it somewhere else at once, whatever lies between.</summary>
    public void MoveTo(Vector3 position, bool keepOnGround = true)
    {
        Position = position;
        if (keepOnGround)
            KeepOnGround();
    }

    public void KeepOnGround()
    {
        var ground = Position with { Y = 0 };
        if (IsMonster)
        {
            if (!Battle.InMap(ground))
                ground = safePos;
            safePos = ground;
        }

        Position = ground;
    }

    /// <summary>Turns it toward a direction, at once or as far as one tick allows.</summary>
    /// <param name="speed">Degrees a second; 0 or less: its own.</param>
    public void TurnTo(Vector3 direction, bool smooth = false, float speed = -1)
    {
        if (direction.X == 0 && direction.Z == 0)
            return;

        var target = GameUtils.LookRotation(direction);
        if (smooth && Property != null)
        {
            if (speed <= 0)
                speed = Property.GetInt(PName.TurnSpeed);
            target = GameUtils.RotateTowards(FaceDirection, target, speed * Battle.DeltaTime);
        }

        SetRotation(target);
    }

    public void SetRotation(Quaternion rotation) => View.RotateRoot.WorldRotation = rotation;

    public void SetLocalRotation(Quaternion rotation) => View.RotateRoot.Rotation = rotation;
}
