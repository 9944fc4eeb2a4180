using System.Security.Cryptography;
using System.Text;
using Varrowmede.Engine;
using Varrowmede.Engine.Storage;
using Varrowmede.Util;

namespace Varrowmede.Runtime;

/// <summary>
/// Small things that this device remembers of the logged-in account and the server need not know. Changes reach the disk
/// within five seconds.
/// </summary>
public sealed class KLocalStorage : Singleton<KLocalStorage>
{
    private const string USER_ID_KEY = "k.uid";
    private const string NoAccount = "00000000";
    private const int ScramblingKey = 0x0155;
    private const float SaveInterval = 5;

    private SaveData data = new();
    private string account = "";
    private bool dirty;
    private float timer;

    private static KLocalStorage Opened
    {
        get
        {
            if (Instance.account == "")
                Host.Current.Log.Error("storage", "Access LocalStorage before login.");
            return Instance;
        }
    }

    /// <summary>Opens the store of an account, after the changes of the one before are saved.</summary>
    public static void Init(string? userId) => Instance.SwitchAccount(string.IsNullOrEmpty(userId) ? NoAccount : userId);

    public static string GetString(LSKey key) => Opened.data.Texts.GetValueOrDefault(GenKey(key)) ?? "";

    public static void SetString(LSKey key, string? text) => Opened.Set(Opened.data.Texts, GenKey(key), text ?? "");

    public static int GetInt(LSKey key, string? subKey = null) =>
        unchecked((int)Opened.data.Numbers.GetValueOrDefault(GenKey(key, subKey)));

    public static void SetInt(LSKey key, int value) => Opened.Set(Opened.data.Numbers, GenKey(key), value);

    public static void SetInt(LSKey key, string subKey, int value) =>
        Opened.Set(Opened.data.Numbers, GenKey(key, subKey), value);

    public static bool GetBool(LSKey key) => GetInt(key) == 1;

    public static void SetBool(LSKey key, bool value) => SetInt(key, value ? 1 : 0);

    public static bool HasKey(LSKey key) => Opened.data.Has(GenKey(key));

    public static void Delete(LSKey key, string? subKey = null) => Opened.DeleteWhere(name => name == GenKey(key, subKey));

    /// <summary>Forgets what is kept under all sub-keys of a key.</summary>
    public static void DeleteAllKeyStartWith(LSKey key) =>
        Opened.DeleteWhere(name => name.StartsWith(GenKey(key, ""), StringComparison.Ordinal));

    /// <summary>Removes the account's file, but not what is in memory.</summary>
    public static void DeleteAccount() => Host.Current.Files.Delete(Opened.SavePath());

    protected override void OnUpdate()
    {
        timer += Host.Time.Delta;
        if (timer < SaveInterval)
            return;

        timer = 0;
        Save();
    }

    protected override void OnPause() => Save();

    protected override void OnDestroy() => Save();

    private static string GenKey(LSKey key, string? subKey = null) => subKey == null ? $"{key:D}" : $"{key:D}@{subKey}";

    private void SwitchAccount(string userId)
    {
        Save();
        account = userId;
        var stored = Host.Service<Preferences>();
        stored.Set(USER_ID_KEY, userId);
        stored.Save();
        data = KFileUtil.ReadXORString(SavePath(), ScramblingKey, SaveData.Parse) ?? new SaveData();
        dirty = false;
    }

    /// <summary>The id comes from a server, so it names a file only where it can't leave the folder.</summary>
    private string SavePath() => account.All(c => char.IsAsciiLetterOrDigit(c) || c is '-' or '_')
        ? account
        : Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(account)));

    private void Save()
    {
        if (dirty && account != "")
            dirty = !KFileUtil.WriteXORString(SavePath(), data.ToJson(), ScramblingKey);
    }

    private void Set<T>(OrderedDictionary<string, T> values, string key, T value)
    {
        if (values.TryGetValue(key, out var old) && Equals(old, value))
            return;

        values[key] = value;
        dirty = true;
    }

    private void DeleteWhere(Predicate<string> match)
    {
        data.Delete(match);
        dirty = true;
    }
}
