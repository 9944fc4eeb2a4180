/*
 * Draws a list of quads in portions that fit one vertex buffer. Draw finds the first quad worth
 * drawing, then fills the buffer with each portion in turn and draws the parts of the batches that
 * fall into it. List order is kept, as later quads lie over earlier ones.
 */
using System.Numerics;
using Raylib_cs;
using Varrowmede.Engine.Raylib.Scene;
using Varrowmede.Engine.Ui;
using Varrowmede.Engine.Ui.Drawing;

namespace Varrowmede.Engine.Raylib.Ui;

/// <summary>Draws lists of quads, one call for each stretch of quads with the same texture.</summary>
internal sealed class QuadRenderer(TextureStore textures) : IDisposable
{
    /// <summary>
    /// Must stay within the 16384 quads that QuadBuffer can index with 16 bits.
    /// </summary>
    private const int MaxQuads = 16000;

    private readonly ShaderProgram shader = new("quad2d.vs", "quad2d.fs");
    private readonly QuadBuffer<Corner> buffer = new(MaxQuads, static corner =>
        corner.Floats(2).Floats(2).Bytes(asShares: true).Bytes(asShares: true));

    /// <summary>Draws into the present viewport, which is as large as the area that the quads were made for.</summary>
    public int Draw(QuadList quads, Vector2 area)
    {
        // Sends what raylib has gathered so far, before the state below changes under it.
        Rlgl.DrawRenderBatchActive();
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        GlState.BlendPremultiplied();
        var calls = 0;
        for (var first = FindFirstSeen(quads, area); first < quads.Count; first += MaxQuads)
            calls += Draw(quads, first, Math.Min(quads.Count - first, MaxQuads), area);
        GlState.EndScene();
        return calls;
    }

    public void Dispose()
    {
        shader.Dispose();
        buffer.Dispose();
    }

    /// <summary>A still picture of the whole window hides all that comes before it, such as the screen that it shows.</summary>
    private static int FindFirstSeen(QuadList quads, Vector2 area)
    {
        // Searched from the end, so that the last covering picture wins and as much as possible is
        // skipped.
        for (var i = quads.Batches.Count - 1; i >= 0; i--)
        {
            if (quads.Batches[i] is { Texture: Snapshot { HasScene: true, IsReady: true }, First: var first }
                && Covers(quads.Corners.Slice(first * 4, 4), area))
                return first;
        }

        return 0;
    }

    private static bool Covers(ReadOnlySpan<Corner> quad, Vector2 area)
    {
        foreach (var corner in quad)
        {
            if (corner.Colour.A < byte.MaxValue)
                return false;
        }

        // The corners must run (0, height), (0, 0), (width, 0), (width, height); reaching beyond
        // the area also counts.
        return quad[0].Position.X <= 0 && quad[0].Position.Y >= area.Y
            && quad[1].Position is { X: <= 0, Y: <= 0 }
            && quad[2].Position.X >= area.X && quad[2].Position.Y <= 0
            && quad[3].Position.X >= area.X && quad[3].Position.Y >= area.Y;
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
            // A batch may straddle two portions: one of quads 15990 to 16009 gives 15990 to 15999
            // here, and the rest in the next portion.
            var (from, to) = (Math.Max(batch.First, first), Math.Min(batch.First + batch.Count, first + count));
            // A batch whose texture is not found, or is 0, is left out and costs no call.
            if (from >= to || textures.Find(batch.Texture) is not (> 0 and var texture))
                continue;

            shader.SetTexture("picture", texture, 0);
            // The buffer holds only this portion, so quad 16000 of the list is its quad 0 in the
            // second one.
            buffer.Draw(from - first, to - from);
            calls++;
        }

        return calls;
    }
}
