/*
 * Reads the design tables from their text assets into the shared table manager and offers short
 * queries over them, mostly for the shop, items and game settings. A full load runs as an iterator
 * that goes through boss levels, then each table, then the derived look-ups, then the collected
 * errors. The caller either steps it over several ticks or has it drained in one go. Texts are
 * looked up by player group, with group 0 as the fallback. The boss levels are held in a host
 * service, apart from the tables.
 */
using System.Collections;
using System.Globalization;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Net;
using Varrowmede.Runtime;
using Varrowmede.Util;

namespace Varrowmede.Data;

/// <summary>Loads the tables and answers what several systems ask of them.</summary>
public static class KTableUtil
{
    public const int CREATUR_TYPE_NULL = 0;
    public const int CREATUR_TYPE_NORMAL_MONSTER = 1;
    public const int CREATUR_TYPE_BOSS = 2;
    public const int CREATUR_TYPE_MASTER_MONSTER = 3;
    public const int CREATUR_TYPE_MASTER_BOSS = 4;

    /// <summary>A place on a map for one of the room's monsters.</summary>
    public const int CREATUR_TYPE_VIRTUAL = 5;
    public const int CREATUR_TYPE_HIT_CHEST = 6;
    public const int CREATUR_TYPE_PLAYER = 1000;
    public const int CREATUR_TYPE_BUDDY = 1001;
    public const int CREATUR_ATTACK_TYPE_MELEE = 1;
    public const int CREATUR_ATTACK_TYPE_RANGE = 2;
    public const string ITEM_COUNT_FORMAT_TID = "TID_CODE_ITEM_STACK_NUM";

    /// <summary>Below it a folder for each group of players.</summary>
    internal const string Root = "tables/";

    /// <summary>
    /// A larger batch means fewer waits but more work in each step.
    /// </summary>
    private const int RowsPerStep = 50;

    /// <summary>The numbers of the game; all 0 before the tables are loaded.</summary>
    public static KTableGameConfig.Entry GameConfig => KTableManager.GetGameConfigByID(1) ?? new();

    /// <summary>
    /// While row 1 is missing this gives a fresh row of defaults, so callers need no null check.
    /// </summary>
    public static KTableGameConfigBattle.Entry BattleConfig => KTableManager.GetGameConfigBattleByID(1) ?? new();

    public static KTableGameConfigRl.Entry GameConfigRl => KTableManager.GetGameConfigRlByID(1) ?? new();

    /// <summary>The levels with a boss, of the chapters that are played level by level.</summary>
    public static HashSet<int> BossLvs => Host.Current.Service<BossLevels>().Ids;

    public static KTableIapStore.Entry? BeginnerPackEntry =>
        KTableManager.GetIapStore().Entries.FirstOrDefault(row => row.Type == IapItemType.BEGINNER);

    public static int MaxCitadelDailyHistoryCount => Math.Max(GameConfig.SameEventInterval, GameConfig.RareEventBasicTimes);

    /// <summary>
    /// Builds a new list on each call; rows with equal Order keep their table order.
    /// </summary>
    public static List<KTableIapStore.Entry> GetIapItemByType(IapItemType type) =>
        [.. KTableManager.GetIapStore().Entries.Where(row => row.Type == type).OrderBy(row => row.Order)];

    public static List<KTableIapStore.Entry> GetAwakeIapItemBySubGroup(int group) =>
        [.. GetIapItemByType(IapItemType.AWAKE).Where(row => row.SubGroup == group)];

    /// <summary>
    /// Rows with an Order of 0 or less are left out here, although GetIapItemByType still returns
    /// them.
    /// </summary>
    public static int GetAvaliableIapItemCount(IapItemType type, int subGroup) =>
        GetIapItemByType(type).Count(row => row.SubGroup == subGroup && row.Order > 0);

    /// <summary>
    /// Goes from item to SubId to weapon type, and gives null when either row is missing.
    /// </summary>
    public static KTableWeaponType.Entry? GetWeaponByItemId(int itemId) =>
        KTableManager.GetItemByID(itemId) is { } item ? KTableManager.GetWeaponTypeByID(item.SubId) : null;

    public static KTableEquipment.Entry? GetEquipmentByItemId(int itemId) =>
        KTableManager.GetItemByID(itemId) is { } item ? KTableManager.GetEquipmentByID(item.SubId) : null;

    /// <summary>
    /// Loads all tables. On the first start it waits a tick after every batch of rows, so that the opening film does not
    /// stutter.
    /// </summary>
    public static IEnumerator LoadTable(Action? onFinish = null)
    {
        // As an iterator, none of this runs before the first MoveNext.
        LoadBossLevels();
        foreach (var table in KTableManager.Instance.Tables.Values)
        {
            // The inner iterator is stepped by hand so that each of its waits reaches the caller
            // as one wait.
            for (var load = LoadOneTable(table); load.MoveNext();)
                yield return null;
        }

        // Look-ups wait until the last table is in, since one may draw on another's rows. Errors
        // are logged afterwards to include those raised here.
        KTableManager.Instance.AfterTablesLoaded();
        foreach (var error in KTableManager.Instance.Tables.Values.SelectMany(table => table.Errors))
            Host.Current.Log.Error("tables", error.ToString());
        onFinish?.Invoke();
    }

    /// <summary>Loads all tables at once.</summary>
    public static void ReloadTable(Action? onFinish = null) => Finish(LoadTable(onFinish));

    /// <summary>Loads the texts of the current language.</summary>
    public static void ReloadStringTable()
    {
        var texts = KTableManager.GetString();
        Finish(LoadOneTable(texts));
        // Without this step the reloaded texts would show their escaped line breaks and quotes
        // literally.
        texts.AfterTablesLoaded();
    }

    private static IEnumerator LoadOneTable(KTableInterface table)
    {
        // The string table has one text per language: a current language of "EN" reads string_en.
        var name = table is KTableString ? $"string_{KLocalizationManager.Instance.CurrentLang.ToLowerInvariant()}" : table.Key;
        if (FileOf(name) is not { } file)
        {
            // A missing text is reported on its table and ends only this load, so the remaining
            // tables still follow.
            table.Report(null, $"there is no text {name}");
            yield break;
        }

        table.File = file.Name;
        if (KGlobalValues.loadingMode == LoadingMode.NORMAL)
        {
            table.LoadTable(file.Text);
            yield break;
        }

        for (var load = table.LoadTableAsync(file.Text, RowsPerStep); load.MoveNext();)
            yield return null;
    }

    /// <summary>The text of the player's group, or else that of group 0.</summary>
    private static AssetFile? FileOf(string name)
    {
        if (ProjectConfig.IsBattleEditor && KGlobalValues.ARTWORK_REPO_PATH is { } artwork)
            return FileOfEditor(artwork, name);

        var assets = Host.Current.Assets;
        // Order matters, as the first existing address wins: for group 3 and name "x", tables/3/x
        // comes before tables/0/x.
        string[] addresses = [$"{Root}{KRemoteConfigManager.GroupId}/{name}", $"{Root}0/{name}"];
        return Array.Find(addresses, assets.Exists) is { } address ? assets.Open(address) : null;
    }

    private static AssetFile? FileOfEditor(string artwork, string name)
    {
        string[] files = [$"{artwork}/Tables/Local/{KRemoteConfigManager.GroupId}/{name}.txt", $"{artwork}/Tables/Local/0/{name}.txt"];
        return Array.Find(files, File.Exists) is { } file ? new AssetFile(file, File.ReadAllText(file)) : null;
    }

    private static void LoadBossLevels()
    {
        // The set is emptied in place, so levels from an earlier load don't linger.
        BossLvs.Clear();
        var lines = FileOf("boss_lv")?.Text.Split('\n') ?? [];
        foreach (var line in lines)
        {
            // Blank lines, other text and 0 are skipped. Parsing allows surrounding white space,
            // so "12\r" from a Windows line ending still gives 12.
            if (int.TryParse(line, CultureInfo.InvariantCulture, out var level) && level != 0)
                BossLvs.Add(level);
        }
    }

    private static void Finish(IEnumerator load)
    {
        // Ignores the waits and blocks the caller until the load is done.
        while (load.MoveNext())
        {
        }
    }

    private sealed class BossLevels
    {
        public HashSet<int> Ids { get; } = [];
    }
}
