using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Player;

namespace Varrowmede.Ui.Counters;

/// <summary>Things that fly, one behind the other, from one place on the screen to another.</summary>
public sealed record SceneFlight
{
    /// <summary>Hands out one thing to fly; the recycler takes it back when it has arrived.</summary>
    public required Func<Node> fetcher { get; init; }

    public required Action<Node> recycler { get; init; }

    public required Vector2 beginPos { get; init; }

    public required Vector2 endPos { get; init; }

    public required int count { get; init; }

    /// <summary>Seconds that each of them flies. A <see cref="FlyCurveType.RandomCircle"/> has its own times.</summary>
    public float duration { get; init; }

    /// <summary>Seconds between the starts of two.</summary>
    public float interval { get; init; }

    public FlyCurveType curveType { get; init; }

    /// <summary>They shrink on their way.</summary>
    public bool isFadeAway { get; init; }

    public Action? onFirstArrive { get; init; }

    public Action? onAllFinish { get; init; }

    /// <summary>The place on the way after a part of it, from 0 to 1.</summary>
    public Vector3 At(float part)
    {
        var way = endPos - beginPos;
        var control = curveType switch
        {
            FlyCurveType.Bezier => new Vector2(endPos.X, beginPos.Y),
            FlyCurveType.BezierUp => beginPos + (way + new Vector2(way.Y, way.X)) / 2,
            _ => beginPos + way / 2,
        };
        return BezierTool.CalculateCubicBezierPoint(
            part, new Vector3(beginPos, 0), new Vector3(control, 0), new Vector3(endPos, 0));
    }
}
