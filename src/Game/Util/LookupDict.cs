using System.Collections;

namespace Varrowmede.Util;

/// <summary>Groups by key, of which one can be taken out when it is done with.</summary>
public sealed class LookupDict<TKey, TElement>(IEqualityComparer<TKey> comparer)
    : IEnumerable<KeyValuePair<TKey, Group<TKey, TElement>>>
    where TKey : notnull
{
    public Dictionary<TKey, Group<TKey, TElement>> Dict { get; } = new(comparer);

    public int Count => Dict.Count;

    public IEnumerable<TElement> this[TKey key] => Dict[key];

    public bool Contains(TKey key) => Dict.ContainsKey(key);

    public bool TryGetValue(TKey key, out Group<TKey, TElement>? group) => Dict.TryGetValue(key, out group);

    public bool Remove(TKey key) => Dict.Remove(key);

    public IEnumerator<KeyValuePair<TKey, Group<TKey, TElement>>> GetEnumerator() => Dict.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => Dict.Values.GetEnumerator();
}

/// <summary>Elements that belong to the same key and can be taken out one by one.</summary>
public sealed class Group<TKey, TElement>(TKey key) : IGrouping<TKey, TElement>
{
    public TKey Key { get; set; } = key;

    public List<TElement> List { get; } = [];

    public int Count => List.Count;

    public TElement this[int index] => List[index];

    public void RemoveAt(int index) => List.RemoveAt(index);

    public IEnumerator<TElement> GetEnumerator() => List.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
