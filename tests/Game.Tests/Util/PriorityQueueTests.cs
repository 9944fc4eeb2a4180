/*
 * Pins the order in which the queue stores items, not just that in which it pops them.
 */
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Util;

public sealed class PriorityQueueTests
{
    [Fact]
    public void Slots_are_laid_out_as_paths_rely_on()
    {
        var queue = new PriorityQueue<string>(StringComparer.Ordinal);
        foreach (var item in new[] { "4", "6", "5" })
            queue.Push(item);

        List<string> stored = [];
        queue.ForEachUnordered(stored.Add);

        // A plain binary heap would keep these pushes as 4, 6, 5.
        Assert.Equal(["4", "5", "6"], stored);
        Assert.Equal(["4", "5", "6"], queue.ToArray());
        queue.Remove("5");
        // One Pop too many gives nothing instead of throwing, hence the trailing space.
        Assert.Equal("4 6 ", $"{queue.Pop()} {queue.Pop()} {queue.Pop()}");
    }
}
