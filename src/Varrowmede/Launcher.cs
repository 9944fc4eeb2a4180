using System.Diagnostics;
using System.Runtime.InteropServices;
using Varrowmede.Engine;
using Varrowmede.Engine.Raylib;
using Varrowmede.Platform;
using Varrowmede.Platform.Desktop;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Server;
using Varrowmede.Ui;
using Varrowmede.Util;
using MailContent = Varrowmede.Protocol.Api.MailContent;

namespace Varrowmede;

/// <summary>Puts the game together and runs it.</summary>
internal static class Launcher
{
    /// <summary>Game seconds after which a start without a window is given up.</summary>
    private const double LongestStart = 120;

    /// <summary>Bytes that the disk must still take.</summary>
    private const int RoomToStart = 1 << 20;

    /// <summary>Returns the program's exit code.</summary>
    public static int Run(ProgramOptions options)
    {
        if (LoadSettings(options) is not { } settings)
            return 2;

        settings = settings with
        {
            Open = settings.Open | options.Open,
            BattleEditor = settings.BattleEditor || options.IsEditor,
            Env = options.IsDeveloper ? ProjectConfig.ENV_DEVELOPMENT : settings.Env,
        };

        if (FindLockedFolder(options) is { } trouble)
            return Refuse(trouble, options);

        using var claim = ClaimFolder(options, out var exitCode);
        if (claim == null)
            return exitCode;

        using var logFile = new LogFile(options.DataFolder);

        // it ends after the game, which saves until its own end
        using var server = settings.GameServer == "" ? StartServer(options.DataFolder, settings.Open.HasFlag(OpenParts.Guild), logFile) : null;
        using var host = new Host(new HostOptions
        {
            DataFolder = options.DataFolder,
            KeyFile = ProgramOptions.KeyFile,
            Seed = Random.Shared.Next(),
            RealTime = options.IsHeadless ? null : new SteadyTime(),
        });
        // players find in their terminal what they have typed there; the log has its file
        if (options.IsDeveloper || options.IsHeadless)
            host.Log.AddSink(ConsoleLog.Write);
        host.Log.AddSink(logFile.Write);
        host.SetService(server == null
            ? settings
            : settings with
            {
                GameServer = server.Address, StatisticsServer = server.Address, ChatPassword = server.ChatPassword,
            });
        if (server != null)
        {
            var own = host.Service<OwnServer>();
            (own.FindGuests, own.LetIn, own.TakeSetAside) = (server.FindGuests, server.LetIn, server.TakeSetAside);
        }

        using var ended = EndOn(PosixSignal.SIGTERM, host);
        using var interrupted = EndOn(PosixSignal.SIGINT, host);
        using var scope = host.Enter();
        if (options.IsHeadless)
            return StartAlone(host) ? 0 : 1;

        host.Service<Links>().Opener = Links.OpenInSystem;
        // the editor has much beside the room
        using var window = settings.BattleEditor ? OpenWindow(host, 1600, 900) : OpenWindow(host);
        if (window == null)
            return 1;

        window.Restore();
        host.Service<Clipboard>().Writer = window.Copy;
        host.Service<Reminders>().Shower = Reminders.ShowInSystem;
        window.Waiting = host.Service<Reminders>().ShowDue;
        claim.Answer(window.ComeToFront);
        Rehearsal.Begin(window);
        new Node("First").Add<KGameRuntime>();
        window.Run();
        return 0;
    }

    /// <summary>
    /// Runs the start-up without a window, as fast as it goes. False when it stops, as it does where it asks the player.
    /// </summary>
    public static bool StartAlone(Host host)
    {
        var game = new Node("First").Add<KGameRuntime>();
        while (host.IsRunning && !game.IsReady && host.Time.Now < LongestStart)
            host.Tick();
        return game.IsReady;
    }

    /// <summary>
    /// Null: the player is in the valley already, and finds the window in which he is or hears why not. A game that was killed a
    /// moment ago may still have the folder.
    /// </summary>
    private static FolderClaim? ClaimFolder(ProgramOptions options, out int exitCode)
    {
        exitCode = 0;
        for (var started = Stopwatch.GetTimestamp(); ;)
        {
            if (FolderClaim.Take(options.DataFolder) is { } claim)
                return claim;

            if (!options.IsHeadless && FolderClaim.CallOwner(options.DataFolder))
                return null;

            if (options.IsHeadless || Stopwatch.GetElapsedTime(started) > FolderClaim.Patience)
            {
                exitCode = Refuse(
                    $"Varrowmede is already open ({options.DataFolder}), but does not answer. Please end it first.", options);
                return null;
            }
        }
    }

    /// <summary>Without a place to write, the game would only seem to go on. Answers what is wrong with which folder.</summary>
    private static string? FindLockedFolder(ProgramOptions options)
    {
        var folders = File.Exists(ProgramOptions.KeyFile)
            ? [options.DataFolder]
            : new[] { options.DataFolder, Path.GetDirectoryName(ProgramOptions.KeyFile)! };
        foreach (var folder in folders)
        {
            try
            {
                Directory.CreateDirectory(folder);
                using var probe = new FileStream(
                    Path.Combine(folder, $"probe-{Environment.ProcessId}"), FileMode.Create, FileAccess.Write, FileShare.None,
                    bufferSize: 0, FileOptions.DeleteOnClose);
                probe.Write(new byte[RoomToStart]);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
            {
                return $"Varrowmede can't write anything down here:\n{folder}\nPlease make room or unlock it.";
            }
        }

        return null;
    }

    /// <summary>Tells why the game doesn't start.</summary>
    private static int Refuse(string reason, ProgramOptions options)
    {
        Console.Error.WriteLine(reason);
        if (!options.IsHeadless)
            Tell(reason);
        return 1;
    }

    /// <summary>Shows a message in a window of its own. It touches no data.</summary>
    private static void Tell(string message)
    {
        using var host = new Host(new HostOptions { RealTime = new SteadyTime() });
        using var scope = host.Enter();
        using var window = OpenWindow(host);
        window?.Restore();
        KCommonMessageDialog.Create(
            null, message, canCloseByMask: false, canCloseByBackKey: true, (_, _) => host.Quit(), overlay: true,
            ColoredButton.Create(ButtonName.BTN_GREEN, "OK"));
        window?.Run();
    }

    /// <summary>Null: there is no screen, and the terminal says so.</summary>
    public static GameWindow? OpenWindow(Host host, int width = 540, int height = 960)
    {
        try
        {
            return new GameWindow(host, "Varrowmede", width, height);
        }
        catch (PlatformNotSupportedException error)
        {
            Console.Error.WriteLine(error.Message);
            return null;
        }
    }

    /// <summary>Lets the game save what it has when the system ends the program.</summary>
    private static PosixSignalRegistration EndOn(PosixSignal signal, Host host) =>
        PosixSignalRegistration.Create(signal, context =>
        {
            context.Cancel = true;
            host.Post(host.Quit);
        });

    /// <summary>Starts the player's own server. Without one the game opens all the same and tells that nobody answers.</summary>
    private static GameServer? StartServer(string dataFolder, bool hasGuilds, LogFile log)
    {
        try
        {
            var assets = AssetStore.FindFolder();
            return new GameServer(new ServerOptions
            {
                DataFolder = Path.Combine(dataFolder, "server"),
                ContentFolder = Path.Combine(assets, "..", "content"),
                HasGuilds = hasGuilds,
                Welcome = KProto.Parse<MailContent>(File.ReadAllText(Path.Combine(assets, "letters", "welcome.json"))),
                Report = Report,
            });
        }
        catch (Exception error)
        {
            Report(error.ToString());
            return null;
        }

        void Report(string mistake) => log.Write(new LogEntry(LogLevel.Error, "server", mistake));
    }

    /// <summary>Reads the file that the player names, or the one beside the program, if there is one.</summary>
    private static BuildSettings? LoadSettings(ProgramOptions options)
    {
        var file = options.ConfigFile ?? Path.Combine(AppContext.BaseDirectory, "varrowmede.json");
        if (options.ConfigFile == null && !File.Exists(file))
            return new BuildSettings();

        try
        {
            return BuildSettings.Load(file);
        }
        catch (Exception error) when (error is ContentException or IOException or UnauthorizedAccessException)
        {
            Refuse(error.Message, options);
            return null;
        }
    }
}
