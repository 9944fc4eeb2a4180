namespace Varrowmede.Engine.Models;

/// <summary>
/// Gathers triangles and keeps each corner once: seams and poles of round shapes hold the same one many times, and the
/// corners are what drawing costs.
/// </summary>
internal sealed class TriangleList
{
    private readonly List<ModelVertex> vertices = [];
    private readonly List<ushort> indices = [];
    private readonly Dictionary<ModelVertex, ushort> places = [];

    /// <param name="isTurned">Shows the other side of the triangles.</param>
    public void Add(List<ModelVertex> corners, List<int> triangles, bool isTurned)
    {
        for (var i = 0; i < triangles.Count; i += 3)
        {
            var a = Place(corners[triangles[i]]);
            var b = Place(corners[triangles[i + 1]]);
            var c = Place(corners[triangles[i + 2]]);
            if (a != b && b != c && a != c)
                indices.AddRange([a, isTurned ? c : b, isTurned ? b : c]);
        }
    }

    public ModelMesh ToMesh() => new([.. vertices], [.. indices]);

    private ushort Place(ModelVertex corner)
    {
        if (places.TryGetValue(corner, out var place))
            return place;

        places[corner] = place = checked((ushort)vertices.Count);
        vertices.Add(corner);
        return place;
    }
}
