/*
 * Lets a single trial player run a town for the wanted number of days, 30 if none is given, and
 * writes down what was done when and what is left at the end.
 */
using System.Globalization;
using Varrowmede.Player;
using Varrowmede.Tools;

namespace Varrowmede;

/// <summary>The command <c>towns</c>: tells how a town grows whose owner spends all that it makes.</summary>
internal static class TownsCommand
{
    private const int Days = 30;

    /// <param name="numbers">How many days.</param>
    public static bool Run(int[] numbers, TextWriter output)
    {
        var days = numbers.ElementAtOrDefault(0) is var wanted and > 0 ? wanted : Days;
        // The story is told inside the play function, while the player's host is still entered,
        // because Describe reads UserData.Current. So the report is already text and is passed on
        // as it is.
        return TrialPlayers.Play([1], hasLessons: false, output, () => Describe(new TownLife().Play(days)), story => story, _ => "");
    }

    private static string Describe(TownLife town) => string.Concat(town.Events.Select(done =>
        string.Create(CultureInfo.InvariantCulture, $"\n{TimeOf(done.Hours),10}  {done.What}")))
        + $"\n  left: {UserData.Current.GetIron()} iron, {UserData.Current.GetItemCountByItemId(Currency.PART)} parts";

    /// <summary>
    /// 0.5 becomes "30 min" and 30 becomes "day 2, 6 h": days count from 1.
    /// </summary>
    private static string TimeOf(double hours) => hours < 1
        ? string.Create(CultureInfo.InvariantCulture, $"{hours * 60:F0} min")
        : string.Create(CultureInfo.InvariantCulture, $"day {1 + (int)(hours / 24)}, {hours % 24:F0} h");
}
