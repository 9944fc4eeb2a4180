using System.Diagnostics;

namespace Varrowmede;

/// <summary>
/// The command <c>kills</c>: players whose program is killed again and again, at any moment and gladly while a run ends or
/// something is bought, with a server that answers or doesn't. Each new start has to find everything that the one before had shown.
/// </summary>
internal static class KillsCommand
{
    private const int Players = 4;

    /// <summary>Real time that a life may take.</summary>
    private static readonly TimeSpan LongestLife = TimeSpan.FromMinutes(3);

    /// <summary>Answers whether everybody always found what was his.</summary>
    /// <param name="numbers">How many kills, and the number of the first.</param>
    public static bool Run(int[] numbers, TextWriter output)
    {
        var count = numbers.ElementAtOrDefault(0) is var wanted and > 0 ? wanted : 100;
        var first = numbers.ElementAtOrDefault(1);
        var folder = Directory.CreateTempSubdirectory("kills").FullName;
        var bad = 0;
        var next = first - 1;
        var players = Enumerable.Range(0, Players)
            .Select(player => new Thread(() => PlayOn(Path.Combine(folder, $"{player}")))).ToList();
        players.ForEach(player => player.Start());
        players.ForEach(player => player.Join());
        output.WriteLine($"{count} kills, {bad} went wrong{(bad == 0 ? "" : $": {folder}")}");
        if (bad == 0)
            Directory.Delete(folder, recursive: true);
        return bad == 0;

        void PlayOn(string home)
        {
            for (int seed; (seed = Interlocked.Increment(ref next)) < first + count;)
            {
                var (isFine, report) = StartLife(home, seed);
                if (!isFine)
                    Interlocked.Increment(ref bad);
                lock (output)
                    output.WriteLine($"kill {seed} of {Path.GetFileName(home)}: {report}");
            }
        }
    }

    private static (bool IsFine, string Report) StartLife(string home, int seed)
    {
        var own = Path.Combine(AppContext.BaseDirectory, "Varrowmede");
        using var life = Process.Start(new ProcessStartInfo(own, ["kills", "--live", home, $"{seed}"])
        {
            RedirectStandardOutput = true,
        })!;
        using var patience = new Timer(_ => life.Kill(), null, LongestLife, Timeout.InfiniteTimeSpan);
        var started = Stopwatch.GetTimestamp();
        var report = life.StandardOutput.ReadToEnd().Trim().ReplaceLineEndings(", ");
        life.WaitForExit();
        if (Stopwatch.GetElapsedTime(started) >= LongestLife)
            report += $", {DoomedGame.Fault}it had no end";
        return (!report.Contains(DoomedGame.Fault, StringComparison.Ordinal), report);
    }
}
