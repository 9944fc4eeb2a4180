using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Varrowmede.Engine.Raylib.Scene;

/// <summary>A picture that is drawn into, with its depth.</summary>
internal sealed unsafe partial class Target : IDisposable
{
    private readonly uint buffer = Rlgl.LoadFramebuffer();
    private readonly (int Width, int Height) whole;

    public Target(int width, int height)
    {
        (Width, Height) = whole = (width, height);
        Colour = Rlgl.LoadTexture(null, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
        Depth = Rlgl.LoadTextureDepth(width, height, false);
        Attach(Colour, FramebufferAttachType.ColorChannel0);
        Attach(Depth, FramebufferAttachType.Depth);
        GlState.Smooth(Colour);
    }

    public int Width { get; private set; }

    public int Height { get; private set; }

    /// <summary>The share of its textures that is drawn into, from the lower left corner.</summary>
    public Vector2 Part => new Vector2(Width, Height) / new Vector2(whole.Width, whole.Height);

    public uint Colour { get; }

    public uint Depth { get; }

    /// <summary>The target itself if it has that size, else another in its place: fresh memory is dear.</summary>
    public static Target Fit(Target? target, int width, int height)
    {
        if (target != null && (target.Width, target.Height) == (width, height))
            return target;

        target?.Dispose();
        return new Target(width, height);
    }

    /// <summary>The same, but a larger target stays as well, and only a part of it is drawn into.</summary>
    public static Target FitOrShare(Target? target, int width, int height)
    {
        if (target == null || target.whole.Width < width || target.whole.Height < height)
            target = Fit(target, Math.Max(width, target?.whole.Width ?? 0), Math.Max(height, target?.whole.Height ?? 0));
        (target.Width, target.Height) = (width, height);
        return target;
    }

    /// <summary>Lets everything that follows draw into this picture, emptied first.</summary>
    public void Begin()
    {
        Continue(0, Height);
        Rlgl.EnableDepthMask();
        Rlgl.ClearColor(0, 0, 0, 0);
        Rlgl.ClearScreenBuffers();
    }

    /// <summary>Lets everything that follows draw into some rows of this picture, counted from below.</summary>
    public void Continue(int from, int rows)
    {
        Rlgl.EnableFramebuffer(buffer);
        Rlgl.Viewport(0, from, Width, rows);
    }

    /// <summary>Copies the window as it is seen: reading it directly would leave its edges jagged.</summary>
    public void TakeWindow()
    {
        const uint ReadFrom = 0x8CA8, DrawInto = 0x8CA9;
        const int Colours = 0x4000;
        Rlgl.DrawRenderBatchActive();
        Rlgl.BindFramebuffer(ReadFrom, 0);
        Rlgl.BindFramebuffer(DrawInto, buffer);
        Copy(0, 0, Width, Height, 0, 0, Width, Height, Colours);
        End();
    }

    /// <summary>Fills the gaps that a copied window may have.</summary>
    public void MakeSolid()
    {
        Rlgl.EnableFramebuffer(buffer);
        Rlgl.ColorMask(false, false, false, true);
        Rlgl.ClearColor(0, 0, 0, byte.MaxValue);
        Rlgl.ClearScreenBuffers();
        Rlgl.ColorMask(true, true, true, true);
        End();
    }

    /// <summary>Lets everything that follows draw into the window again.</summary>
    public static void End()
    {
        Rlgl.DisableFramebuffer();
        GlState.DrawIntoWindow();
    }

    public void Dispose()
    {
        // takes the depth texture along
        Rlgl.UnloadFramebuffer(buffer);
        Rlgl.UnloadTexture(Colour);
    }

    /// <summary>The binding of this function has lost its parameters.</summary>
    [LibraryImport("raylib", EntryPoint = "rlBlitFramebuffer")]
    private static partial void Copy(
        int fromLeft, int fromLow, int fromRight, int fromHigh, int left, int low, int right, int high, int what);

    private void Attach(uint texture, FramebufferAttachType place) =>
        Rlgl.FramebufferAttach(buffer, texture, place, FramebufferAttachTextureType.Texture2D, 0);
}
