/*
 * Starts the built game as a separate process and judges it by exit code, output and the files it
 * leaves. Each test gets a temporary folder, deleted in Dispose, for the data and other files it
 * makes. Run starts the game without a display. Tests that need a window go through VirtualScreen,
 * where a shell script steers the window and prints a line when something goes wrong.
 */
using System.Diagnostics;
using Varrowmede.Engine;

namespace Varrowmede.Window.Tests;

public sealed class ProgramTests : IDisposable
{
    private static readonly string program = Path.Combine(AppContext.BaseDirectory, "Varrowmede.dll");

    /// <summary>
    /// xUnit makes a new instance for each test and each row, so no log or lock is carried over.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("varrowmede").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>
    /// Exit code 0 is an orderly end, 2 means options that cannot be used, and 1 a start that
    /// fails, here for want of a display.
    /// </summary>
    [Theory]
    [InlineData("--headless", 0)]
    [InlineData("--nonsense", 2)]
    [InlineData("--headless --config missing.json", 2)]
    [InlineData("", 1)]
    public void Without_a_screen_the_program_starts_to_its_home_screen_or_says_why_not(string options, int exitCode)
    {
        var found = Run(options);
        var log = Path.Combine(folder, "log.txt");
        Assert.True(found == exitCode, $"{found}\n{(File.Exists(log) ? File.ReadAllText(log) : "no log")}");
    }

    [Fact]
    public void What_another_game_has_open_is_left_alone()
    {
        // FileShare.None stands for a running game's hold on the file; the second start must give
        // up without leaving even a log beside it.
        using (File.Open(Path.Combine(folder, "open"), FileMode.Create, FileAccess.Write, FileShare.None))
            Assert.Equal(1, Run("--headless"));
        Assert.Single(Directory.GetFileSystemEntries(folder));
    }

    [Fact]
    public void The_own_server_does_all_that_the_game_relies_on()
    {
        var (exitCode, output) = VirtualScreen.Run("Varrowmede", "lab");
        Assert.True(exitCode == 0, output);
    }

    [Theory]
    [InlineData("XDG_DATA_HOME")]
    [InlineData("XDG_CONFIG_HOME")]
    public void A_folder_that_cannot_be_written_is_named(string home)
    {
        // elsewhere nobody can move them, and the player's own game would open
        if (!OperatingSystem.IsLinux())
            return;

        var file = Path.Combine(folder, "file");
        File.WriteAllText(file, "");
        // A plain file where a folder is expected makes writing there impossible. The entry for
        // home comes last, so it replaces the folder when home is XDG_DATA_HOME.
        using var run = Process.Start(new ProcessStartInfo("dotnet", [program, "--headless"])
        {
            Environment = { ["XDG_DATA_HOME"] = folder, [home] = file },
            RedirectStandardError = true,
        })!;
        Assert.Contains(file, run.StandardError.ReadToEnd());
        Assert.True(run.WaitForExit(TimeSpan.FromSeconds(60)));
        Assert.Equal(1, run.ExitCode);
    }

    [Fact]
    public void A_minimised_game_comes_when_somebody_starts_it_again_and_ends_with_the_session()
    {
        if (!File.Exists("/usr/bin/openbox"))
            return;

        // The game must wait out a lock held for three seconds, and a second start must end by
        // itself after bringing the first window back. A plain kill asks for an orderly end and
        // tail waits for it; kill -9 clears up after a failure. The exit code is that of the last
        // command, so the echoed lines are what reports a failed step, and the game's own output
        // goes to /dev/null to keep them apart.
        var (exitCode, output) = VirtualScreen.RunCommand("bash", "-c", $$"""
            openbox >/dev/null 2>&1 & desktop=$!
            start="dotnet {{AppContext.BaseDirectory}}Varrowmede.dll --data {{folder}}"
            flock {{folder}}/open sleep 3 & # as if one had been killed a moment ago
            $start >/dev/null & game=$!
            window=$(timeout 60 xdotool search --sync --onlyvisible --name '^Varrowmede$')
            xdotool windowminimize --sync $window
            timeout 60 $start >/dev/null || echo "does not answer"
            [ "$(xdotool search --onlyvisible --name '^Varrowmede$')" = "$window" ] || echo "is not seen again"
            xdotool windowminimize --sync $window
            kill $game
            timeout 60 tail --pid=$game -f /dev/null || { echo "does not end"; kill -9 $game; }
            kill $desktop
            """);
        Assert.True(exitCode == 0 && output == "", output);
    }

    [Fact]
    public void A_game_ends_when_its_window_is_closed()
    {
        if (!File.Exists("/usr/bin/openbox"))
            return;

        // Three rounds share one folder, so each start also needs the round before to have let go
        // of it. Alt+F4 is handled by openbox, the window manager.
        var (exitCode, output) = VirtualScreen.RunCommand("bash", "-c", $$"""
            openbox >/dev/null 2>&1 & desktop=$!
            for try in 1 2 3; do
                dotnet {{AppContext.BaseDirectory}}Varrowmede.dll --data {{folder}} >/dev/null & game=$!
                window=$(timeout 60 xdotool search --sync --onlyvisible --name '^Varrowmede$')
                sleep 3
                xdotool windowactivate --sync $window key alt+F4
                timeout 20 tail --pid=$game -f /dev/null || { echo "goes on"; kill -9 $game; }
            done
            kill $desktop
            """);
        Assert.True(exitCode == 0 && output == "", output);
    }

    [Fact]
    public void A_copy_starts_without_the_checkout()
    {
        var project = Path.Combine(AssetStore.FindFolder(), "..", "src", "Varrowmede");
        using var publish = Process.Start("dotnet", ["publish", project, "--output", folder, "--verbosity", "quiet"]);
        publish.WaitForExit();
        // The published program runs with its own folder as working directory, so relative paths
        // do not lead back to the sources.
        using var game = Process.Start(new ProcessStartInfo(
            Path.Combine(folder, "Varrowmede"), ["--headless", "--data", Path.Combine(folder, "data")])
        {
            WorkingDirectory = folder,
        })!;
        Assert.True(game.WaitForExit(TimeSpan.FromSeconds(60)));
        Assert.Equal(0, game.ExitCode);
    }

    private int Run(string options)
    {
        // Empty options must give no argument at all, not one empty word.
        var words = options.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        using var run = Process.Start(new ProcessStartInfo("dotnet", [program, "--data", folder, .. words])
        {
            Environment = { ["DISPLAY"] = null, ["WAYLAND_DISPLAY"] = null },
        })!;
        Assert.True(run.WaitForExit(TimeSpan.FromSeconds(60)));
        return run.ExitCode;
    }
}
