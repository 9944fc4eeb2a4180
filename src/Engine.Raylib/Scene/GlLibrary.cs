/*
 * Finds four OpenGL functions by name and calls them through raw pointers kept in static fields.
 * If one is missing, the type initializer fails and the class stays unusable. Calls act on the
 * OpenGL context current on the calling thread, so one must exist first.
 */
using System.Runtime.InteropServices;

namespace Varrowmede.Engine.Raylib.Scene;

/// <summary>The few functions of the graphics library that the window library doesn't pass on.</summary>
internal static unsafe class GlLibrary
{
    private static readonly string[] Names =
        ["libGL.so.1", "opengl32.dll", "/System/Library/Frameworks/OpenGL.framework/OpenGL"];

    private static readonly delegate* unmanaged<int, void> ClearFunction = (delegate* unmanaged<int, void>)Find("glClear");
    private static readonly delegate* unmanaged<int, void> DepthFunction = (delegate* unmanaged<int, void>)Find("glDepthFunc");
    private static readonly delegate* unmanaged<int, int*, void> NumberFunction =
        (delegate* unmanaged<int, int*, void>)Find("glGetIntegerv");
    private static readonly delegate* unmanaged<int, nint> TextFunction = (delegate* unmanaged<int, nint>)Find("glGetString");

    public static void Clear(int buffers) => ClearFunction(buffers);

    public static void CompareDepth(int comparison) => DepthFunction(comparison);

    public static int GetNumber(int name)
    {
        // Stays 0 if OpenGL rejects the name. There is room for one number only, so the name must
        // stand for a single value.
        var number = 0;
        NumberFunction(name, &number);
        return number;
    }

    public static string GetText(int name) => Marshal.PtrToStringAnsi(TextFunction(name)) ?? "";

    /// <summary>
    /// A library that won't load or lacks the function is passed over for the next name.
    /// </summary>
    private static nint Find(string function)
    {
        foreach (var name in Names)
        {
            if (NativeLibrary.TryLoad(name, out var library) && NativeLibrary.TryGetExport(library, function, out var address))
                return address;
        }

        throw new EntryPointNotFoundException(function);
    }
}
