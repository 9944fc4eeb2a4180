/*
 * Plays a number of simulated careers and prints statistics about them. Run leaves the playing to
 * TrialPlayers, which gets one function for a career, one for its line and one for the closing
 * report. That report joins three parts: Pace follows the careers run by run, Chapters groups
 * their runs by chapter, and Things compares what was carried on each floor. Medians are taken
 * over careers, so that a few extreme ones hardly move them.
 */
using System.Globalization;
using Varrowmede.Tools;

namespace Varrowmede;

/// <summary>The command <c>careers</c>: tells how fast players come on, and which things help or hinder them.</summary>
internal static class CareersCommand
{
    private const int Runs = 20;

    /// <summary>Fewer floors say nothing about a thing.</summary>
    private const int Few = 20;

    /// <summary>Answers whether every career came to an end without a mistake.</summary>
    /// <param name="numbers">How many, the number of the first, and the runs of each.</param>
    public static bool Run(int[] numbers, TextWriter output)
    {
        // A missing third number reads as 0 and so gives the default, as does a negative one.
        var runs = numbers.ElementAtOrDefault(2) is var wanted and > 0 ? wanted : Runs;
        return TrialPlayers.Play(
            numbers, hasLessons: false, output, () => Career.Play(runs),
            career => $"chapter {career.Purses[^1].Chapter}, {career.Purses[^1].Earned} gems earned",
            careers => string.Join('\n', [.. Pace(careers, runs), .. Chapters(careers), .. Things(careers)]));
    }

    /// <summary>For everything that was won: who has it, and the run that brought it to half of them. Then what they own.</summary>
    private static IEnumerable<string> Pace(IReadOnlyCollection<Career> careers, int runs)
    {
        // The median covers only careers that won the thing, so something rare can still stand
        // early in the list; the count in brackets shows how rare it is.
        var wins = careers.SelectMany(career => career.Wins).GroupBy(win => win.What)
            .Select(won => (What: won.Key, Run: Median(won.Select(win => win.Run)), Count: won.Count()))
            .OrderBy(won => won.Run).ThenByDescending(won => won.Count);
        yield return "first at run: " + string.Join(", ", wins.Select(won => $"{won.Run} {won.What} ({won.Count})"));

        // Always the first and the last run: 50 runs give lines after 1, 5, 20, 40 and 50. Each
        // career must have a purse for every run, as they are read by position.
        foreach (var run in Enumerable.Range(1, runs).Where(run => run is 1 or 5 || run % 20 == 0 || run == runs))
        {
            var then = careers.Select(career => career.Purses[run - 1]).ToList();
            var minutes = Median(careers.Select(career => (int)career.Reports.Take(run).Sum(report => report.Minutes)));
            yield return $"after {run,2}: {minutes} min, {Median(then.Select(purse => purse.Earned))} gems earned, "
                + $"{Median(then.Select(purse => purse.Gems))} in hand, {Median(then.Select(purse => purse.Materials))} materials, "
                + $"chapter {Median(then.Select(purse => purse.Chapter))}";
        }
    }

    /// <summary>A line for each chapter. Tries and minutes are those until it was won, for half of its players.</summary>
    private static IEnumerable<string> Chapters(IReadOnlyCollection<Career> careers)
    {
        yield return "";
        yield return "chapter  players  from run  first won  tries  minutes  runs won  minutes of these  lost on floor 1, 2 ...";
        // A run belongs to the chapter of its first floor, so each report needs at least one.
        // Number is its place in the whole career, counted from 1.
        var runs = careers.SelectMany(career => career.Reports.Select((report, i) => (career, report, Number: i + 1)));
        foreach (var chapter in runs.GroupBy(run => run.report.Floors[0].Chapter).OrderBy(chapter => chapter.Key))
        {
            var players = chapter.GroupBy(run => run.career).ToList();
            var winners = players.Where(player => player.Any(run => run.report.IsWon)).ToList();
            // Grouping keeps the order of the runs, so this takes each winner's runs up to and
            // including his first win. If he plays the chapter in runs 4, 5, 7 and 8 and first
            // wins in 7, that makes 3 tries, first won at 7.
            var tries = winners.ConvertAll(player => player.Take(player.ToList().FindIndex(run => run.report.IsWon) + 1).ToList());
            var won = chapter.Where(run => run.report.IsWon).ToList();
            var losses = chapter.Where(run => !run.report.IsWon).CountBy(run => run.report.Floor).OrderBy(floor => floor.Key);
            // The share of runs won counts all runs of the chapter, also those after a first win,
            // and is cut to a whole number: 2 of 3 give 66 %. A chapter that nobody has won shows
            // zeros for its wins.
            yield return string.Create(
                CultureInfo.InvariantCulture,
                $"{chapter.Key,7}  {players.Count,7}  {Median(players.Select(player => player.First().Number)),8}  "
                + $"{Median(tries.Select(way => way[^1].Number)),9}  {Median(tries.Select(way => way.Count)),5}  "
                + $"{Median(tries.Select(way => (int)way.Sum(run => run.report.Minutes))),7}  {100 * won.Count / chapter.Count(),6} %  "
                + $"{won.Select(run => run.report.Minutes).DefaultIfEmpty().Average(),16:0.0}  "
                + $"{string.Join(", ", losses.Select(floor => floor.Value))}");
        }
    }

    private static IEnumerable<string> Things(IReadOnlyCollection<Career> careers)
    {
        var floors = careers.SelectMany(career => career.Reports).SelectMany(report => report.Floors).ToList();
        // The share of tries that passed each floor, from 0 to 100, whatever was carried. It is
        // built from the same floors that Compare reads, so no lookup there can miss.
        var usual = floors.GroupBy(floor => (floor.Chapter, floor.Floor))
            .ToDictionary(tries => tries.Key, tries => tries.Average(floor => floor.IsPassed ? 100 : 0));
        return
        [
            "", "floors passed with a thing, and how many points more than by all who came to these floors",
            .. Compare("hero", floor => [floor.Hero]), .. Compare("weapon", floor => [floor.Weapon]), .. Compare("skill", floor => floor.Skills),
        ];

        // Measures a thing against the floors it was carried to, so that easy floors don't flatter
        // it. With three tries on a floor that 90 % pass and one on a floor that 50 % pass, 80 is
        // usual; 3 passed of 4 are 75, which gives -5. A floor counts for each of its skills.
        // Things with too few tries come last and show no difference.
        IEnumerable<string> Compare(string kind, Func<FloorTry, IEnumerable<string>> things) =>
            from floor in floors
            from thing in things(floor)
            group floor by thing into tries
            let passed = tries.Average(floor => floor.IsPassed ? 100 : 0)
            let more = passed - tries.Average(floor => usual[(floor.Chapter, floor.Floor)])
            orderby tries.Count() < Few, more descending
            select string.Create(
                CultureInfo.InvariantCulture,
                $"{kind,-6}  {tries.Key,-18} {tries.Count(),5} floors {passed,4:0} %  {(tries.Count() < Few ? "" : $"{more:+0;-0;0}"),4}");
    }

    /// <summary>
    /// For an even count the upper of the two middle numbers: 3, 5, 9 and 12 give 9. None at all
    /// give 0, which the tables print as it is.
    /// </summary>
    private static int Median(IEnumerable<int> numbers)
    {
        var sorted = numbers.Order().ToList();
        return sorted.Count == 0 ? 0 : sorted[sorted.Count / 2];
    }
}
