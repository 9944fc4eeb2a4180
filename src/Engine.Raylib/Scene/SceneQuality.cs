using System.Runtime.InteropServices;

namespace Varrowmede.Engine.Raylib.Scene;

/// <summary>How dear drawing may be.</summary>
/// <param name="Detail">Factor of all segments of a model.</param>
public sealed record SceneQuality(float Detail)
{
    public static readonly SceneQuality Full = new(1);

    /// <summary>For a machine without a graphics card: there the corners of models cost most.</summary>
    public static readonly SceneQuality Software = new(0.6f);

    /// <summary>What fits the open window's renderer.</summary>
    public static SceneQuality Detect() => IsSoftware() ? Software : Full;

    /// <summary>Whether the processor draws.</summary>
    private static bool IsSoftware()
    {
        var name = RendererName();
        return new[] { "llvmpipe", "softpipe", "SwiftShader", "GDI Generic", "Basic Render" }
            .Any(software => name.Contains(software, StringComparison.OrdinalIgnoreCase));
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
