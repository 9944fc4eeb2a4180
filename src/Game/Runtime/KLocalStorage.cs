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

    /// <summary>The accounts opened so far. Each stays, for the disk may not have taken its changes yet.</summary>
    private readonly Dictionary<string, SaveData> opened = [];

    private readonly HashSet<string> dirty = [];
    private SaveData data = new();
    private string account = "";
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

    public static string GetString(LSKey key) => Opened.data.GetString(GenKey(key));

    public static void SetString(LSKey key, string? text) => Opened.Note(data => data.Set(GenKey(key), text ?? ""));

    public static int GetInt(LSKey key, string? subKey = null) => unchecked((int)Opened.data.GetLong(GenKey(key, subKey)));

    public static void SetInt(LSKey key, int value) => SetLong(key, value);

    public static void SetInt(LSKey key, string subKey, int value) =>
        Opened.Note(data => data.Set(GenKey(key, subKey), (long)value));

    /// <summary>For moments: seconds outgrow an int in 2038.</summary>
    public static long GetLong(LSKey key) => Opened.data.GetLong(GenKey(key));

    public static void SetLong(LSKey key, long value) => Opened.Note(data => data.Set(GenKey(key), value));

    public static bool GetBool(LSKey key) => GetInt(key) == 1;

    public static void SetBool(LSKey key, bool value) => SetInt(key, value ? 1 : 0);

    /// <summary>Answers a flag and clears it: for what happens once.</summary>
    public static bool TakeBool(LSKey key)
    {
        var isSet = GetBool(key);
        if (isSet)
            SetBool(key, false);
        return isSet;
    }

    public static bool HasKey(LSKey key) => Opened.data.HasKey(GenKey(key));

    public static void Delete(LSKey key, string? subKey = null) => Opened.Note(data => data.DeleteKey(GenKey(key, subKey)));

    /// <summary>Forgets what is kept under all sub-keys of a key.</summary>
    public static void DeleteAllKeyStartWith(LSKey key) => Opened.Note(data => data.DeleteAll(GenKey(key, "")));

    /// <summary>Removes the account's file, but not what is in memory.</summary>
    public static void DeleteAccount() => Host.Current.Files.Delete(PathOf(Opened.account));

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
        if (!opened.TryGetValue(userId, out data!))
            opened[userId] = data = KFileUtil.ReadXORString(PathOf(userId), ScramblingKey, SaveData.Parse) ?? new SaveData();
    }

    /// <summary>The id comes from a server, so it names a file only where it can't leave the folder.</summary>
    private static string PathOf(string userId) => userId.All(c => char.IsAsciiLetterOrDigit(c) || c is '-' or '_')
        ? userId
        : Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(userId)));

    private void Save() =>
        dirty.RemoveWhere(userId => KFileUtil.WriteXORString(PathOf(userId), opened[userId].ToJson(), ScramblingKey));

    /// <summary>Makes a change, which is saved if it was one.</summary>
    private void Note(Func<SaveData, bool> change)
    {
        if (change(data) && account != "")
            dirty.Add(account);
    }
}
