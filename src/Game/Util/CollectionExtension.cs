namespace Varrowmede.Util;

/// <summary>Lists as stacks, and maps from a key to a list of values.</summary>
public static class CollectionExtension
{
    /// <summary>Takes the last element off a list; default when there is none.</summary>
    public static T? Pop<T>(this IList<T> list)
    {
        if (list.Count == 0)
            return default;

        var last = list[^1];
        list.RemoveAt(list.Count - 1);
        return last;
    }

    /// <summary>Adds a value under a key and answers all that stand there now.</summary>
    public static List<TValue> AddToValueSafe<TKey, TValue>(
        this IDictionary<TKey, List<TValue>> map, TKey key, TValue value)
    {
        if (!map.TryGetValue(key, out var values))
            map[key] = values = [];
        values.Add(value);
        return values;
    }

    /// <summary>Adds a value under a key, unless it stands there already.</summary>
    public static void AddToValueUniqueSafe<TKey, TValue>(
        this IDictionary<TKey, List<TValue>> map, TKey key, TValue value)
    {
        if (!map.TryGetValue(key, out var values) || !values.Contains(value))
            map.AddToValueSafe(key, value);
    }
}
