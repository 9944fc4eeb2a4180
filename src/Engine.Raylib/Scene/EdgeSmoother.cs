using System.Numerics;
using Raylib_cs;

namespace Varrowmede.Engine.Raylib.Scene;

/// <summary>Smooths the edges of figures in a window that has a single sample a pixel.</summary>
internal sealed class EdgeSmoother : IDisposable
{
    private const int Greater = 0x0204;
    private const int LessOrEqual = 0x0203;

    private readonly ShaderProgram shader = new("smooth.vs", "smooth.fs");
    private readonly BareTriangles window = new(1);
    private Target? jagged;

    public void Draw(in View view, Vector2 size)
    {
        jagged = Target.Fit(jagged, (int)size.X, (int)size.Y);
        jagged.TakeWindow();

        Rlgl.EnableDepthTest();
        Rlgl.DisableDepthMask();
        Rlgl.DisableColorBlend();
        // only where something stands nearer than the ground: that leaves little to do
        GlLibrary.CompareDepth(Greater);
        shader.Use();
        shader.Set("view", view.ForShader);
        shader.SetTexture("picture", jagged.Colour, 0);
        window.Draw();
        GlLibrary.CompareDepth(LessOrEqual);
        Rlgl.EnableDepthMask();
    }

    public void Dispose()
    {
        jagged?.Dispose();
        shader.Dispose();
        window.Dispose();
    }
}
