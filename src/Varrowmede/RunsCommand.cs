using System.Collections.Concurrent;
using System.Globalization;
using Varrowmede.Engine;
using Varrowmede.Server;
using Varrowmede.Tools;
using Varrowmede.Util;

namespace Varrowmede;

/// <summary>The command <c>runs</c>: new players play their first run, each with a server of his own.</summary>
internal static class RunsCommand
{
    /// <summary>Answers whether every run came to an end without a mistake.</summary>
    /// <param name="numbers">How many, the number of the first, and the chapters or levels.</param>
    public static bool Run(int[] numbers, TextWriter output)
    {
        var count = numbers.ElementAtOrDefault(0) is var wanted and > 0 ? wanted : 20;
        int[] places = numbers.Length > 2 ? numbers[2..] : [0];
        return places.Aggregate(true, (isFine, place) => Run(count, numbers.ElementAtOrDefault(1), place, output) && isFine);
    }

    private static bool Run(int count, int first, int place, TextWriter output)
    {
        var reports = new ConcurrentBag<RunReport>();
        var bad = 0;
        var next = first - 1;

        // threads of their own: the servers need those of the pool
        var players = Enumerable.Range(0, Environment.ProcessorCount).Select(_ => new Thread(PlayOn)).ToList();
        players.ForEach(player => player.Start());
        players.ForEach(player => player.Join());
        var title = place == 0 ? "" : $" of {place}";
        output.WriteLine($"{count} runs{title}, {bad} went wrong{(reports.IsEmpty ? "" : $": {Sum(reports)}")}");
        output.WriteLine(TellGuests(reports));
        return bad == 0;

        void PlayOn()
        {
            for (int seed; (seed = Interlocked.Increment(ref next)) < first + count;)
                PlayOne(seed);
        }

        void PlayOne(int seed)
        {
            var errors = new ConcurrentQueue<string>();
            var report = Play(seed, place, errors);
            if (report != null)
                reports.Add(report);
            lock (output)
                output.WriteLine($"run {seed}: {(report == null ? "no end" : Describe(report))}");
            if (errors.IsEmpty)
                return;

            Interlocked.Increment(ref bad);
            lock (output)
                output.WriteLine($"  {string.Join("\n  ", errors.Distinct().Take(5))}");
        }
    }

    private static RunReport? Play(int seed, int place, ConcurrentQueue<string> errors)
    {
        using var server = new GameServer(new ServerOptions { Report = errors.Enqueue });
        using var host = new Host(new HostOptions { Seed = seed });
        using var scope = host.Enter();
        host.Log.AddSink(entry =>
        {
            if (entry.Level == LogLevel.Error)
                errors.Enqueue(entry.Message);
        });
        host.SetService(new BuildSettings
        {
            GameServer = server.Address,
            StatisticsServer = server.Address,
            Lessons = place == 0,
        });
        try
        {
            if (!Launcher.StartAlone(host))
                throw new TimeoutException("the game does not start");
            return new RunBot().Play(place);
        }
        catch (Exception error)
        {
            errors.Enqueue(error.Message);
            return null;
        }
    }

    private static string Describe(RunReport report) => string.Create(
        CultureInfo.InvariantCulture,
        $"{(report.IsWon ? "won" : $"lost on floor {report.Floor}")} after {report.Minutes:0.0} min, {Rewards(report.Rewards, 1)}");

    private static string Sum(ConcurrentBag<RunReport> reports)
    {
        var rewards = reports.SelectMany(report => report.Rewards).GroupBy(thing => thing.Key)
            .ToDictionary(things => things.Key, things => things.Sum(thing => thing.Value));
        return string.Create(
            CultureInfo.InvariantCulture,
            $"won {reports.Average(report => report.IsWon ? 100 : 0):0} %, {reports.Average(report => report.Minutes):0.0} min each, "
            + $"first choice after {reports.Average(report => report.Pace.FirstChoice):0} s "
            + $"(at most {reports.Max(report => report.Pace.FirstChoice):0}), "
            + $"{reports.Average(report => report.Pace.IdleShare * 100):0} % without enemy or dialog, "
            + $"on average {Rewards(rewards, reports.Count)}");
    }

    /// <summary>A line for each character: how many talks, what he took, what he gave.</summary>
    private static string TellGuests(ConcurrentBag<RunReport> reports) => string.Join('\n',
        from deal in reports.SelectMany(report => report.Deals)
        group deal by deal.Guest into guest
        orderby guest.Key
        let talks = guest.Count(deal => deal.Thing == GuestBook.Talk)
        let deals = guest.Where(deal => deal.Thing != GuestBook.Talk).ToLookup(deal => deal.Count > 0)
        select $"{guest.Key}: {talks} talks, took {Things(deals[false])}, gave {Things(deals[true])}");

    private static string Things(IEnumerable<Deal> deals) => Rewards(
        deals.GroupBy(deal => deal.Thing).ToDictionary(thing => thing.Key, thing => thing.Sum(deal => Math.Abs(deal.Count))), 1);

    private static string Rewards(IReadOnlyDictionary<string, int> things, int among) => things.Count == 0
        ? "nothing"
        : string.Join(", ", things
            .OrderByDescending(thing => thing.Value).ThenBy(thing => thing.Key, StringComparer.Ordinal)
            .Select(thing => string.Create(CultureInfo.InvariantCulture, $"{(float)thing.Value / among:0.##} x {thing.Key}")));
}
