using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town;

/// <summary>Somebody who strolls through the town, from door to door.</summary>
public sealed class Pedestrian(PedestrianGraph graph) : KComponentBase
{
    private const float StepsPerSecond = 2.6f;
    private const float Hop = 5;
    private const float Waddle = 0.06f;

    private readonly List<int> currentPath = [];
    private readonly float speed = GameUtils.Rng.Next(20, 30);
    private Vector2 place;
    private int pathIndex;

    /// <summary>When he comes out of the house that he is in.</summary>
    private double comesOut;
    private bool active = true;

    /// <summary>Whether there is enough open for a walk.</summary>
    public static bool CanWalk(PedestrianGraph graph) => graph.EndPoints.Count > 1;

    protected override void OnCreate()
    {
        GetEventComp().Listen<GameEvents.PedestrianActive>(sent => active = !sent.IsStop);

        // in the middle of a way, so that not everybody comes out of a door when the player arrives
        var start = GameUtils.RandomElement(graph.EndPoints);
        StartNewPath(start);
        pathIndex = GameUtils.Rng.Next(currentPath.Count);
        var from = pathIndex + 1 < currentPath.Count ? currentPath[pathIndex + 1] : start;
        var way = graph.Nodes[currentPath[pathIndex]].Pos - graph.Nodes[from].Pos;
        Put(graph.Nodes[from].Pos + (way * GameUtils.RangeE0I1()));
    }

    protected override void OnUpdate()
    {
        if (pathIndex < 0 && Host.Time.Now >= comesOut)
            LeaveHouse();
        if (!active || pathIndex < 0)
            return;

        var step = speed * Clock.Step;
        while (pathIndex >= 0)
        {
            var way = graph.Nodes[currentPath[pathIndex]].Pos - place;
            var length = way.Length();
            if (step < length)
            {
                Face(way.X);
                Put(place + (way / length * step));
                break;
            }

            step -= length;
            place += way;
            pathIndex--;
        }

        Stride();
        if (pathIndex < 0)
            OnArrive();
    }

    private void OnArrive()
    {
        var here = currentPath[0];
        if (graph.Nodes[here].Type == PedestrianNodeType.END)
            EnterHouse();
        else
            StartNewPath(here);
    }

    /// <summary>A time and no routine, which would end with the page: he comes out whether the player looks or not.</summary>
    private void EnterHouse()
    {
        Node.GetOrAdd<Group>().Alpha = 0;
        comesOut = Host.Time.Now + GameUtils.Rng.Next(5, 10);
    }

    private void LeaveHouse()
    {
        Node.Get<Group>()!.Alpha = 1;
        StartNewPath(currentPath[0]);
    }

    private void StartNewPath(int from)
    {
        graph.Traverse(from, FindTargetPoint(from), currentPath);
        pathIndex = currentPath.Count - 1;
    }

    /// <summary>Another place than this one. There are always two ends, for houses don't go away.</summary>
    private int FindTargetPoint(int from)
    {
        var turnsBack = graph.TurnBackPoints.Any(point => point != from)
            && GameUtils.RangeE0I1() >= KTableUtil.GameConfig.PedestrainProbability;
        return GameUtils.RandomElement(
            (turnsBack ? graph.TurnBackPoints : graph.EndPoints).Where(point => point != from).ToList());
    }

    private void Put(Vector2 at)
    {
        place = at;
        Node.Rect!.AnchoredPosition = new Vector2(at.X, -at.Y);
        KeepOrder();
    }

    /// <summary>Whoever stands further down the picture stands in front.</summary>
    private void KeepOrder()
    {
        var (things, height) = (Node.Parent!.Children, Node.Rect!.LocalPosition.Y);
        var index = Node.SiblingIndex;
        while (index > 0 && things[index - 1].Rect!.LocalPosition.Y < height)
            Node.SiblingIndex = --index;
        while (index + 1 < things.Count && things[index + 1].Rect!.LocalPosition.Y > height)
            Node.SiblingIndex = ++index;
    }

    private void Face(float toRight)
    {
        if (MathF.Abs(toRight) > 1)
            Node.Children[0].Scale = new Vector3(MathF.Sign(toRight), 1, 1);
    }

    /// <summary>A hop and a lean for each step.</summary>
    private void Stride()
    {
        var (sin, _) = MathF.SinCos((float)Host.Time.Now * StepsPerSecond * MathF.PI);
        var figure = Node.Children[0];
        figure.Rect!.AnchoredPosition = new Vector2(0, MathF.Abs(sin) * Hop);
        figure.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, sin * Waddle);
    }
}
