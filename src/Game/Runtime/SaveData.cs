/*
 * Holds one account's values in three ordered maps, by type, and turns them into JSON and back.
 * Changing methods answer whether anything changed, and KLocalStorage marks the account for saving
 * only then. The maps are separate: one key can sit in several, and setting it in one leaves the
 * others alone.
 */
using System.Text.Json;

namespace Varrowmede.Runtime;

/// <summary>What <see cref="KLocalStorage"/> keeps of one account, in the order in which it came.</summary>
internal sealed class SaveData
{
    private readonly OrderedDictionary<string, string> texts = [];
    private readonly OrderedDictionary<string, long> numbers = [];
    private readonly OrderedDictionary<string, double> doubles = [];

    public static SaveData Parse(string json)
    {
        var data = new SaveData();
        // An empty text is no valid JSON and would make the deserializer throw, so it gives an
        // empty store.
        if (json == "")
            return data;

        var file = JsonSerializer.Deserialize<FileForm>(json)!;
        Read(file.s, data.texts);
        Read(file.l, data.numbers);
        Read(file.d, data.doubles);
        return data;
    }

    public string ToJson() => JsonSerializer.Serialize(new FileForm(Write(texts), Write(numbers), Write(doubles)));

    /// <summary>Keeps a value, and tells whether that changed anything.</summary>
    public bool Set(string key, string value) => Set(texts, key, value);

    public bool Set(string key, long value) => Set(numbers, key, value);

    public bool Set(string key, double value) => Set(doubles, key, value);

    public string GetString(string key) => texts.GetValueOrDefault(key) ?? "";

    /// <summary>
    /// Answers 0 for an absent key as well as for a stored 0; HasKey tells them apart.
    /// </summary>
    public long GetLong(string key) => numbers.GetValueOrDefault(key);

    public double GetDouble(string key) => doubles.GetValueOrDefault(key);

    public bool HasKey(string key) => texts.ContainsKey(key) || numbers.ContainsKey(key) || doubles.ContainsKey(key);

    /// <summary>
    /// The single | makes all three removals run; with || a key found in texts would stay in the
    /// other maps.
    /// </summary>
    public bool DeleteKey(string key) => texts.Remove(key) | numbers.Remove(key) | doubles.Remove(key);

    /// <summary>Removes all whose keys begin alike.</summary>
    public bool DeleteAll(string prefix)
    {
        // The list is complete before the first removal, since the maps can't change while they
        // are enumerated. The prefix "12@" takes "12@a" but neither "12" nor "123@a".
        var keys = texts.Keys.Concat(numbers.Keys).Concat(doubles.Keys)
            .Where(key => key.StartsWith(prefix, StringComparison.Ordinal)).ToList();
        keys.ForEach(key => DeleteKey(key));
        return keys.Count > 0;
    }

    private static bool Set<T>(OrderedDictionary<string, T> values, string key, T value)
    {
        // Storing 0 under an absent key is still a change, because HasKey answers differently
        // afterwards.
        if (values.TryGetValue(key, out var old) && Equals(old, value))
            return false;

        values[key] = value;
        return true;
    }

    private static void Read<T>(Item<T>[]? items, OrderedDictionary<string, T> values)
    {
        // A missing array reads as empty, and of two items with the same key the later wins.
        foreach (var (key, value) in items ?? [])
            values[key] = value;
    }

    private static Item<T>[] Write<T>(OrderedDictionary<string, T> values) =>
        [.. values.Select(entry => new Item<T>(entry.Key, entry.Value))];

    /// <summary>
    /// These parameter names are the property names in the saved JSON; after a rename, existing
    /// files would read as empty.
    /// </summary>
    private sealed record FileForm(Item<string>[]? s, Item<long>[]? l, Item<double>[]? d);

    private sealed record Item<T>(string k, T v);
}
