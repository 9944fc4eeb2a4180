using System.Numerics;

namespace Varrowmede.Engine.Ground;

/// <summary>
/// Everything that can be touched on the ground plane x, z. Queries fill the caller's list, nearest first, triggers
/// included, and take a mask of layers: <c>1 &lt;&lt; layer</c>. They see movers where they are, and everything else
/// where the last physics step found it.
/// </summary>
public sealed class GroundWorld
{
    public const int AllLayers = -1;

    /// <summary>No query looks further.</summary>
    private const float Horizon = 1000;

    private static readonly Comparison<GroundHit> NearestFirst = (a, b) =>
        a.Distance != b.Distance ? a.Distance.CompareTo(b.Distance) : a.Collider.Life.CompareTo(b.Collider.Life);

    private readonly ColliderGrid grid = new();
    private readonly List<Collider> colliders = [];
    private readonly List<Collider> unplaced = [];
    private readonly List<Collider> near = [];
    private readonly int[] meeting = new int[32];
    private uint lastLife;

    internal GroundWorld(Log log)
    {
        Contacts = new ContactTracker(log);
        Array.Fill(meeting, AllLayers);
    }

    /// <summary>
    /// Holds all contacts: what begins or ends meanwhile is told afterwards. Queries and movers go on.
    /// </summary>
    public bool Paused { get; set; }

    internal ContactTracker Contacts { get; }

    /// <summary>Says which layers meet, for contacts and for movers. Without this, all do.</summary>
    public void SetContacts(params ReadOnlySpan<(int Layer, int Other)> pairs)
    {
        Array.Clear(meeting);
        foreach (var (layer, other) in pairs)
        {
            meeting[layer] |= 1 << other;
            meeting[other] |= 1 << layer;
        }
    }

    /// <summary>A ray, or with a radius the way of a circle.</summary>
    public void Cast(
        List<GroundHit> hits, Vector3 from, Vector3 direction, float length, int layers = AllLayers, float radius = 0) =>
        Cast(hits, from, direction, length, layers, GroundShape.Circle(radius));

    /// <summary>The way of a box whose depth lies along the direction. With length 0: what the box touches.</summary>
    public void CastBox(
        List<GroundHit> hits, Vector3 from, Vector2 size, Vector3 direction, float length, int layers = AllLayers) =>
        Cast(hits, from, direction, length, layers, GroundShape.Box(size.X, size.Y));

    /// <summary>What a circle touches: the nearest point of each, and how far that is from the centre.</summary>
    public void Overlap(List<GroundHit> hits, Vector3 centre, float radius, int layers = AllLayers)
    {
        var middle = centre.OnGround();
        radius = MathF.Min(radius, Horizon);
        PlaceNew();
        near.Clear();
        grid.Find(near, middle, middle, new Vector2(radius), layers);

        hits.Clear();
        foreach (var collider in near)
        {
            var nearest = collider.Outline.Nearest(middle);
            var distance = Vector2.Distance(middle, nearest);
            if (distance > radius)
                continue;

            var normal = distance > 0 ? (middle - nearest) / distance : Vector2.Zero;
            hits.Add(new GroundHit(collider, nearest.AtHeight(centre.Y), normal.AtHeight(0), distance, distance == 0));
        }

        hits.Sort(NearestFirst);
    }

    internal void Add(Collider collider)
    {
        if (collider.Life == 0)
            collider.Life = ++lastLife;
        collider.Index = colliders.Count;
        colliders.Add(collider);
        PlaceSoon(collider);
    }

    internal void Remove(Collider collider)
    {
        var last = colliders[^1];
        colliders[collider.Index] = last;
        last.Index = collider.Index;
        colliders.RemoveAt(colliders.Count - 1);
        collider.Index = -1;
        grid.Remove(collider);
    }

    /// <summary>Places it before the next query: until then its node and shape may still change.</summary>
    internal void PlaceSoon(Collider collider) => unplaced.Add(collider);

    internal void Place(Collider collider)
    {
        collider.Follow();
        grid.Place(collider);
    }

    /// <summary>What a mover may run into on a way of some length, however it bends. Valid until the next query.</summary>
    internal List<Collider> FindSolids(Mover mover, float length)
    {
        PlaceNew();
        near.Clear();
        var centre = mover.Outline.Centre;
        grid.Find(near, centre, centre, mover.Reach + new Vector2(length), meeting[mover.Layer]);
        var kept = 0;
        for (var i = 0; i < near.Count; i++)
        {
            if (!near[i].IsTrigger && near[i] != mover && !near[i].Ignores(mover))
                near[kept++] = near[i];
        }

        near.RemoveRange(kept, near.Count - kept);
        return near;
    }

    internal void Step()
    {
        if (Paused)
            return;

        unplaced.Clear();
        foreach (var collider in colliders)
            Place(collider);
        foreach (var collider in colliders)
        {
            if (collider.IsTrigger)
                FindContacts(collider);
        }

        Contacts.Tell();
    }

    private void Cast(
        List<GroundHit> hits, Vector3 from, Vector3 direction, float length, int layers, GroundShape shape)
    {
        var way = direction.OnGround();
        way = way == Vector2.Zero ? Vector2.UnitY : Vector2.Normalize(way);
        length = Math.Min(length, Horizon);
        var moving = new Outline(from.OnGround(), way, shape.HalfSize, shape.Radius);
        PlaceNew();
        near.Clear();
        grid.Find(near, moving.Centre, moving.Centre + way * length, moving.Reach, layers);

        hits.Clear();
        Span<Vector2> corners = stackalloc Vector2[8];
        foreach (var collider in near)
        {
            var clearance = new Clearance(moving, collider.Outline, corners);
            if (clearance.IsTouching)
            {
                hits.Add(new GroundHit(collider, from, Vector3.Zero, 0, StartsInside: true));
            }
            else if (clearance.Sweep(way, length, out var distance, out var normal))
            {
                var touch = moving.MovedTo(moving.Centre + way * distance).Outermost(-normal);
                var point = collider.Outline.Nearest(touch).AtHeight(from.Y);
                hits.Add(new GroundHit(collider, point, normal.AtHeight(0), distance, StartsInside: false));
            }
        }

        hits.Sort(NearestFirst);
    }

    private void PlaceNew()
    {
        foreach (var collider in unplaced)
        {
            if (collider.IsPresent)
                Place(collider);
        }

        unplaced.Clear();
    }

    private void FindContacts(Collider trigger)
    {
        near.Clear();
        var centre = trigger.Outline.Centre;
        grid.Find(near, centre, centre, trigger.Reach, meeting[trigger.Layer]);

        Span<Vector2> corners = stackalloc Vector2[8];
        foreach (var other in near)
        {
            // two triggers find each other once, from the older one
            if ((other.IsTrigger && other.Life <= trigger.Life) || other.Ignores(trigger))
                continue;

            if (new Clearance(trigger.Outline, other.Outline, corners).IsTouching)
                Contacts.Add(trigger, other);
        }
    }
}
