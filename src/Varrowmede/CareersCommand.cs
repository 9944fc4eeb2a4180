using System.Globalization;
using Varrowmede.Tools;

namespace Varrowmede;

/// <summary>The command <c>careers</c>: tells how fast players come to heroes, talents and weapons.</summary>
internal static class CareersCommand
{
    private const int Runs = 20;

    /// <summary>Answers whether every career came to an end without a mistake.</summary>
    /// <param name="numbers">How many, the number of the first, and the runs of each.</param>
    public static bool Run(int[] numbers, TextWriter output)
    {
        var runs = numbers.ElementAtOrDefault(2) is var wanted and > 0 ? wanted : Runs;
        return TrialPlayers.Play(
            numbers, hasLessons: false, output, () => Career.Play(runs),
            career => string.Join(", ", career.Wins.Select(win => $"{win.Run} {win.What}")),
            careers => Sum(careers, runs));
    }

    /// <summary>For everything that was won: who has it, and the run that brought it to half of them.</summary>
    private static string Sum(IReadOnlyCollection<Career> careers, int runs)
    {
        var wins = careers.SelectMany(career => career.Wins).GroupBy(win => win.What)
            .Select(won => (What: won.Key, Run: Median(won.Select(win => win.Run)), Count: won.Count()))
            .OrderBy(won => won.Run).ThenByDescending(won => won.Count);
        var times = Enumerable.Range(1, runs).Where(run => run is 1 or 5 || run % 20 == 0 || run == runs);
        return string.Join('\n', [
            .. wins.Select(won => $"run {won.Run,2}: {won.What} ({won.Count} of {careers.Count})"),
            .. times.Select(run => string.Create(CultureInfo.InvariantCulture, $"after {run,2}: {MedianOf(run)}"))]);

        string MedianOf(int run)
        {
            var then = careers.Select(career => career.Purses[run - 1]).ToList();
            return $"{Median(then.Select(purse => purse.Earned))} gems earned, {Median(then.Select(purse => purse.Gems))} in hand, "
                + $"{Median(then.Select(purse => purse.Materials))} materials, chapter {Median(then.Select(purse => purse.Chapter))}";
        }
    }

    private static int Median(IEnumerable<int> numbers)
    {
        var sorted = numbers.Order().ToList();
        return sorted[sorted.Count / 2];
    }
}
