using Raylib_cs;

namespace Varrowmede.Engine.Raylib.Scene;

/// <summary>Where and how the graphics card draws. The window's own drawing sets much of it otherwise.</summary>
internal static class GlState
{
    private const int One = 1;
    private const int OneMinusSourceAlpha = 0x0303;
    private const int Add = 0x8006;
    private const int Front = 0;
    private const int Back = 1;
    private const int Shrunk = 0x2801;
    private const int Enlarged = 0x2800;
    private const int Nearest = 0x2600;
    private const int Linear = 0x2601;

    /// <summary>Ends the window's own batch and prepares for solid models.</summary>
    public static void BeginScene()
    {
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableDepthMask();
        Rlgl.EnableDepthTest();
    }

    /// <summary>Leaves everything as flat drawing expects it.</summary>
    public static void EndScene()
    {
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.EnableColorBlend();
        Rlgl.EnableBackfaceCulling();
        Rlgl.EnableDepthMask();
        Rlgl.DisableDepthTest();
    }

    public static void BlendPremultiplied()
    {
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendFactors(One, OneMinusSourceAlpha, Add);
        Rlgl.SetBlendMode(BlendMode.Custom);
    }

    public static void Cull(bool mirrored)
    {
        Rlgl.EnableBackfaceCulling();
        Rlgl.SetCullFace(mirrored ? Front : Back);
    }

    /// <summary>Blends neighbouring pixels of a texture where it is seen in another size.</summary>
    public static void Smooth(uint texture) => Sample(texture, Linear);

    /// <summary>Takes the pixels of a texture as they are: far faster where the processor draws.</summary>
    public static void Sharpen(uint texture) => Sample(texture, Nearest);

    /// <summary>Lets everything that follows draw into the whole window.</summary>
    public static void DrawIntoWindow() => Rlgl.Viewport(0, 0, GetRenderWidth(), GetRenderHeight());

    /// <summary>
    /// Empties the window. The stencil, which nobody uses, is emptied along with the depth: a processor that draws would have to
    /// spare it bit by bit.
    /// </summary>
    public static void Clear(Colour colour)
    {
        const int Colours = 0x4000, Depth = 0x0100, Stencil = 0x0400;
        Rlgl.EnableDepthMask();
        Rlgl.ClearColor(colour.R, colour.G, colour.B, byte.MaxValue);
        GlLibrary.Clear(Colours | Depth | Stencil);
    }

    private static void Sample(uint texture, int way)
    {
        Rlgl.TextureParameters(texture, Shrunk, way);
        Rlgl.TextureParameters(texture, Enlarged, way);
    }
}
