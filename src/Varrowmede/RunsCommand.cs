using System.Globalization;
using Varrowmede.Tools;

namespace Varrowmede;

/// <summary>
/// The command <c>runs</c>: players, each with a server of his own, play their first run, or one elsewhere when they have come that
/// far.
/// </summary>
internal static class RunsCommand
{
    /// <summary>Answers whether every run came to an end without a mistake.</summary>
    /// <param name="numbers">How many, the number of the first, and the chapters or levels.</param>
    public static bool Run(int[] numbers, TextWriter output)
    {
        int[] places = numbers.Length > 2 ? numbers[2..] : [0];
        return places.Aggregate(true, (isFine, place) => TrialPlayers.Play(
            numbers, hasLessons: place == 0, output, () => new RunBot(runsPlayed: Veteran.Prepare(place)).Play(place), Describe,
            reports => $"{(place == 0 ? "" : $"{place}: ")}{Sum(reports)}\n{TellGuests(reports)}") && isFine);
    }

    private static string Describe(RunReport report) => string.Create(
        CultureInfo.InvariantCulture,
        $"{(report.IsWon ? "won" : $"lost on floor {report.Floor}")} after {report.Minutes:0.0} min, {Rewards(report.Rewards, 1)}");

    private static string Sum(IReadOnlyCollection<RunReport> reports)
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
    private static string TellGuests(IReadOnlyCollection<RunReport> reports) => string.Join('\n',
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
