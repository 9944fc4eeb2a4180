/*
 * Writes a sprite in several sizes into one ICO file: a header, an entry for each size, then the
 * pictures as PNG in the same order.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Sprites;

namespace Varrowmede.Gallery;

/// <summary>A sprite as the icon of a program for Windows: a list of PNG files of several sizes.</summary>
internal static class IconFile
{
    private const int HeaderLength = 6;
    private const int EntryLength = 16;

    private static readonly int[] Sides = [16, 32, 48, 128];

    public static void Save(Host host, string address, string file)
    {
        var pictures = Sides.Select(side =>
            new PixelPicture(side, side, host.Service<Atlas>().Paint(address, side)).Encode()).ToList();
        using var writer = new BinaryWriter(File.Create(file));
        writer.Write([0, 0, 1, 0, (byte)Sides.Length, 0]);
        // The place of the first picture, right behind header and entries: 6 + 16 * 4 = 70. Each
        // further one begins where the one before it ends.
        var offset = HeaderLength + (EntryLength * Sides.Length);
        foreach (var (side, picture) in Sides.Zip(pictures))
        {
            // Eight bytes here and two integers of four make up EntryLength. A side must fit into
            // a byte, which 128 does.
            writer.Write([(byte)side, (byte)side, 0, 0, 1, 0, 32, 0]);
            writer.Write(picture.Length);
            writer.Write(offset);
            offset += picture.Length;
        }

        pictures.ForEach(writer.Write);
    }
}
