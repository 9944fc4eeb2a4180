using System.IO.Pipes;
using System.Security.Cryptography;
using System.Text;

namespace Varrowmede;

/// <summary>
/// A data folder is open once: two games would overwrite each other. The system lets go of it when the program ends, however
/// that happens. Whoever comes second can ask the first to show itself.
/// </summary>
internal sealed class FolderClaim : IDisposable
{
    /// <summary>One that is still opening may take so long to hear.</summary>
    public static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    /// <summary>Then it may have ended.</summary>
    private static readonly TimeSpan LongestCall = TimeSpan.FromSeconds(1);

    private readonly FileStream file;
    private readonly string name;
    private readonly CancellationTokenSource end = new();

    private FolderClaim(string folder)
    {
        name = NameOf(folder);
        file = new FileStream(Path.Combine(folder, "open"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
    }

    /// <param name="folder">One that can be written.</param>
    /// <returns>Null: another game has it open.</returns>
    public static FolderClaim? Take(string folder)
    {
        try
        {
            return new FolderClaim(folder);
        }
        catch (IOException)
        {
            return null;
        }
    }

    /// <summary>Asks the game that has the folder open to show its window. False: it did not answer.</summary>
    public static bool CallOwner(string folder)
    {
        try
        {
            using var pipe = new NamedPipeClientStream(
                ".", NameOf(folder), PipeDirection.In, PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
            pipe.Connect(LongestCall);
            using var deadline = new CancellationTokenSource(Patience);
            return pipe.ReadAsync(new byte[1], deadline.Token).AsTask().GetAwaiter().GetResult() == 1;
        }
        catch (Exception error) when (error is IOException or TimeoutException or SystemException)
        {
            return false;
        }
    }

    /// <summary>Shows the window whenever somebody who comes second calls.</summary>
    public void Answer(Func<Task> show) => Task.Run(async () =>
    {
        while (true)
        {
            await using var pipe = new NamedPipeServerStream(
                name, PipeDirection.Out, maxNumberOfServerInstances: 1, PipeTransmissionMode.Byte,
                PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
            await pipe.WaitForConnectionAsync(end.Token);
            await show().WaitAsync(end.Token);
            pipe.WriteByte(1);
        }
    });

    public void Dispose()
    {
        end.Cancel();
        file.Dispose();
    }

    private static string NameOf(string folder) =>
        $"varrowmede-{Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(Path.GetFullPath(folder))))[..16]}";
}
