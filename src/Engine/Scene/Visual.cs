using System.Numerics;

namespace Varrowmede.Engine.Scene;

/// <summary>
/// The time of a picture: seconds of the stage, and the way from the last tick but one (0) to the last (1).
/// </summary>
public readonly record struct Moment(double Time, float Between);

/// <summary>Where a node stands on its stage.</summary>
public readonly record struct Place(Vector3 At, Quaternion Turn, Vector3 Scale)
{
    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Turn);

    /// <summary>A local point on the stage.</summary>
    public Vector3 Point(Vector3 local) => At + Vector3.Transform(local * Scale, Turn);

    /// <summary>The same place as seen from outside the node that it lies in.</summary>
    internal Place Below(Node parent) => new(
        parent.Position + Vector3.Transform(At * parent.Scale, parent.Rotation),
        parent.Rotation * Turn,
        parent.Scale * Scale);
}

/// <summary>Something that is seen on the nearest <see cref="Stage"/> above it and moves with its node.</summary>
public abstract class Visual : Component
{
    /// <summary>A node that moves faster than this in one tick has jumped and is not seen on the way.</summary>
    private const float LongestStep = 1.2f;

    private Place before;
    private bool isPlaced;

    public Stage? Stage { get; private set; }

    /// <summary>Drawn once with the room instead of in every picture. For what never moves.</summary>
    public bool IsStill
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            if (Stage != null)
                Stage.StillVersion++;
        }
    }

    /// <summary>Seconds of the stage, also while this is switched off; without a stage, of the game.</summary>
    protected double Now => (Stage ?? Node.FindUp<Stage>())?.Time ?? Host.Time.Now;

    internal void KeepPlace() => (before, isPlaced) = (CurrentPlace(), true);

    protected internal abstract void Draw(DrawList list, in Moment moment);

    protected Place PlaceAt(in Moment moment)
    {
        var now = CurrentPlace();
        if (!isPlaced || moment.Between >= 1 || Vector3.DistanceSquared(before.At, now.At) > LongestStep * LongestStep)
            return now;

        return new Place(
            Vector3.Lerp(before.At, now.At, moment.Between),
            Quaternion.Slerp(before.Turn, now.Turn, moment.Between),
            Vector3.Lerp(before.Scale, now.Scale, moment.Between));
    }

    protected override void OnEnable()
    {
        isPlaced = false;
        Stage = Node.FindUp<Stage>();
        Stage?.Add(this);
    }

    protected override void OnDisable()
    {
        Stage?.Remove(this);
        Stage = null;
    }

    /// <summary>Where the node stands in its stage, wherever the stage itself is.</summary>
    protected Place CurrentPlace()
    {
        var place = new Place(Node.Position, Node.Rotation, Node.Scale);
        for (var parent = Node.Parent; parent != null && parent != Stage?.Node; parent = parent.Parent)
            place = place.Below(parent);
        return place;
    }
}
