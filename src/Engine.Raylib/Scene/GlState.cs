using Raylib_cs;

namespace Varrowmede.Engine.Raylib.Scene;

/// <summary>Switches of the graphics card that the window's own drawing sets otherwise.</summary>
internal static class GlState
{
    private const int One = 1;
    private const int OneMinusSourceAlpha = 0x0303;
    private const int Add = 0x8006;
    private const int Front = 0;
    private const int Back = 1;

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
}
