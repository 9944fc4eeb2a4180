using System.Numerics;

namespace Varrowmede.Engine.Ground;

/// <summary>A solid circle that walks: it slides along what is solid and never through it.</summary>
public sealed class Mover : Collider
{
    /// <summary>Deeper than this is no longer mere touching.</summary>
    private const float Tolerance = 1e-4f;

    /// <summary>How far a move carries one that stands inside something out of it, beyond its own length.</summary>
    private const float Recovery = 0.1f;

    private readonly List<GroundHit> blocked = [];

    /// <summary>
    /// Moves the node and answers the displacement really made; the height is taken over as it is. While switched off
    /// it passes through everything.
    /// </summary>
    public Vector3 Move(Vector3 displacement)
    {
        if (Index < 0)
        {
            Node.WorldPosition += displacement;
            return displacement;
        }

        Follow();
        blocked.Clear();
        var made = Slide(displacement.OnGround()).AtHeight(displacement.Y);
        Node.WorldPosition += made;
        Host.Ground.Place(this);

        // a callback may move this again, which empties the list
        for (var i = 0; i < blocked.Count; i++)
            Host.Ground.Contacts.TellBlocked(this, blocked[i]);
        return made;
    }

    private Vector2 Slide(Vector2 way)
    {
        var length = way.Length();
        var solids = Host.Ground.FindSolids(this, length);
        if (solids.Count == 0)
            return way;

        // short steps, so that the centre never gets past a surface and the way out stays clear
        var steps = 1 + (int)(length / Math.Max(0.05f, Outline.Radius / 2));
        var start = Outline.Centre;
        var place = start;
        for (var i = 0; i < steps; i++)
        {
            var next = place + way / steps;
            if (PushOut(ref next, solids))
                place = next;
            else if (DeepestAt(place, solids, out _, out _) < -Tolerance)
                place += way / steps; // no room even here: whoever was put into a gap must come out again
            else
                break;
        }

        var made = place - start;
        var limit = length + Recovery;
        return made.Length() > limit ? made * (limit / made.Length()) : made;
    }

    /// <summary>Leaves everything solid by the shortest way. False when there is no room.</summary>
    private bool PushOut(ref Vector2 place, List<Collider> solids)
    {
        for (var round = 0; round < 8; round++)
        {
            var gap = DeepestAt(place, solids, out var solid, out var away);
            if (gap >= -Tolerance)
                return true;

            place -= away * gap;
            if (!IsBlockedBy(solid!))
            {
                var point = solid!.Outline.Nearest(place).AtHeight(Node.WorldPosition.Y);
                blocked.Add(new GroundHit(solid, point, away.AtHeight(0), 0, StartsInside: false));
            }
        }

        return false;
    }

    private bool IsBlockedBy(Collider solid)
    {
        foreach (var hit in blocked)
        {
            if (hit.Collider == solid)
                return true;
        }

        return false;
    }

    private float DeepestAt(Vector2 place, List<Collider> solids, out Collider? deepest, out Vector2 away)
    {
        var smallest = float.PositiveInfinity;
        (deepest, away) = (null, default);
        Span<Vector2> corners = stackalloc Vector2[8];
        foreach (var solid in solids)
        {
            var gap = new Clearance(Outline.MovedTo(place), solid.Outline, corners).Gap(out var outward);
            if (gap < smallest)
                (smallest, deepest, away) = (gap, solid, outward);
        }

        return smallest;
    }
}
