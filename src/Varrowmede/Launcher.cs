using System.Runtime.InteropServices;
using Varrowmede.Engine;
using Varrowmede.Engine.Raylib;
using Varrowmede.Platform;
using Varrowmede.Runtime;
using Varrowmede.Server;
using Varrowmede.Util;

namespace Varrowmede;

/// <summary>Puts the game together and runs it.</summary>
internal static class Launcher
{
    /// <summary>Returns the program's exit code.</summary>
    public static int Run(ProgramOptions options)
    {
        if (LoadSettings(options.ConfigFile) is not { } settings)
            return 2;

        using var logFile = new LogFile(options.DataFolder);

        // it ends after the game, which saves until its own end
        using var server = settings.GameServer == "" ? StartServer(options.DataFolder, logFile) : null;
        using var host = new Host(new HostOptions
        {
            DataFolder = options.DataFolder,
            Seed = Random.Shared.Next(),
            RealTime = options.IsHeadless ? null : TimeProvider.System,
        });
        host.Log.AddSink(ConsoleLog.Write);
        host.Log.AddSink(logFile.Write);
        host.SetService(server == null
            ? settings
            : settings with { GameServer = server.Address, StatisticsServer = server.Address });
        using var ended = EndOn(PosixSignal.SIGTERM, host);
        using var interrupted = EndOn(PosixSignal.SIGINT, host);
        using var scope = host.Enter();
        var game = new Node("First").Add<KGameRuntime>();
        if (options.IsHeadless)
            return StartAlone(host, game) ? 0 : 1;

        host.Service<Links>().Opener = Links.OpenInSystem;
        using var window = new GameWindow(host, "Varrowmede");
        window.Run();
        return 0;
    }

    /// <summary>Runs the start-up without a window, as fast as it goes.</summary>
    private static bool StartAlone(Host host, KGameRuntime game)
    {
        while (host.IsRunning && !game.IsReady && !game.InitTask.HasFailed)
            host.Tick();
        return game.IsReady;
    }

    /// <summary>Lets the game save what it has when the system ends the program.</summary>
    private static PosixSignalRegistration EndOn(PosixSignal signal, Host host) =>
        PosixSignalRegistration.Create(signal, context =>
        {
            context.Cancel = true;
            host.Post(host.Quit);
        });

    /// <summary>Starts the player's own server. Without one the game opens all the same and tells that nobody answers.</summary>
    private static GameServer? StartServer(string dataFolder, LogFile log)
    {
        try
        {
            return new GameServer(new ServerOptions { DataFolder = Path.Combine(dataFolder, "server") });
        }
        catch (Exception error)
        {
            log.Write(new LogEntry(LogLevel.Error, "server", error.ToString()));
            return null;
        }
    }

    private static BuildSettings? LoadSettings(string file)
    {
        try
        {
            return BuildSettings.Load(file);
        }
        catch (ContentException error)
        {
            Console.Error.WriteLine(error.Message);
            return null;
        }
    }
}
