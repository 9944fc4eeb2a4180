/*
 * Copies flat shapes into one reused vertex buffer and draws them, in pieces when they don't fit.
 * The culling, depth and blend state set here stays behind until GlState.EndScene resets it.
 */
using Raylib_cs;
using Varrowmede.Engine.Scene;

namespace Varrowmede.Engine.Raylib.Scene;

/// <summary>Draws a layer of flat shapes, as a rule in one call.</summary>
internal sealed class FlatRenderer : IDisposable
{
    private const int MaxShapes = 8000;

    private readonly ShaderProgram shader = new("flat.vs", "flat.fs");
    private readonly QuadBuffer<FlatVertex> buffer = new(MaxShapes, static corner =>
        corner.Floats(3).Floats(4).Floats(4).Bytes(asShares: true).Bytes(asShares: true));

    /// <param name="onGround">Hidden by what stands before it.</param>
    public int Draw(FlatBuffer shapes, in View view, bool onGround)
    {
        if (shapes.Count == 0)
            return 0;

        Rlgl.DisableBackfaceCulling();
        // Depth is at most tested, not written, so overlapping shapes cover each other in buffer
        // order.
        Rlgl.DisableDepthMask();
        if (onGround)
            Rlgl.EnableDepthTest();
        else
            Rlgl.DisableDepthTest();
        GlState.BlendPremultiplied();
        shader.Use();
        shader.Set("view", view.ForShader);

        var calls = 0;
        for (var left = shapes.Vertices; left.Length > 0; calls++)
        {
            // Four corners a shape: 20,000 shapes are 80,000 corners, drawn as 32,000, 32,000 and
            // 16,000 in three calls.
            var part = left[..Math.Min(left.Length, MaxShapes * 4)];
            buffer.Fill(part);
            buffer.Draw(0, part.Length / 4);
            left = left[part.Length..];
        }

        Rlgl.DisableVertexArray();
        return calls;
    }

    public void Dispose()
    {
        shader.Dispose();
        buffer.Dispose();
    }
}
