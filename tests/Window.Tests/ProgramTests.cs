using System.Diagnostics;

namespace Varrowmede.Window.Tests;

public sealed class ProgramTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("varrowmede").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory]
    [InlineData("--headless", 0)]
    [InlineData("--nonsense", 2)]
    [InlineData("--headless --config missing.json", 2)]
    [InlineData("", 1)]
    public void Without_a_screen_the_program_starts_to_its_home_screen_or_says_why_not(string options, int exitCode)
    {
        var program = Path.Combine(AppContext.BaseDirectory, "Varrowmede.dll");
        var words = options.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        using var run = Process.Start(new ProcessStartInfo("dotnet", [program, "--data", folder, .. words])
        {
            Environment = { ["DISPLAY"] = null, ["WAYLAND_DISPLAY"] = null },
        })!;
        Assert.True(run.WaitForExit(TimeSpan.FromSeconds(60)));
        var log = Path.Combine(folder, "log.txt");
        Assert.True(run.ExitCode == exitCode, $"{run.ExitCode}\n{(File.Exists(log) ? File.ReadAllText(log) : "no log")}");
    }
}
