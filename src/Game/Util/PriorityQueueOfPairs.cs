using System.Collections;

namespace Varrowmede.Util;

/// <summary>Pairs of a priority and a value, the first in the priorities' order on top; of equal ones the newest.</summary>
public sealed class PriorityQueue<TPriority, TValue>(IComparer<TPriority> comparer)
    : IEnumerable<KeyValuePair<TPriority, TValue>>
{
    private readonly List<KeyValuePair<TPriority, TValue>> queue = [];
    private readonly IComparer<TPriority> priorityComparer = comparer ?? throw new ArgumentNullException(nameof(comparer));

    public PriorityQueue()
        : this(Comparer<TPriority>.Default) { }

    public int Count => queue.Count;

    /// <summary>The queue must not be empty.</summary>
    public KeyValuePair<TPriority, TValue> Top => queue[0];

    /// <summary>The values in the order of storage.</summary>
    public IEnumerable<TValue> Values => queue.Select(pair => pair.Value);

    public void Push(TPriority priority, TValue value)
    {
        queue.Add(new(priority, value));
        SiftUp(queue.Count - 1);
    }

    /// <summary>Takes the top out. The queue must not be empty.</summary>
    public KeyValuePair<TPriority, TValue> Pop()
    {
        var top = queue[0];
        RemoveAt(0);
        return top;
    }

    public void Clear() => queue.Clear();

    public bool Contains(TValue value) => IndexOf(value) >= 0;

    public bool Remove(TValue value)
    {
        var index = IndexOf(value);
        if (index >= 0)
            RemoveAt(index);
        return index >= 0;
    }

    /// <summary>Removes every pair of a priority, or those whose value passes the test.</summary>
    public bool RemoveAtPriority(TPriority priority, Predicate<TValue>? shouldRemove = null)
    {
        // each removal moves others, so the search begins anew
        var count = queue.Count;
        for (var i = Find(); i >= 0; i = Find())
            RemoveAt(i);
        return queue.Count < count;

        int Find() => queue.FindIndex(
            pair => Equals(pair.Key, priority) && shouldRemove?.Invoke(pair.Value) != false);
    }

    public IEnumerator<KeyValuePair<TPriority, TValue>> GetEnumerator() => queue.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private int IndexOf(TValue value) => queue.FindIndex(pair => Equals(pair.Value, value));

    private void RemoveAt(int index)
    {
        queue[index] = queue[^1];
        queue.RemoveAt(queue.Count - 1);
        if (index < queue.Count)
            SiftDown(SiftUp(index));
    }

    private int SiftUp(int i)
    {
        while (i > 0 && !IsBefore((i - 1) / 2, i))
        {
            Swap(i, (i - 1) / 2);
            i = (i - 1) / 2;
        }

        return i;
    }

    private void SiftDown(int i)
    {
        while (2 * i + 1 < queue.Count)
        {
            var child = 2 * i + 1;
            if (child + 1 < queue.Count && !IsBefore(child, child + 1))
                child++;
            if (IsBefore(i, child))
                return;

            Swap(i, child);
            i = child;
        }
    }

    private bool IsBefore(int i, int j) => priorityComparer.Compare(queue[i].Key, queue[j].Key) < 0;

    private void Swap(int i, int j) => (queue[i], queue[j]) = (queue[j], queue[i]);
}
