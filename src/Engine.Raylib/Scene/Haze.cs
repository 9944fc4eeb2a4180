using System.Numerics;
using Raylib_cs;

namespace Varrowmede.Engine.Raylib.Scene;

/// <summary>Darkens the edges of a room's picture, so that the eye stays in its middle.</summary>
internal sealed class Haze : IDisposable
{
    private static readonly Vector3 Dusk = new Colour(0x22, 0x1C, 0x4A).Rgb;

    private readonly ShaderProgram shader = new("haze.vs", "haze.fs");
    private readonly BareTriangles edges = new(8);

    public void Draw()
    {
        Rlgl.DisableDepthTest();
        GlState.BlendPremultiplied();
        shader.Use();
        shader.Set("strength", new Vector2(0.59f, 0.31f));
        shader.Set("colour", Dusk);
        edges.Draw();
    }

    public void Dispose()
    {
        shader.Dispose();
        edges.Dispose();
    }
}
