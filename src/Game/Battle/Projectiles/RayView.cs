using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Engine;

namespace Varrowmede.Battle.Projectiles;

/// <summary>Draws its node out to the next obstacle: a beam.</summary>
public sealed class RayView : Component
{
    /// <summary>It reaches a little into the wall that stops it.</summary>
    private const float Overlap = 0.2f;

    /// <summary>What stops it.</summary>
    public Obstacles Obstacle { get; set; } = Obstacles.BORDER | Obstacles.STONE;

    /// <summary>Answers how long it is now.</summary>
    /// <param name="root">What it starts from in place of its owner.</param>
    public float RefreshRay(BattleObject owner, float width, Node? root)
    {
        var asked = BattleEvents.GetRaySize.Create(owner);
        owner.Send(asked);
        var start = root?.WorldPosition ?? owner.Position;
        var direction = root == null ? owner.Forward : Vector3.Transform(Vector3.UnitZ, root.WorldRotation);
        var length = owner.Battle.NearestRayDistance(owner.Camp, start, direction, width, Obstacle) + Overlap;
        Node.Scale = new Vector3(asked.size, asked.size, length);
        if (root != null)
            (Node.WorldPosition, Node.WorldRotation) = (start, root.WorldRotation);
        return length;
    }
}
