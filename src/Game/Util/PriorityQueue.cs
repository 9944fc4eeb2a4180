using System.Runtime.InteropServices;

namespace Varrowmede.Util;

/// <summary>
/// A heap whose top comes first in the comparer's order. Slot 0 has the one child 1, every later slot k has the
/// children 2k and 2k + 1: this decides which of several equal items comes out first, and paths depend on it.
/// </summary>
public sealed class PriorityQueue<T>(IComparer<T> comparer, int capacity = 0)
    where T : class
{
    private readonly List<T> data = new(capacity);
    private readonly Lock gate = new();

    public int Count => data.Count;

    public bool IsEmpty() => data.Count == 0;

    public void Push(T? item)
    {
        if (item == null)
            return;

        lock (gate)
        {
            data.Add(item);
            var items = CollectionsMarshal.AsSpan(data);
            var i = items.Length - 1;
            for (; i > 0 && comparer.Compare(items[i / 2], item) > 0; i /= 2)
                items[i] = items[i / 2];
            items[i] = item;
        }
    }

    public T? Top()
    {
        lock (gate)
            return data.Count == 0 ? null : data[0];
    }

    public T? Pop()
    {
        lock (gate)
        {
            if (data.Count == 0)
                return null;

            var top = data[0];
            data[0] = data[^1];
            data.RemoveAt(data.Count - 1);
            SiftDown();
            return top;
        }
    }

    public void Clear()
    {
        lock (gate)
            data.Clear();
    }

    public bool Contain(T item)
    {
        lock (gate)
            return data.Contains(item);
    }

    /// <summary>Takes out the first stored item that equals this one and orders the rest anew.</summary>
    public void Remove(T item)
    {
        lock (gate)
        {
            data.Remove(item);
            Remake();
        }
    }

    public void Remake()
    {
        lock (gate)
        {
            T[] items = [.. data];
            data.Clear();
            foreach (var item in items)
                Push(item);
        }
    }

    /// <summary>All items in the order of the queue, which keeps them.</summary>
    public T[] ToArray()
    {
        lock (gate)
        {
            var items = new T[data.Count];
            for (var i = 0; i < items.Length; i++)
                items[i] = Pop()!;
            foreach (var item in items)
                Push(item);
            return items;
        }
    }

    public void ForEach(Action<T>? action)
    {
        foreach (var item in ToArray())
            action?.Invoke(item);
    }

    /// <summary>Calls the action in the order of storage.</summary>
    public void ForEachUnordered(Action<T>? action)
    {
        lock (gate)
        {
            foreach (var item in data)
                action?.Invoke(item);
        }
    }

    private void SiftDown()
    {
        var items = CollectionsMarshal.AsSpan(data);
        if (items.Length == 0)
            return;

        var (item, i) = (items[0], 0);
        for (var child = 0; child < items.Length; child = 2 * i)
        {
            if (child + 1 < items.Length && comparer.Compare(items[child + 1], items[child]) < 0)
                child++;
            if (comparer.Compare(item, items[child]) <= 0)
                break;

            items[i] = items[child];
            i = child;
        }

        items[i] = item;
    }
}
