using System.Numerics;
using Raylib_cs;

namespace Varrowmede.Engine.Raylib.Scene;

/// <summary>Smooths the edges of figures in a window that has a single sample a pixel.</summary>
internal sealed class EdgeSmoother : IDisposable
{
    private const int Greater = 0x0204;
    private const int LessOrEqual = 0x0203;

    private readonly ShaderProgram shader = new("smooth.vs", "smooth.fs");
    private readonly uint corners = Rlgl.LoadVertexArray();
    private Target? jagged;

    public void Draw(in View view, Vector2 window)
    {
        jagged = Target.Fit(jagged, (int)window.X, (int)window.Y);
        jagged.TakeWindow();

        Rlgl.EnableDepthTest();
        Rlgl.DisableDepthMask();
        Rlgl.DisableColorBlend();
        Rlgl.DisableBackfaceCulling();
        // only where something stands nearer than the ground: that leaves little to do
        GlLibrary.CompareDepth(Greater);
        shader.Use();
        shader.Set("view", view.ForShader);
        shader.SetTexture("picture", jagged.Colour, 0);
        Rlgl.EnableVertexArray(corners);
        Rlgl.DrawVertexArray(0, 3);
        Rlgl.DisableVertexArray();
        GlLibrary.CompareDepth(LessOrEqual);
        Rlgl.EnableDepthMask();
    }

    public void Dispose()
    {
        jagged?.Dispose();
        shader.Dispose();
        Rlgl.UnloadVertexArray(corners);
    }
}
