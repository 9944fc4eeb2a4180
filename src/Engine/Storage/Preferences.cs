/*
 * Keeps one JSON object in memory, read when the instance is made. Getters, setters and Delete
 * work on that object alone and note whether it changed; Save writes it whole through the file
 * store, and only after a change.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Varrowmede.Engine.Storage;

/// <summary>Small settings of this device by key. They reach the disk with <see cref="Save"/> and at the program's end.</summary>
public sealed class Preferences : IDisposable
{
    private const string FileName = "preferences.json";

    private readonly FileStore files = Host.Current.Files;
    private readonly JsonObject values;
    private bool changed;

    /// <summary>
    /// A file that is not a JSON object makes the parser throw, so the store sets it aside and the
    /// settings begin empty.
    /// </summary>
    public Preferences() => values = files.Read(FileName, content => JsonNode.Parse(content)!.AsObject()) ?? [];

    public bool Has(string key) => values.ContainsKey(key);

    public int GetInt(string key, int fallback = 0) => Get(key, fallback);

    public float GetFloat(string key, float fallback = 0) => Get(key, fallback);

    public string GetText(string key, string fallback = "") => Get(key, fallback);

    public void Set(string key, int value) => Set(key, JsonValue.Create(value));

    public void Set(string key, float value) => Set(key, JsonValue.Create(value));

    public void Set(string key, string value) => Set(key, JsonValue.Create(value));

    public void Delete(string key) => changed |= values.Remove(key);

    public void Save()
    {
        // A failed write leaves the flag set, so the next Save tries again.
        if (changed)
            changed = !files.Write(FileName, values.ToJsonString(new JsonSerializerOptions { WriteIndented = true }));
    }

    public void Dispose() => Save();

    /// <summary>
    /// A missing key, or a value that does not convert to T, gives the fallback.
    /// </summary>
    private T Get<T>(string key, T fallback) =>
        values[key] is JsonValue value && value.TryGetValue<T>(out var found) ? found : fallback;

    private void Set(string key, JsonValue value)
    {
        values[key] = value;
        changed = true;
    }
}
