using System.Runtime.InteropServices;

namespace Varrowmede.Engine.Raylib;

/// <summary>
/// Memory that is taken ahead and never given back. Where the processor draws, textures lie in it: fresh from the system, a
/// large one would hold up its picture by some milliseconds.
/// </summary>
internal static unsafe partial class MemoryReserve
{
    private const int Size = 96 * 1024 * 1024;

    /// <summary>From which size on free memory goes back to the system.</summary>
    private const int TrimThreshold = -1;

    /// <summary>From which size on a block is taken from the system alone, and goes back to it.</summary>
    private const int MapThreshold = -3;

    public static void Take()
    {
        try
        {
            // an older library refuses this, and would then take each large block from the system anew
            if (Set(MapThreshold, int.MaxValue) != 1)
                return;

            Set(TrimThreshold, int.MaxValue);
        }
        catch (TypeLoadException)
        {
            // another C library, which keeps no reserve
            return;
        }

        var block = NativeMemory.Alloc(Size);
        Task.Run(() =>
        {
            // the system hands it over only when something is written
            NativeMemory.Fill(block, Size, 1);
            NativeMemory.Free(block);
        });
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int Set(int option, int value);
}
