using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Timing;

namespace Varrowmede.Battle.Drops;

/// <summary>Curves of things that are thrown, and flights that follow them.</summary>
public static class CurveUtils
{
    private const float RisingShare = 0.27f;

    /// <summary>Height of something thrown up from the floor, which then bounces three times.</summary>
    public static float BounceDrop(float t)
    {
        if (t >= RisingShare)
            return 1 - EaseUtils.BounceOut(0, 1, (t - RisingShare) / (1 - RisingShare));

        var left = 1 - (t / RisingShare);
        return 1 - (left * left);
    }

    public static float Parabola(float t) => 4 * t * (1 - t);

    /// <summary>The part of a parabola from one height on its rising side to another on its falling side.</summary>
    public static float Parabola(float t, float beginT, float endT)
    {
        var begin = (1 - MathF.Sqrt(1 - beginT)) / 2;
        var end = (1 + MathF.Sqrt(1 - endT)) / 2;
        return Parabola(begin + ((end - begin) * t));
    }

    public static float ParabolaSegment(float t) => Parabola(t, 0.25f, 0.5f);

    /// <summary>Flies to something that may move, and to where it was last aimed at once that is gone.</summary>
    public static Tween FlyToTarget(Component owner, Node target, float duration, Vector3 offset, Curve? curve = null)
    {
        var (origin, aim) = (owner.Node.WorldPosition, target.WorldPosition + offset);
        return Tween.Of(0f, 1f, duration, Fly, curve: curve).Run(owner);

        void Fly(float part) =>
            owner.Node.WorldPosition = target.IsAlive ? Vector3.Lerp(origin, target.WorldPosition + offset, part) : aim;
    }

    public static Tween FlyToTarget(Component owner, Vector3 target, float duration) =>
        Tween.Of(owner.Node.WorldPosition, target, duration, place => owner.Node.WorldPosition = place).Run(owner);

    public static Tween RotateToTarget(Component owner, Node target, float duration)
    {
        var origin = owner.Node.WorldRotation;
        return Tween.Of(0f, 1f, duration, Turn).Run(owner);

        void Turn(float part) => owner.Node.WorldRotation = Quaternion.Slerp(origin, target.WorldRotation, part);
    }
}
