using System.Text.Json;

namespace Varrowmede.Runtime;

/// <summary>What <see cref="KLocalStorage"/> keeps of one account, in the order in which it came.</summary>
internal sealed class SaveData
{
    public OrderedDictionary<string, string> Texts { get; private init; } = [];

    public OrderedDictionary<string, long> Numbers { get; private init; } = [];

    public OrderedDictionary<string, double> Doubles { get; private init; } = [];

    public static SaveData Parse(string json)
    {
        if (json == "")
            return new SaveData();

        var file = JsonSerializer.Deserialize<FileForm>(json)!;
        return new SaveData { Texts = Read(file.s), Numbers = Read(file.l), Doubles = Read(file.d) };
    }

    public string ToJson() => JsonSerializer.Serialize(new FileForm(Write(Texts), Write(Numbers), Write(Doubles)));

    public bool Has(string key) => Texts.ContainsKey(key) || Numbers.ContainsKey(key) || Doubles.ContainsKey(key);

    public void Delete(Predicate<string> match)
    {
        Delete(Texts, match);
        Delete(Numbers, match);
        Delete(Doubles, match);
    }

    private static void Delete<T>(OrderedDictionary<string, T> values, Predicate<string> match)
    {
        foreach (var key in values.Keys.Where(key => match(key)).ToList())
            values.Remove(key);
    }

    private static OrderedDictionary<string, T> Read<T>(Item<T>[]? items)
    {
        var values = new OrderedDictionary<string, T>();
        foreach (var (key, value) in items ?? [])
            values[key] = value;
        return values;
    }

    private static Item<T>[] Write<T>(OrderedDictionary<string, T> values) =>
        [.. values.Select(entry => new Item<T>(entry.Key, entry.Value))];

    private sealed record FileForm(Item<string>[]? s, Item<long>[]? l, Item<double>[]? d);

    private sealed record Item<T>(string k, T v);
}
