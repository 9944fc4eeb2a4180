using Raylib_cs;
using Varrowmede.Engine.Raylib.Scene;
using Varrowmede.Engine.Scene;
using Varrowmede.Engine.Sprites;

namespace Varrowmede.Engine.Raylib.Ui;

/// <summary>Textures for the pictures of the interface. Each lives as long as its picture does.</summary>
internal sealed unsafe class TextureStore(Atlas atlas, Func<Stage, uint> textureOfStage) : IDisposable
{
    private const PixelFormat Format = PixelFormat.UncompressedR8G8B8A8;
    private const int WrapAcross = 0x2802;
    private const int WrapDown = 0x2803;
    private const int Repeat = 0x2901;
    private const int Clamp = 0x812F;

    private readonly List<(WeakReference<IPicture> Picture, uint Texture, byte[]? Pixels)> textures = [];

    /// <summary>The texture with the picture's present pixels; 0 when there are none.</summary>
    public uint Find(IPicture picture) => picture switch
    {
        Stage stage => textureOfStage(stage),
        AtlasPage page => Update(page),
        PixelPicture { Pixels.Length: > 0 } pixels => Find(pixels, pixels.Pixels),
        _ => 0,
    };

    /// <summary>
    /// Takes over all that is new in the atlas. Call it before any of the interface is drawn: a texture that changes later waits
    /// until all that was drawn with it is finished.
    /// </summary>
    public void TakeNews() => atlas.Pages.ForEach(page => Update(page));

    /// <summary>Frees what nobody can show any more.</summary>
    public void Sweep() => Remove(picture => picture is AtlasPage page ? !atlas.Pages.Contains(page) : picture == null);

    public void Dispose() => Remove(_ => true);

    private uint Update(AtlasPage page)
    {
        var texture = Find(page, null);
        foreach (var block in page.News)
        {
            fixed (byte* pixels = block.Pixels.Result)
                Rlgl.UpdateTexture(texture, block.X, block.Y, block.Width, block.Height, Format, pixels);
        }

        page.News.Clear();
        return texture;
    }

    private uint Find(IPicture picture, byte[]? pixels)
    {
        foreach (var entry in textures)
        {
            if (entry.Pixels == pixels && entry.Picture.TryGetTarget(out var known) && known == picture)
                return entry.Texture;
        }

        var texture = Load((int)picture.Size.X, (int)picture.Size.Y, pixels);
        if (picture is AtlasPage { HasNoGaps: false })
            Clear(texture);
        textures.Add((new WeakReference<IPicture>(picture), texture, pixels));
        return texture;
    }

    private static uint Load(int width, int height, byte[]? pixels)
    {
        uint texture;
        fixed (byte* first = pixels)
            texture = Rlgl.LoadTexture(first, width, height, Format, 1);
        GlState.Smooth(texture);
        // a large sprite fills its page: repeated, each edge would show a little of the opposite one
        var wrap = pixels == null ? Clamp : Repeat;
        Rlgl.TextureParameters(texture, WrapAcross, wrap);
        Rlgl.TextureParameters(texture, WrapDown, wrap);
        return texture;
    }

    /// <summary>What lies between the blocks of a page must be clear. Far faster than sending it so many zeros.</summary>
    private static void Clear(uint texture)
    {
        var before = Rlgl.GetActiveFramebuffer();
        var buffer = Rlgl.LoadFramebuffer();
        Rlgl.FramebufferAttach(buffer, texture, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        Rlgl.EnableFramebuffer(buffer);
        Rlgl.ClearColor(0, 0, 0, 0);
        Rlgl.ClearScreenBuffers();
        Rlgl.EnableFramebuffer(before);
        Rlgl.UnloadFramebuffer(buffer);
    }

    private void Remove(Predicate<IPicture?> isGone)
    {
        for (var i = textures.Count - 1; i >= 0; i--)
        {
            textures[i].Picture.TryGetTarget(out var picture);
            if (!isGone(picture))
                continue;

            Rlgl.UnloadTexture(textures[i].Texture);
            textures.RemoveAt(i);
        }
    }
}
