using System.Numerics;
using Raylib_cs;
using Varrowmede.Engine.Raylib.Scene;
using Varrowmede.Engine.Ui.Drawing;

namespace Varrowmede.Engine.Raylib.Ui;

/// <summary>Draws lists of quads, one call for each stretch of quads with the same texture.</summary>
internal sealed unsafe class QuadRenderer : IDisposable
{
    private const int MaxQuads = 16000;

    private readonly ShaderProgram shader = new("quad2d.vs", "quad2d.fs");
    private readonly TextureStore textures;
    private readonly uint array = Rlgl.LoadVertexArray();
    private readonly uint corners;
    private readonly uint indices;

    public QuadRenderer(TextureStore textures)
    {
        this.textures = textures;
        Rlgl.EnableVertexArray(array);
        corners = Rlgl.LoadVertexBuffer(null, MaxQuads * 4 * sizeof(Corner), true);
        new VertexLayout(sizeof(Corner)).Floats(2).Floats(2).Bytes(asShares: true).Bytes(asShares: true);
        var order = new ushort[MaxQuads * 6];
        for (var i = 0; i < order.Length; i++)
            order[i] = (ushort)(i / 6 * 4 + (i % 6) switch { 0 or 3 => 0, 1 => 1, 2 or 4 => 2, _ => 3 });
        fixed (ushort* first = order)
            indices = Rlgl.LoadVertexBufferElement(first, order.Length * sizeof(ushort), false);
        Rlgl.DisableVertexArray();
    }

    /// <summary>Draws into the present viewport, which is as large as the area that the quads were made for.</summary>
    public int Draw(QuadList quads, Vector2 area)
    {
        Rlgl.DrawRenderBatchActive();
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        GlState.BlendPremultiplied();
        var calls = 0;
        for (var first = 0; first < quads.Count; first += MaxQuads)
            calls += Draw(quads, first, Math.Min(quads.Count - first, MaxQuads), area);
        GlState.EndScene();
        return calls;
    }

    public void Dispose()
    {
        shader.Dispose();
        Rlgl.UnloadVertexArray(array);
        Rlgl.UnloadVertexBuffer(corners);
        Rlgl.UnloadVertexBuffer(indices);
    }

    private int Draw(QuadList quads, int first, int count, Vector2 area)
    {
        Rlgl.EnableVertexArray(array);
        fixed (Corner* start = quads.Corners.Slice(first * 4, count * 4))
            Rlgl.UpdateVertexBuffer(corners, start, count * 4 * sizeof(Corner), 0);
        shader.Use();
        shader.Set("area", area);

        var calls = 0;
        for (var i = 0; i < quads.Batches.Count; i++)
        {
            var batch = quads.Batches[i];
            var (from, to) = (Math.Max(batch.First, first), Math.Min(batch.First + batch.Count, first + count));
            if (from >= to || textures.Find(batch.Texture) is not (> 0 and var texture))
                continue;

            shader.SetTexture("picture", texture, 0);
            Rlgl.DrawVertexArrayElements((from - first) * 6, (to - from) * 6, null);
            calls++;
        }

        return calls;
    }
}
