using System.Diagnostics;

namespace Varrowmede.Window.Tests;

/// <summary>Runs one of the solution's programs in a window, on a screen of its own where the system can make one.</summary>
internal static class VirtualScreen
{
    private const string Maker = "/usr/bin/xvfb-run";

    /// <summary>Answers the exit code and all that the program wrote.</summary>
    public static (int ExitCode, string Output) Run(string program, params IEnumerable<string> arguments) =>
        RunCommand(["dotnet", Path.Combine(AppContext.BaseDirectory, program + ".dll"), .. arguments]);

    public static (int ExitCode, string Output) RunCommand(params string[] command)
    {
        if (File.Exists(Maker))
            command = [Maker, "-a", "-s", "-screen 0 1280x1024x24", .. command];
        using var process = Process.Start(new ProcessStartInfo(command[0], command[1..]) { RedirectStandardOutput = true })!;
        var output = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        return (process.ExitCode, output);
    }
}
