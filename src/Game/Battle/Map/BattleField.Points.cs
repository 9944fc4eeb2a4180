/*
 * Answers questions about lines, paths and places in the current room. Line tests go through
 * Touch, which fills the shared hit list, and CheckBarrier, which judges it, so the two belong
 * together and a new cast wipes the old hits. The searches draw random candidates, return the
 * first that passes the map's or navigation's test, and fall back to a known place when their
 * tries run out. The hit list, the place list and the ring picker are reused between calls, so
 * these methods must not run at the same time on one field.
 */
using System.Numerics;
using Varrowmede.Engine.Ground;
using Varrowmede.Util;

namespace Varrowmede.Battle.Map;

/// <content>Where one can go, what one can see from there, and random places for everything that needs one.</content>
public abstract partial class BattleField
{
    private const float CastHeight = 0.5f;
    private const float CastLength = 100;
    protected const float ShotRadius = 0.15f;
    /// <summary>
    /// Compared as a square, so two places count as one below 0.01 squared units on the ground.
    /// </summary>
    private const float SamePlace = 0.1f;

    private readonly List<GroundHit> cachedRaycastResults = [];
    private readonly List<Vector3> tmp = [];
    /// <summary>
    /// Holds the state of one search: Pick starts it, Next moves on, Current gives the candidate. A
    /// second Pick inside a loop would replace the first search.
    /// </summary>
    private readonly FixedRangePicker ring = new();

    /// <summary>Distance as the player sees it: depth counts less than width.</summary>
    public static float BGDistance(Vector3 a, Vector3 b) => MathF.Sqrt(BGDistanceSqr(a, b));

    /// <summary>
    /// Depth is turned into background length before squaring. Where only an order is needed, this
    /// saves the root; limits must then be squared too.
    /// </summary>
    public static float BGDistanceSqr(Vector3 a, Vector3 b)
    {
        var (x, z) = (a.X - b.X, BattleLengthToBg(a.Z - b.Z));
        return (x * x) + (z * z);
    }

    public static float RandomRange(float min, float max) => GameUtils.NextFloatRange(GameUtils.Rng, min, max);

    public static int RandomRange(int min, int max) => GameUtils.Rng.Next(min, max);

    /// <summary>Finds a way for a creature and leaves out the corners that it can cut.</summary>
    public FindPathResult FindPath(List<Vector3> pathway, IWalker creature, Vector3 target, float tRange, float range)
    {
        var obstacles = ObstacleTools.NotPass(creature.MoveType);
        var result = NavigateMap.FindPath(pathway, creature, target, tRange, range, obstacles);
        // Going from the end, a removed corner leaves pathway[k] at k - 1, so the next round tries
        // a longer cut from the same point. With A B C D, a clear line from D to B drops C, then a
        // clear line from D to A drops B. The first and last points always stay.
        for (var k = pathway.Count - 1; k >= 2; k--)
        {
            Touch(pathway[k], pathway[k - 2], creature.ModelRadius, ObstacleAndCreatureLayerMask);
            // whoever walks and whoever is walked to stand on the way by nature
            for (var i = cachedRaycastResults.Count - 1; i >= 0; i--)
            {
                if (StandsAt(cachedRaycastResults[i], creature.Position) || StandsAt(cachedRaycastResults[i], target))
                    cachedRaycastResults.RemoveAt(i);
            }

            if (!CheckBarrier(obstacles))
                pathway.RemoveAt(k - 1);
        }

        return result;
    }

    /// <summary>Whether one of these obstacles lies between two places for something as wide as twice the radius.</summary>
    public bool HasBarrierOnLine(Vector3 start, Vector3 end, Obstacles obstacles, float radius, bool includeCreatures)
    {
        // Creatures are looked for only with a radius above 0; a thin ray ignores
        // includeCreatures.
        Touch(start, end, radius, includeCreatures && radius > 0 ? ObstacleAndCreatureLayerMask : ObstacleLayerMask);
        return CheckBarrier(obstacles);
    }

    /// <summary>How far a shot flies before it meets one of these obstacles; 100 if it never does.</summary>
    public float NearestRayDistance(Camp camp, Vector3 start, Vector3 direction, float radius, Obstacles obstacles)
    {
        var layers = ObstacleLayerMask;
        // Only the other side's hit layer is added, so a shot passes its own side. A camp that is
        // neither of the two meets obstacles alone.
        if (obstacles.HasFlag(Obstacles.ENEMY))
        {
            layers |= camp switch
            {
                Camp.MONSTER => PlayerLayerMask,
                Camp.PLAYER => MonsterLayerMask,
                _ => 0,
            };
        }

        direction = direction.Normalized();
        if (radius > 0)
            Host.Ground.CastBox(cachedRaycastResults, start, new Vector2(radius, radius), direction, CastLength, layers);
        else
            Host.Ground.Cast(cachedRaycastResults, start, direction, CastLength, layers);

        var nearest = CastLength;
        foreach (var hit in cachedRaycastResults)
        {
            // Ends the search before the kind is looked at, so a start inside an unwanted collider
            // gives 0 as well.
            if (hit.StartsInside)
                return 0;
            // Hits may come in any order, so the smallest distance is kept: wanted hits at 7 and 4
            // give 4.
            if ((ObstacleTools.AsObstacle(GetBattleObjectCategory(hit.Collider, camp)) & obstacles) != 0)
                nearest = Math.Min(nearest, Vector3.Distance(start, hit.Point));
        }

        return nearest;
    }

    public bool CurrentPointCanAttack(IWalker finder, Obstacles notAttack) =>
        NavigateMap.IsValidPosition(finder.Position, notAttack);

    /// <summary>A place to walk to between two distances on each axis, or where the finder stands.</summary>
    public Vector3 FindMovePointRandomReachableInRange(IWalker finder, float maxX, float minX, float maxY, float minY)
    {
        var place = finder.Position;
        var size = Map.SizeInUnit;
        // X runs from minus half the width to plus half, so the far wall is half the width plus
        // |X| away: 8 in a room 12 wide at X 2. Z starts at 0, hence the larger of the two
        // remaining depths below. Each minimum stays at least 1 under its maximum.
        maxX = Math.Min(maxX, (size.X / 2) + Math.Abs(place.X));
        minX = Math.Min(maxX - 1, minX);
        maxY = Math.Min(maxY, Math.Max(place.Z, size.Y - place.Z));
        minY = Math.Min(maxY - 1, minY);
        // The minimums shrink by 1 after each of the first four misses: a 3 is tried as 3, 2, 1, 0
        // and from the fifth try on as -1.
        for (var i = 0; i < 9; i++)
        {
            var point = new Vector3(place.X + EitherSide(minX, maxX), 0, place.Z + EitherSide(minY, maxY));
            if (NavigateMap.CanMoveTo(finder, point))
                return point;

            // rather a short walk than none
            if (i < 4)
                (minX, minY) = (minX - 1, minY - 1);
        }

        return place;

        static float EitherSide(float min, float max) =>
            RandomRange(0f, 1f) > 0.5f ? RandomRange(min, max) : RandomRange(-max, -min);
    }

    /// <summary>A place to walk to from which the enemy can be hit; the enemy's own place when there is none.</summary>
    /// <param name="move">False when the finder need not move at all.</param>
    public Vector3 FindMovePointHitableAndWalkable(
        IWalker finder, Vector3 enemyPos, Obstacles atkObstacle, bool preferCurrent, out bool move)
    {
        var place = finder.Position;
        // The line is tested only if the present place is preferred; otherwise move is true at
        // once.
        move = !preferCurrent || HasBarrierOnLine(enemyPos, place, atkObstacle, ShotRadius, includeCreatures: false);
        if (!move)
            return place;

        for (var i = 0; i < 10; i++)
        {
            // Whole-number arguments pick the int overload, so the offsets are whole units.
            var point = place + new Vector3(RandomRange(-10, 10), 0, RandomRange(-10, 10));
            if (!HasBarrierOnLine(enemyPos, point, atkObstacle, ShotRadius, includeCreatures: false)
                && NavigateMap.CanMoveTo(finder, point))
                return point;
        }

        return enemyPos;
    }

    public Vector3 FindPointAvaliableInMap(float width, Vector3 target)
    {
        var half = Map.Size.X / 2;
        // Keeps width as a margin to the edges. X is centred on 0 and Z starts at 0: with 10 cells
        // across and a margin of 1, X stays within -4 and 4.
        return new Vector3(
            Math.Min(half - width, Math.Max(width - half, target.X)),
            target.Y,
            Math.Min(BgLengthToBattle(Map.Size.Y) - width, Math.Max(width, target.Z)));
    }

    public Vector3 FindTransferPointRandomHitableAndWalkableInMap(IWalker finder, Obstacles atkObs, out bool isFind)
    {
        var size = Map.SizeInUnit;
        for (var i = 0; i < 10; i++)
        {
            var point = new Vector3(RandomRange(-size.X / 2, size.X / 2), 0, RandomRange(0f, size.Y));
            // The line runs from the finder's present place, not from an enemy.
            isFind = !HasBarrierOnLine(finder.Position, point, atkObs, ShotRadius, includeCreatures: false)
                && NavigateMap.CanMoveTo(finder, point);
            if (isFind)
                return point;
        }

        isFind = false;
        return finder.Position;
    }

    public Vector3 FindMovePointWalkableInCircle(IWalker finder, float min, float max) =>
        PickPlace(finder, finder.Position, min, max) ?? finder.Position;

    /// <summary>The same around another place, with limits on the way to it; limits below 0 don't count.</summary>
    public Vector3 FindMovePointWalkableInCircle(
        IWalker finder, Vector3 origin, float min, float max, float minDistance, float maxDistance) =>
        PickPlace(finder, origin, min, max, minDistance, maxDistance) ?? origin;

    /// <summary>
    /// The origin itself is tried first; if nothing within 10 of it will do either, the finder
    /// stays where it is.
    /// </summary>
    public Vector3 FindTransferPointAround(IWalker finder, Vector3 origin) =>
        NavigateMap.CanMoveTo(finder, origin) ? origin : FindTransferPointRandomInCircle(finder, origin, 0, 10);

    public Vector3 FindTransferPointRandomInCircle(IWalker finder, Vector3 origin, float min, float max) =>
        PickPlace(finder, origin, min, max) ?? finder.Position;

    /// <summary>A place where something of a size fits between obstacles.</summary>
    public Vector3 FindCastTargetRandomInCircle(Vector3 origin, float min, float max, Obstacles obstacle, float size = 0)
    {
        for (ring.Pick(origin, min, max); ring.Next();)
        {
            if (NavigateMap.CanCreate(size, ring.Current, obstacle))
                return ring.Current;
        }

        return origin;
    }

    public Vector3 FindCastTargetRandomInSector(
        Vector3 origin, Vector3 direction, float minDistance, float maxDistance, float halfAngle, Obstacles obstacles)
    {
        // Makes the lower limit a share of the upper one: 2 and 8 give 0.25, so the point lies
        // about 2 to 8 away.
        var ratio = Math.Min(minDistance / maxDistance, 1);
        for (var i = 0; i < 49; i++)
        {
            var angle = float.DegreesToRadians(RandomRange(-halfAngle, halfAngle));
            var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle);
            var turned = Vector3.Transform(direction.Normalized(), turn);
            var point = origin + (turned * (RandomRange(ratio, 1f) + 0.001f) * maxDistance);
            // With no obstacles given, the first point is taken without asking the map, even if it
            // lies outside.
            if (obstacles == 0 || IsFree(Map.CoordinateOfPosition(point), obstacles))
                return point;
        }

        return origin;
    }

    /// <summary>The middles of up to n free cells around a place. The list is good until the next call.</summary>
    public List<Vector3> PickRandomTileInBox(Vector3 origin, float r, int n, Obstacles obstacle)
    {
        tmp.Clear();
        foreach (var (cell, _) in new Disc(Map.CoordinateOfPosition(origin), Map.Size, (int)r))
        {
            if (IsFree(cell, obstacle))
                tmp.Add(Map.PositionOfCoordinate(cell));
        }

        // Shuffling before the cut makes the remaining n a random choice instead of the first
        // cells of the disc. An n below 0 empties the list.
        GameUtils.Shuffle(tmp);
        if (tmp.Count > n)
            tmp.RemoveRange(Math.Max(n, 0), tmp.Count - Math.Max(n, 0));
        return tmp;
    }

    /// <summary>Whether the ground would hurt somebody of this radius there: with spikes, or with a saw on its rail.</summary>
    public bool IsOnTrap(Vector3 place, float radius)
    {
        // Tests the cells under the four corners of a square twice the radius wide; a radius of 0
        // asks about the same cell four times.
        foreach (var x in (ReadOnlySpan<float>)[-radius, radius])
        {
            foreach (var z in (ReadOnlySpan<float>)[-radius, radius])
            {
                if (Map.IsTrap(Map.CoordinateOfPosition(place + new Vector3(x, 0, z))))
                    return true;
            }
        }

        return false;
    }

    private static bool StandsAt(GroundHit hit, Vector3 place)
    {
        var way = hit.Collider.Node.WorldPosition - place;
        return IsCreature(hit.Collider.Node) && (way.X * way.X) + (way.Z * way.Z) < SamePlace * SamePlace;
    }

    /// <summary>
    /// A cell without a node, such as one off the map, is never free. The cast works only while
    /// both enums use the same bits for the same tiles.
    /// </summary>
    private bool IsFree(Cell cell, Obstacles obstacles) =>
        Map.GetTileNode(cell) is { } node && ((Obstacles)node.TileType & obstacles) == 0;

    /// <summary>
    /// The ring lies around origin, but the two distance limits are measured from the finder, with
    /// depth scaled as in BGDistance. Null lets each caller choose its own fallback.
    /// </summary>
    private Vector3? PickPlace(
        IWalker finder, Vector3 origin, float min, float max, float minDistance = -1, float maxDistance = -1)
    {
        for (ring.Pick(origin, min, max); ring.Next();)
        {
            var distance = BGDistance(finder.Position, ring.Current);
            if ((maxDistance < 0 || distance <= maxDistance) && (minDistance < 0 || distance >= minDistance)
                && NavigateMap.CanMoveTo(finder, ring.Current))
                return ring.Current;
        }

        return null;
    }

    /// <summary>Collects what lies on the line between two places.</summary>
    private void Touch(Vector3 start, Vector3 end, float radius, int layers)
    {
        // Cleared before the early return, so that two equal places leave no hits and hence no
        // barrier.
        cachedRaycastResults.Clear();
        // Both ends are put at one height, so height plays no part in length or direction. The
        // parameters are copies; the caller's vectors stay as they are.
        start.Y = end.Y = CastHeight;
        var length = Vector3.Distance(start, end);
        if (length == 0)
            return;

        var direction = (end - start) / length;
        var box = new Vector2(2 * radius, length);
        // The box already spans the whole line, so it is cast over length 0 from the middle: 6
        // units with radius 0.15 make a box 0.3 by 6.
        if (radius > 0)
            Host.Ground.CastBox(cachedRaycastResults, (start + end) / 2, box, direction, 0, layers);
        else
            Host.Ground.Cast(cachedRaycastResults, start, direction, length, layers);
    }

    private bool CheckBarrier(Obstacles obstacles)
    {
        foreach (var hit in cachedRaycastResults)
        {
            var kind = ObstacleTools.AsObstacle(GetBattleObjectCategory(hit.Collider, Camp.NEUTRAL));
            // A tile blocks only if its kind lies wholly within the given obstacles, while a
            // creature blocks whatever they say. Callers that don't want creatures must leave them
            // out of the cast or remove their hits first.
            if ((kind & ~obstacles) == 0 || IsCreature(hit.Collider.Node))
                return true;
        }

        return false;
    }
}
