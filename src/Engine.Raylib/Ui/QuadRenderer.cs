using System.Numerics;
using Raylib_cs;
using Varrowmede.Engine.Raylib.Scene;
using Varrowmede.Engine.Ui.Drawing;

namespace Varrowmede.Engine.Raylib.Ui;

/// <summary>Draws lists of quads, one call for each stretch of quads with the same texture.</summary>
internal sealed class QuadRenderer(TextureStore textures) : IDisposable
{
    private const int MaxQuads = 16000;

    private readonly ShaderProgram shader = new("quad2d.vs", "quad2d.fs");
    private readonly QuadBuffer<Corner> buffer = new(MaxQuads, static corner =>
        corner.Floats(2).Floats(2).Bytes(asShares: true).Bytes(asShares: true));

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
        buffer.Dispose();
    }

    private int Draw(QuadList quads, int first, int count, Vector2 area)
    {
        buffer.Fill(quads.Corners.Slice(first * 4, count * 4));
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
            buffer.Draw(from - first, to - from);
            calls++;
        }

        return calls;
    }
}
