/*
 * Runs the gallery program through VirtualScreen, has it save a picture with --shot and judges the
 * pixels of the decoded file.
 */
using Varrowmede.Engine.Sprites;

namespace Varrowmede.Window.Tests;

public sealed class GalleryTests
{
    [Fact]
    public void The_kit_is_drawn_and_the_program_ends_cleanly()
    {
        var file = Path.Combine(Directory.CreateTempSubdirectory("shot").FullName, "kit.png");
        var (exitCode, output) = VirtualScreen.Run("Varrowmede.Gallery", "layouts/kit/everything", "--shot", file);
        Assert.Equal(0, exitCode);
        Assert.DoesNotContain("Error", output);

        var picture = PixelPicture.Decode(File.ReadAllBytes(file))!;
        Assert.Equal(540, picture.Size.X);
        Assert.Equal([0xFF, 0xB5, 0x2E], PixelAt(picture, 100, 290));
        Assert.Equal([0x6C, 0xC0, 0x4A], PixelAt(picture, 320, 290));
        Directory.Delete(Path.GetDirectoryName(file)!, recursive: true);
    }

    /// <summary>Half of the scenery there is mirrored, and the floor behind it is drawn later.</summary>
    [Fact]
    public void No_part_of_a_floor_is_left_out()
    {
        var file = Path.GetTempFileName();
        VirtualScreen.Run("Varrowmede.Gallery", "terrain/long_lantern", "--size", "1200x900", "--shot", file);
        var picture = PixelPicture.Decode(File.ReadAllBytes(file))!;
        // Black counts as a spot where nothing was drawn, whatever its alpha, so one such pixel
        // fails the test.
        Assert.DoesNotContain(picture.Pixels.Chunk(4), pixel => pixel is [0, 0, 0, _]);
        File.Delete(file);
    }

    /// <summary>
    /// Pixels lie row by row, four bytes each, and the fourth is left out: with width 540, (100,
    /// 290) starts at (290 * 540 + 100) * 4 = 626800.
    /// </summary>
    private static byte[] PixelAt(PixelPicture picture, int x, int y) =>
        picture.Pixels.AsSpan((y * (int)picture.Size.X + x) * 4, 3).ToArray();
}
