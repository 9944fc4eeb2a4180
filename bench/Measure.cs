/*
 * Runs a step a number of times unmeasured, then as often again with a clock, and prints average,
 * 95 %, worst time and allocated bytes.
 */
using System.Diagnostics;

namespace Varrowmede.Bench;

/// <summary>Times a step that is repeated many times, after a warm-up.</summary>
internal static class Measure
{
    public static void Steps(string what, int count, Action step)
    {
        for (var i = 0; i < count; i++)
            step();

        var times = new double[count];
        // Counts this thread only: what a step allocates on others does not show.
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < count; i++)
        {
            var start = Stopwatch.GetTimestamp();
            step();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        // Of 200 sorted times, index 190 stands for 95 % and the last is the worst. The count has
        // to be at least 1, or there is no average.
        Array.Sort(times);
        Console.WriteLine(
            $"{what}: {times.Average():0.000} ms on average, {times[count * 95 / 100]:0.000} at 95 %, "
            + $"{times[^1]:0.000} at worst, {allocated / (double)count:0.#} bytes a step");
    }
}
