/*
 * Starts the server through the running dotnet host and learns its address from the first line it
 * prints. A restart reuses folder and port, so clients keep their address and the data lives on.
 */
using System.Diagnostics;

namespace Varrowmede.Game.Tests.Net;

/// <summary>The server as a program of its own, which can be killed and comes back at the same address.</summary>
public sealed class ServerProcess : IDisposable
{
    private readonly string folder;
    private Process process;

    public ServerProcess(string folder)
    {
        this.folder = folder;
        // Port 0 lets the system pick a free one.
        process = Start(port: 0);
        Address = process.StandardOutput.ReadLine()!;
    }

    public string Address { get; }

    public void KillAndRestart()
    {
        Kill();
        process = Start(new Uri(Address).Port);
        // Blocks until the new server has printed its line.
        process.StandardOutput.ReadLine();
    }

    public void Dispose() => Kill();

    private void Kill()
    {
        process.Kill();
        // The old process must be gone before its successor takes the same port.
        process.WaitForExit();
        process.Dispose();
    }

    private Process Start(int port) => Process.Start(new ProcessStartInfo(Environment.ProcessPath!)
    {
        ArgumentList = { "exec", Path.Combine(AppContext.BaseDirectory, "Varrowmede.Server.dll"), folder, $"{port}" },
        RedirectStandardOutput = true,
    })!;
}
