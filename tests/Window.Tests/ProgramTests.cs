using System.Diagnostics;

namespace Varrowmede.Window.Tests;

public sealed class ProgramTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("varrowmede").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory]
    [InlineData("--headless", 0)]
    [InlineData("--nonsense", 2)]
    public void The_program_starts_to_its_home_screen_or_says_why_not(string option, int exitCode)
    {
        var program = Path.Combine(AppContext.BaseDirectory, "Varrowmede.dll");
        using var run = Process.Start("dotnet", [program, option, "--data", folder]);
        Assert.True(run.WaitForExit(TimeSpan.FromSeconds(60)));
        Assert.Equal(exitCode, run.ExitCode);
    }
}
