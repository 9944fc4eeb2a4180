/*
 * Turns the command line into options for the gallery, or into null when it cannot be understood,
 * upon which the caller prints Usage. Parse takes the words from a queue one by one, and an option
 * takes its value from the same queue. Whatever is not given keeps the default of its property.
 */
using System.Globalization;

namespace Varrowmede.Gallery;

/// <summary>What the command line asks for.</summary>
internal sealed record GalleryOptions
{
    public const string Usage = """
        Shows one piece of content and reloads it when its file changes.
        Usage: gallery [ADDRESS] [--size 540x960] [--shot FILE [--after SECONDS]]
          ADDRESS  path below assets without ending, such as layouts/kit/everything or ui/panel; none: a list of all.
                   fight/dust_f04 lets a fight run in the room of that map, fight/dust_f04+402+5103 with a skill
                   and a weapon of the hero; widgets shows those that no screen needs so far; guild opens the whole
                   game on a server full of invented players
          --shot   saves a picture as PNG and ends; of a sprite alone, if FILE ends in .ico, as the icon of a program
        In the window Escape leads to the list, and F12 saves gallery.png.
        """;

    public string Address { get; private set; } = "";

    /// <summary>The file for a picture; null: a window stays open.</summary>
    public string? Shot { get; private set; }

    /// <summary>Seconds until the picture is taken.</summary>
    public float After { get; private set; } = 0.6f;

    public int Width { get; private set; } = 540;

    public int Height { get; private set; } = 960;

    /// <summary>Reads the command line; null when it cannot be understood.</summary>
    public static GalleryOptions? Parse(string[] args)
    {
        var options = new GalleryOptions();
        var words = new Queue<string>(args);
        while (words.TryDequeue(out var word))
        {
            // The guards take the value off the queue while they test it, even if it then proves
            // unreadable. That does no harm, because an option whose guard fails falls through to
            // the case for a leading dash and ends the parsing: "--after soon" gives null, and so
            // does a "--shot" at the end.
            switch (word)
            {
                case "--shot" when words.TryDequeue(out var file):
                    options.Shot = file;
                    break;
                // The invariant culture makes 0.5 mean a half whatever the language of the system.
                case "--after" when words.TryDequeue(out var text)
                    && float.TryParse(text, CultureInfo.InvariantCulture, out var seconds):
                    options.After = seconds;
                    break;
                // Exactly two parts are needed: 540x960 passes, while 540 or 1x2x3 gives null.
                case "--size" when words.TryDequeue(out var size) && size.Split('x') is [var width, var height]
                    && int.TryParse(width, out var pixels) && int.TryParse(height, out var rows):
                    (options.Width, options.Height) = (pixels, rows);
                    break;
                // This has to stay below the known options, as it matches them too.
                case ['-', ..]:
                    return null;
                // With several addresses the last one counts.
                default:
                    options.Address = word;
                    break;
            }
        }

        return options;
    }
}
