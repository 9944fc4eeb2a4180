using System.Diagnostics;

namespace Varrowmede.Window.Tests;

public sealed class ProgramTests : IDisposable
{
    private static readonly string program = Path.Combine(AppContext.BaseDirectory, "Varrowmede.dll");

    private readonly string folder = Directory.CreateTempSubdirectory("varrowmede").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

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
        var file = Path.Combine(folder, "file");
        File.WriteAllText(file, "");
        using var run = Process.Start(new ProcessStartInfo("dotnet", [program, "--headless"])
        {
            Environment = { ["XDG_DATA_HOME"] = folder, [home] = file },
            RedirectStandardError = true,
        })!;
        Assert.Contains(file, run.StandardError.ReadToEnd());
        Assert.True(run.WaitForExit(TimeSpan.FromSeconds(60)));
        Assert.Equal(1, run.ExitCode);
    }

    private int Run(string options)
    {
        var words = options.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        using var run = Process.Start(new ProcessStartInfo("dotnet", [program, "--data", folder, .. words])
        {
            Environment = { ["DISPLAY"] = null, ["WAYLAND_DISPLAY"] = null },
        })!;
        Assert.True(run.WaitForExit(TimeSpan.FromSeconds(60)));
        return run.ExitCode;
    }
}
