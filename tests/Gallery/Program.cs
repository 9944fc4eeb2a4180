/*
 * Starts the gallery from the command line and ends in one of three ways: an icon file, a window
 * that stays open, or a picture after some simulated time. The icon needs no window and is done
 * before one opens. What is disposed goes in reverse order, the guild exhibit before window and
 * host.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Raylib;
using Varrowmede.Gallery;

if (GalleryOptions.Parse(args) is not { } options)
{
    Console.WriteLine(GalleryOptions.Usage);
    return 1;
}

// For a picture there is no real clock; the loop at the end moves time on in fixed steps.
using var host = new Host(new HostOptions { RealTime = options.Shot == null ? TimeProvider.System : null });
host.Log.AddSink(entry => Console.WriteLine($"{entry.Level} {entry.Tag}: {entry.Message}"));
using var scope = host.Enter();
if (options.Shot?.EndsWith(".ico") == true)
{
    IconFile.Save(host, options.Address, options.Shot);
    return 0;
}

using var window = new GameWindow(host, "Gallery", options.Width, options.Height);
using var guilds = options.Address == GuildExhibit.Address ? new GuildExhibit(host) : null;
if (guilds == null)
    new Node("Showcase").Add<Showcase>().Open(options.Address);
if (options.Shot == null)
{
    window.Run();
    return 0;
}

// the moment that is asked for, and a few more pictures for what is made on first sight
for (var left = options.After; left > 0; left -= Clock.Step)
    window.Frame(Clock.Step);
window.Save(options.Shot);
return 0;
