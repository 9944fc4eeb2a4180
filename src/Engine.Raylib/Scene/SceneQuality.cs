using System.Runtime.InteropServices;

namespace Varrowmede.Engine.Raylib.Scene;

/// <summary>How dear drawing may be on the open window's renderer.</summary>
internal static class SceneQuality
{
    private static readonly string[] SoftwareRenderers =
        ["llvmpipe", "softpipe", "SwiftShader", "GDI Generic", "Basic Render"];

    /// <summary>Factor of all segments of a model. Without a graphics card its corners cost most.</summary>
    public static float FindDetail()
    {
        var renderer = RendererName();
        var isSoftware = SoftwareRenderers.Any(name => renderer.Contains(name, StringComparison.OrdinalIgnoreCase));
        return isSoftware ? 0.6f : 1;
    }

    private static unsafe string RendererName()
    {
        const int Renderer = 0x1F01;
        const string MacLibrary = "/System/Library/Frameworks/OpenGL.framework/OpenGL";
        foreach (var library in new[] { "libGL.so.1", "opengl32.dll", MacLibrary })
        {
            if (NativeLibrary.TryLoad(library, out var handle)
                && NativeLibrary.TryGetExport(handle, "glGetString", out var address))
                return Marshal.PtrToStringAnsi(((delegate* unmanaged<int, nint>)address)(Renderer)) ?? "";
        }

        return "";
    }
}
