using System.Numerics;
using Varrowmede.Util;

namespace Varrowmede.Battle.Map;

/// <content>The search for a way.</content>
public sealed partial class BattleNavigateMap
{
    private const int MostOpenNodes = 349;
    private const int MostPoints = 100;
    private const float OtherCreature = 20;
    private const short NearWall = 2;
    private const float Nothing = 1e-6f;

    /// <summary>The part of its reach on which an attacker relies, so that a small step away does not save the target.</summary>
    private const float SafeReach = 0.8f;

    private static readonly Cell[] NeighborNodeList =
        [new(1, 0), new(0, 1), new(-1, 0), new(0, -1), new(1, 1), new(-1, 1), new(1, -1), new(-1, -1)];

    private readonly NavigateNode[] navigateNodes;
    private readonly Dictionary<(int Obstacles, int Radius), Body> bodies = [];
    private readonly PriorityQueue<NavigateNode> openList = new(new NavigateNode.Comparer(), capacity: 100);
    private Search search;

    /// <summary>
    /// Fills the list with a way toward a place from which the target is in reach and in sight. Whoever stands there
    /// already gets no way and no success; with no such place in reach the way leads as near as was found.
    /// </summary>
    public FindPathResult FindPath(
        List<Vector3> pathway, IWalker creature, Vector3 target, float tRange, float range, Obstacles obstacles)
    {
        pathway.Clear();
        var start = PositionToNav(creature.Position, clamp: true);
        var goal = PositionToNav(target, clamp: true);
        if (start == goal)
        {
            pathway.Add(creature.Position);
            pathway.Add(target);
            return new FindPathResult(true, start, goal);
        }

        var reach = (range + creature.ModelRadius + tRange) * SafeReach;
        var radius = creature.ModelRadius;
        search = new Search(
            search.Number + 1, creature.BattleObjectId, target, goal, reach, radius, obstacles,
            BodyFor(obstacles, ConvertRadius(radius)), IsHidden: !TilePassable(goal, obstacles));
        if (IsInGoal(NodeAt(start)))
            return new FindPathResult(false, start, goal);

        var result = AStar(pathway, start, goal);
        if (result.Succ)
            AddCreaturePosition(creature, pathway[^1]);
        return result;
    }

    private FindPathResult AStar(List<Vector3> pathway, Cell start, Cell end)
    {
        NavigateNode? best = null;
        NavigateNode? found = null;
        openList.Clear();
        openList.Push(NodeAt(start));
        while (found == null && openList.Count is > 0 and <= MostOpenNodes)
            found = Expand(openList.Pop()!, NodeAt(end), ref best);

        var last = found ?? best ?? NodeAt(start);
        for (var node = last; node != null && pathway.Count < MostPoints; node = node.Parent)
            pathway.Add(NavToPosition(node.Position));
        pathway.Reverse();
        return new FindPathResult(found != null, start, last.Position);
    }

    /// <summary>Looks at all neighbours of a node and answers the one that ends the search.</summary>
    private NavigateNode? Expand(NavigateNode current, NavigateNode end, ref NavigateNode? best)
    {
        current.Closed = true;
        foreach (var node in current.Neighbours)
        {
            node.For(search.Number);
            if (IsInGoal(node))
            {
                node.Parent = current;
                return node;
            }

            if (!IsWalkable(node, end))
                continue;

            if (best == null || (best.GCost < node.GCost && node.HCost <= best.HCost))
                best = node;
            if (!node.Closed)
                Reach(node, current);
        }

        return null;
    }

    private void Reach(NavigateNode node, NavigateNode from)
    {
        var steps = from.GCost + 1;
        var isNew = node.GCost < Nothing;
        if (!isNew && steps >= node.GCost)
            return;

        node.Parent = from;
        node.GCost = steps;
        if (isNew)
            openList.Push(node);
    }

    /// <summary>Whether the creature fits onto a node. The guess for the rest of the way is made once a search.</summary>
    private bool IsWalkable(NavigateNode node, NavigateNode end)
    {
        if (node.Avoid || node.HCost >= Nothing)
            return !node.Avoid;

        var cost = NodeCost(node.Position);
        node.Avoid = cost < 0;
        node.HCost = cost + node.Distance(end);
        return !node.Avoid;
    }

    /// <summary>The price of standing somewhere: walls and others nearby. Below 0 when the body touches a wall.</summary>
    private float NodeCost(Cell place)
    {
        var cost = (float)search.Body.WallCosts[IndexOf(place)];
        if (cost < 0)
            return cost;

        if (IsTakenByOther(place, search.Owner))
            cost += OtherCreature;
        foreach (var offset in search.Body.Around)
        {
            var cell = place + offset;
            if (IsValidPosition(cell, search.Obstacles) && IsTakenByOther(cell, search.Owner))
                cost += OtherCreature;
        }

        return cost;
    }

    private Body BodyFor(Obstacles obstacles, int radius)
    {
        if (!bodies.TryGetValue(((int)obstacles, radius), out var body))
            body = bodies[((int)obstacles, radius)] = CreateBody(obstacles, radius);
        return body;
    }

    private Body CreateBody(Obstacles obstacles, int radius)
    {
        var reach = radius + 1;
        var around =
            from x in Enumerable.Range(-reach, (2 * reach) + 1)
            from y in Enumerable.Range(-reach, (2 * reach) + 1)
            where (x * x) + (y * y) <= reach * reach
            select new Cell(x, y);
        return new Body([.. navigateNodes.Select(node => WallCost(node.Position, obstacles, radius))], [.. around]);
    }

    private short WallCost(Cell place, Obstacles obstacles, int radius)
    {
        short cost = 0;
        foreach (var (cell, distance) in Visit(place, radius + 1))
        {
            if (IsValidPosition(cell, obstacles))
                continue;
            if (distance <= radius * radius)
                return -1;
            cost += NearWall;
        }

        return cost;
    }

    /// <summary>
    /// Whether the target can be reached and seen from a node. Asked only for the nodes that the search touches,
    /// because looking is the dearest part of it.
    /// </summary>
    private bool IsInGoal(NavigateNode node) => node.InGoal ??= node.Position == search.Goal || IsInReach(node.Position);

    private bool IsInReach(Cell cell)
    {
        var way = cell - search.Goal;
        if (search.IsHidden || (way.X * way.X) + (way.Y * way.Y) > search.ReachCells * search.ReachCells
            || !TilePassable(cell, search.Obstacles) || IsTakenByOther(cell, search.Owner))
            return false;

        var place = NavToPosition(cell);
        return new Vector2(place.X - search.Target.X, place.Z - search.Target.Z).Length() < search.Reach
            && !battle.HasBarrierOnLine(place, search.Target, search.Obstacles, search.Radius, includeCreatures: false);
    }

    private NavigateNode NodeAt(Cell cell) => navigateNodes[IndexOf(cell)].For(search.Number);

    /// <summary>What the current search is about.</summary>
    /// <param name="IsHidden">The target is inside an obstacle, where nobody sees it.</param>
    private readonly record struct Search(
        int Number, int Owner, Vector3 Target, Cell Goal, float Reach, float Radius, Obstacles Obstacles, Body Body,
        bool IsHidden)
    {
        public int ReachCells { get; } = ConvertRadius(Reach);
    }

    /// <summary>What a room means to all bodies of one size. Made once a room.</summary>
    /// <param name="WallCosts">What walls add to the price of each cell; below 0 where the body doesn't fit.</param>
    /// <param name="Around">The cells that the body keeps free of others, seen from its middle.</param>
    private sealed record Body(short[] WallCosts, Cell[] Around);
}
