using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Player;

namespace Varrowmede.Meta.Town;

/// <summary>
/// The town's map, read from <c>assets/town/map.json</c>: where buildings may stand, and the footpaths between them. Places
/// are those of the drawing, from its upper left corner, y down.
/// </summary>
public sealed class PedestrianGraph
{
    public const string Address = "town/map";

    /// <summary>For each node: by which node one comes to each other one; -1 where there is no way.</summary>
    private short[][] traverseInfos = [];

    /// <summary>The places for buildings, by area.</summary>
    public List<AreaNode> MapAreaPositions { get; init; } = [];

    /// <summary>A node's number is its place in this list.</summary>
    public List<PedestrianNode> Nodes { get; init; } = [];

    /// <summary>Pairs of nodes.</summary>
    public List<int[]> Paths { get; init; } = [];

    /// <summary>Where a walk may begin and end at present: doors and ways out.</summary>
    public List<int> EndPoints { get; } = [];

    /// <summary>Where a walk may end too, and turn back at once.</summary>
    public List<int> TurnBackPoints { get; } = [];

    /// <summary>Only the file, without a player.</summary>
    public static PedestrianGraph Read() => Host.Current.Assets.Open(Address).Json<PedestrianGraph>();

    public static PedestrianGraph Load()
    {
        var graph = Read();
        graph.traverseInfos = [.. graph.Nodes.Select((_, source) => graph.FindRoutes(source))];
        graph.UpdateAreas();
        return graph;
    }

    /// <summary>Looks which areas are open and which doors have a house.</summary>
    public void UpdateAreas()
    {
        EndPoints.Clear();
        TurnBackPoints.Clear();
        var player = UserData.Current;
        for (var i = 0; i < Nodes.Count; i++)
        {
            var node = Nodes[i];
            if (!player.IsAreaOpened(node.Area))
                continue;

            if (node.Type == PedestrianNodeType.END
                && (node.BindBuildingPos == 0 || player.GetBuildingByPos(node.BindBuildingPos) != null))
                EndPoints.Add(i);
            else if (node.Type == PedestrianNodeType.TURN_BACK && !player.IsAreaOpened(node.ChangeTypeToMiddleArea))
                TurnBackPoints.Add(i);
        }
    }

    /// <summary>Fills a list with a way, backwards: the goal first, the node after the start last.</summary>
    /// <returns>False when there is none; the list ends where it breaks off.</returns>
    public bool Traverse(int source, int destination, List<int> way)
    {
        way.Clear();
        while (destination != source)
        {
            way.Add(destination);
            destination = traverseInfos[source][destination];
            if (destination < 0)
                return false;
        }

        return true;
    }

    /// <summary>The shortest ways from a node to all others.</summary>
    private short[] FindRoutes(int source)
    {
        var prev = new short[Nodes.Count];
        var lengths = new float[Nodes.Count];
        Array.Fill(prev, (short)-1);
        Array.Fill(lengths, float.MaxValue);
        lengths[source] = 0;
        var waiting = new PriorityQueue<int, float>([(source, 0)]);
        while (waiting.TryDequeue(out var node, out var length))
        {
            foreach (var path in Paths.Where(path => path.Contains(node)))
            {
                var next = path[0] == node ? path[1] : path[0];
                var total = length + Vector2.Distance(Nodes[node].Pos, Nodes[next].Pos);
                if (total >= lengths[next])
                    continue;

                (lengths[next], prev[next]) = (total, (short)node);
                waiting.Enqueue(next, total);
            }
        }

        return prev;
    }
}

public enum PedestrianNodeType
{
    /// <summary>A door or a way out: whoever comes here goes inside.</summary>
    END,
    MIDDLE,
    TURN_BACK,
}

public sealed record PedestrianNode(float X, float Y)
{
    public PedestrianNodeType Type { get; init; } = PedestrianNodeType.MIDDLE;

    /// <summary>It is there once this area is open.</summary>
    public int Area { get; init; }

    /// <summary>A place where one turns back only until this area is open.</summary>
    public int ChangeTypeToMiddleArea { get; init; } = int.MaxValue;

    /// <summary>The place of the building whose door it is; 0 for none.</summary>
    public uint BindBuildingPos { get; init; }

    public Vector2 Pos => new(X, Y);
}

/// <summary>A part of the map, which opens as a whole.</summary>
public sealed record AreaNode(int AreaIndex, List<MapPlace> PositionList);

/// <summary>Where the foot of a building is.</summary>
public sealed record MapPlace(uint Pos, float X, float Y);
