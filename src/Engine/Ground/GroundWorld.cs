using System.Numerics;

namespace Varrowmede.Engine.Ground;

/// <summary>
/// Everything that can be touched on the ground plane x, z. Queries fill the caller's list, nearest first, triggers
/// included, and take a mask of layers: <c>1 &lt;&lt; layer</c>.
/// </summary>
public sealed class GroundWorld
{
    public const int AllLayers = -1;

    internal GroundWorld(Host host) { }

    /// <summary>Says which layers meet, for contacts and for movers. Without this, all do.</summary>
    public void SetContacts(params ReadOnlySpan<(int Layer, int Other)> pairs) => throw new NotImplementedException();

    /// <summary>A ray, or with a radius the way of a circle.</summary>
    public void Cast(
        List<GroundHit> hits, Vector3 from, Vector3 direction, float length, int layers = AllLayers, float radius = 0) =>
        throw new NotImplementedException();

    /// <summary>The way of a box whose depth lies along the direction. With length 0: what the box touches.</summary>
    public void CastBox(
        List<GroundHit> hits, Vector3 from, Vector2 size, Vector3 direction, float length, int layers = AllLayers) =>
        throw new NotImplementedException();

    /// <summary>What a circle touches, nearest outline first.</summary>
    public void Overlap(List<Collider> found, Vector3 centre, float radius, int layers = AllLayers) =>
        throw new NotImplementedException();

    /// <summary>Takes over at once where the nodes stand now, as after building a room. Otherwise the next physics step does it.</summary>
    public void Refresh() { }

    internal void Step() { }
}
