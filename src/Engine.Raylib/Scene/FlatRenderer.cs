using Raylib_cs;
using Varrowmede.Engine.Scene;

namespace Varrowmede.Engine.Raylib.Scene;

/// <summary>Draws a layer of flat shapes, as a rule in one call.</summary>
internal sealed unsafe class FlatRenderer : IDisposable
{
    private const int MaxShapes = 8000;

    private readonly ShaderProgram shader = new("flat.vs", "flat.fs");
    private readonly uint array = Rlgl.LoadVertexArray();
    private readonly uint vertices;
    private readonly uint indices;

    public FlatRenderer()
    {
        Rlgl.EnableVertexArray(array);
        vertices = Rlgl.LoadVertexBuffer(null, MaxShapes * 4 * sizeof(FlatVertex), true);
        new VertexLayout(sizeof(FlatVertex)).Floats(3).Floats(4).Floats(4).Bytes(asShares: true).Bytes(asShares: true);
        var corners = new ushort[MaxShapes * 6];
        for (var shape = 0; shape < MaxShapes; shape++)
        {
            ReadOnlySpan<int> order = [0, 1, 2, 0, 2, 3];
            for (var i = 0; i < 6; i++)
                corners[shape * 6 + i] = (ushort)(shape * 4 + order[i]);
        }

        fixed (ushort* first = corners)
            indices = Rlgl.LoadVertexBufferElement(first, corners.Length * sizeof(ushort), false);
        Rlgl.DisableVertexArray();
    }

    /// <param name="onGround">Hidden by what stands before it.</param>
    public int Draw(FlatBuffer shapes, in View view, bool onGround)
    {
        if (shapes.Count == 0)
            return 0;

        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthMask();
        if (onGround)
            Rlgl.EnableDepthTest();
        else
            Rlgl.DisableDepthTest();
        GlState.BlendPremultiplied();
        shader.Use();
        shader.Set("view", view.ForShader);
        Rlgl.EnableVertexArray(array);

        var calls = 0;
        for (var left = shapes.Vertices; left.Length > 0; calls++)
        {
            var part = left[..Math.Min(left.Length, MaxShapes * 4)];
            fixed (FlatVertex* first = part)
                Rlgl.UpdateVertexBuffer(vertices, first, part.Length * sizeof(FlatVertex), 0);
            Rlgl.DrawVertexArrayElements(0, part.Length / 4 * 6, null);
            left = left[part.Length..];
        }

        Rlgl.DisableVertexArray();
        return calls;
    }

    public void Dispose()
    {
        shader.Dispose();
        Rlgl.UnloadVertexArray(array);
        Rlgl.UnloadVertexBuffer(vertices);
        Rlgl.UnloadVertexBuffer(indices);
    }
}
