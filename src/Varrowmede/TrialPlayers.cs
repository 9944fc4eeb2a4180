using System.Collections.Concurrent;
using Varrowmede.Engine;
using Varrowmede.Server;
using Varrowmede.Util;

namespace Varrowmede;

/// <summary>New players who play by themselves, as many at a time as there are processors, each with a server of his own.</summary>
internal static class TrialPlayers
{
    /// <summary>Lets them play, and answers whether all came to an end without a mistake.</summary>
    /// <param name="numbers">How many, and the number of the first.</param>
    /// <param name="play">What each does from the home screen on. The same number does the same again.</param>
    public static bool Play<T>(
        int[] numbers, bool hasLessons, TextWriter output, Func<T> play, Func<T, string> describe, Func<IReadOnlyCollection<T>, string> sum)
        where T : class
    {
        var count = numbers.ElementAtOrDefault(0) is var wanted and > 0 ? wanted : 20;
        var first = numbers.ElementAtOrDefault(1);
        var reports = new ConcurrentBag<T>();
        var bad = 0;
        var next = first - 1;

        // threads of their own: the servers need those of the pool
        var players = Enumerable.Range(0, Environment.ProcessorCount).Select(_ => new Thread(PlayOn)).ToList();
        players.ForEach(player => player.Start());
        players.ForEach(player => player.Join());
        if (!reports.IsEmpty)
            output.WriteLine(sum(reports));
        output.WriteLine($"{count} players, {bad} went wrong");
        return bad == 0;

        void PlayOn()
        {
            for (int seed; (seed = Interlocked.Increment(ref next)) < first + count;)
                PlayOne(seed);
        }

        void PlayOne(int seed)
        {
            var errors = new ConcurrentQueue<string>();
            var report = Play(seed, hasLessons, play, errors);
            if (report != null)
                reports.Add(report);
            lock (output)
                output.WriteLine($"player {seed}: {(report == null ? "no end" : describe(report))}");
            if (errors.IsEmpty)
                return;

            Interlocked.Increment(ref bad);
            lock (output)
                output.WriteLine($"  {string.Join("\n  ", errors.Distinct().Take(5))}");
        }
    }

    /// <summary>Lets one of them play, and answers null if he doesn't come to an end.</summary>
    public static T? Play<T>(int seed, bool hasLessons, Func<T> play, ConcurrentQueue<string> errors)
        where T : class
    {
        try
        {
            using var server = new GameServer(new ServerOptions { Report = errors.Enqueue });
            using var host = new Host(new HostOptions { Seed = seed });
            using var scope = host.Enter();
            host.Log.OnError(entry => errors.Enqueue(entry.Message));
            host.SetService(new BuildSettings
            {
                GameServer = server.Address,
                StatisticsServer = server.Address,
                Lessons = hasLessons,
            });
            if (!Launcher.StartAlone(host))
                throw new TimeoutException("the game does not start");
            return play();
        }
        catch (Exception error)
        {
            errors.Enqueue(error.Message);
            return null;
        }
    }
}
