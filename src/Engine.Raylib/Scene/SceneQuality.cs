namespace Varrowmede.Engine.Raylib.Scene;

/// <summary>How dear drawing may be on the open window's renderer.</summary>
internal static class SceneQuality
{
    private static readonly string[] SoftwareRenderers =
        ["llvmpipe", "softpipe", "SwiftShader", "GDI Generic", "Basic Render"];

    /// <summary>Factor of all segments of a model. Without a graphics card its corners cost most.</summary>
    public static float FindDetail() => IsDrawnByProcessor() ? 0.6f : 1;

    public static bool IsDrawnByProcessor()
    {
        const int Renderer = 0x1F01;
        var renderer = GlLibrary.GetText(Renderer);
        return SoftwareRenderers.Any(name => renderer.Contains(name, StringComparison.OrdinalIgnoreCase));
    }

    /// <summary>Whether each pixel of the window has several samples, which smooth all edges.</summary>
    public static bool HasSamples()
    {
        const int Samples = 0x80A9;
        return GlLibrary.GetNumber(Samples) > 1;
    }
}
