using Raylib_cs;

namespace Varrowmede.Engine.Raylib.Scene;

/// <summary>Triangles whose corners the shader itself knows by their number.</summary>
internal sealed class BareTriangles(int count) : IDisposable
{
    private readonly uint array = Rlgl.LoadVertexArray();

    public void Draw()
    {
        // the model that was drawn last says which side is left out, and a mirrored one would leave out these
        Rlgl.DisableBackfaceCulling();
        Rlgl.EnableVertexArray(array);
        Rlgl.DrawVertexArray(0, count * 3);
        Rlgl.DisableVertexArray();
    }

    public void Dispose() => Rlgl.UnloadVertexArray(array);
}
