/*
 * Keeps the birth values of one shape and works out everything else from its age and its
 * EffectLayer. No call changes it, so ages can be asked for in any order. Draw gets place and
 * direction from its caller and turns size, colours and rotation into calls on the draw list.
 */
using System.Numerics;

namespace Varrowmede.Engine.Scene;

/// <summary>One flying shape of an effect. Its way is a formula of its age, so nothing has to be moved.</summary>
internal readonly record struct Spark(
    double Born, Vector3 From, Vector3 Offset, Vector3 Speed, float Life, float Size, float Turn, float Spin)
{
    public Vector3 WayAt(EffectLayer layer, float age)
    {
        // Sums up a speed that drag wears down exponentially: with Drag 2, an age of 0.5 counts as
        // about 0.32. Without drag the formula would divide by zero, so the age itself is used.
        var way = layer.Drag > 0 ? (1 - MathF.Exp(-layer.Drag * age)) / layer.Drag : age;
        return Offset + Speed * way - new Vector3(0, layer.Gravity * age * age / 2, 0);
    }

    /// <summary>
    /// The derivative of WayAt for a drag of 0 or more, so the two must change together.
    /// </summary>
    public Vector3 SpeedAt(EffectLayer layer, float age) =>
        Speed * MathF.Exp(-layer.Drag * age) - new Vector3(0, layer.Gravity * age, 0);

    /// <param name="share">Share of the life that is over.</param>
    public void Draw(
        DrawList list, EffectLayer layer, Vector3 at, Vector3 forward, float share, double time, float scale, float opacity = 1)
    {
        var width = Size / 2 * scale * list.Enlarge * layer.GrowthAt(share);
        var (edge, heart) = layer.ColoursAt(share);
        // A clear edge is skipped only without Hearts, as the heart may still show.
        if (width <= 0 || edge.A == 0 && layer.Hearts == null)
            return;

        (edge, heart) = (edge.Fade(opacity), heart.Fade(opacity));
        var turn = float.DegreesToRadians(Turn + Spin * (float)(time - Born));
        var look = new FlatLook(
            edge, heart, width * layer.Blend, width * layer.Soft, width * layer.Ring, width * layer.Corner);
        var half = new Vector2(width * layer.Stretch, width);
        for (var piece = 0; piece < layer.Pieces; piece++)
            list.Slice(at, width, turn + (piece * MathF.Tau / layer.Pieces), MathF.PI / 2 / layer.Pieces, look);
        if (layer.Pieces == 0 && layer.Ground)
            list.Lie(at, half, look, (layer.Along ? MathF.Atan2(-forward.Z, forward.X) : 0) + turn);
        else if (layer.Pieces == 0)
            list.Face(at, half, look, (layer.Along ? list.AngleOf(forward) : 0) + turn);
    }
}
