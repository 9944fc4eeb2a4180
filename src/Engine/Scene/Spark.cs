using System.Numerics;

namespace Varrowmede.Engine.Scene;

/// <summary>One flying shape of an effect. Its way is a formula of its age, so nothing has to be moved.</summary>
internal readonly record struct Spark(
    double Born, Vector3 From, Vector3 Offset, Vector3 Speed, float Life, float Size, float Turn, float Spin)
{
    public Vector3 WayAt(EffectLayer layer, float age)
    {
        var way = layer.Drag > 0 ? (1 - MathF.Exp(-layer.Drag * age)) / layer.Drag : age;
        return Offset + Speed * way - new Vector3(0, layer.Gravity * age * age / 2, 0);
    }

    public Vector3 SpeedAt(EffectLayer layer, float age) =>
        Speed * MathF.Exp(-layer.Drag * age) - new Vector3(0, layer.Gravity * age, 0);

    /// <param name="share">Share of the life that is over.</param>
    public void Draw(
        DrawList list, EffectLayer layer, Vector3 at, Vector3 forward, float share, double time, float scale)
    {
        var width = Size / 2 * scale * list.Enlarge * Between(layer.Grow, share);
        var edge = Between(layer.Colours, share);
        if (width <= 0 || edge.A == 0 && layer.Hearts == null)
            return;

        var degrees = Turn + Spin * (float)(time - Born);
        var look = new FlatLook(
            edge,
            layer.Hearts == null ? edge : Between(layer.Hearts, share),
            width * layer.Blend,
            width * layer.Soft,
            width * layer.Ring,
            width * layer.Corner);
        var half = new Vector2(width * layer.Stretch, width);
        if (layer.Ground)
            list.Lie(at, half, look, (layer.Along ? MathF.Atan2(-forward.Z, forward.X) : 0) + degrees * MathF.PI / 180);
        else
            list.Face(at, half, look, (layer.Along ? list.AngleOf(forward) : 0) + degrees * MathF.PI / 180);
    }

    public static float Between(IReadOnlyList<float> keys, float share)
    {
        var (index, left) = Find(keys.Count, share);
        return left == 0 ? keys[index] : float.Lerp(keys[index], keys[index + 1], left);
    }

    public static Colour Between(IReadOnlyList<Colour> keys, float share)
    {
        var (index, left) = Find(keys.Count, share);
        return left == 0 ? keys[index] : Colour.Lerp(keys[index], keys[index + 1], left);
    }

    private static (int Index, float Left) Find(int count, float share)
    {
        var place = Math.Clamp(share, 0, 1) * (count - 1);
        var index = (int)place;
        return (index, place - index);
    }
}
