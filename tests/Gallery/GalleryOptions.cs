using System.Globalization;

namespace Varrowmede.Gallery;

/// <summary>What the command line asks for.</summary>
internal sealed record GalleryOptions(string Address, string? Shot, float After, int Width, int Height)
{
    public const string Usage = """
        Shows one piece of content and reloads it when its file changes.
        Usage: gallery [ADDRESS] [--size 540x960] [--shot FILE [--after SECONDS]]
          ADDRESS  path below assets without ending, such as layouts/kit/everything or ui/panel; none: a list of all.
                   fight/dust_f04 lets a fight run in the room of that map, fight/dust_f04+402+5103 with a skill
                   and a weapon of the hero
          --shot   saves a picture as PNG and ends
        In the window Escape leads to the list, and F12 saves gallery.png.
        """;

    /// <summary>Null when the arguments make no sense.</summary>
    public static GalleryOptions? Read(string[] args)
    {
        var options = new GalleryOptions("", null, 0.6f, 540, 960);
        for (var i = 0; i < args.Length; i++)
        {
            var value = i + 1 < args.Length ? args[i + 1] : "";
            switch (args[i])
            {
                case "--shot" when value != "":
                    options = options with { Shot = args[++i] };
                    break;
                case "--after" when float.TryParse(value, CultureInfo.InvariantCulture, out var seconds):
                    options = options with { After = seconds };
                    i++;
                    break;
                case "--size" when value.Split('x') is [var width, var height]
                    && int.TryParse(width, out var w) && int.TryParse(height, out var h):
                    options = options with { Width = w, Height = h };
                    i++;
                    break;
                case ['-', ..]:
                    return null;
                default:
                    options = options with { Address = args[i] };
                    break;
            }
        }

        return options;
    }
}
