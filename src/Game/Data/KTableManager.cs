using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;

namespace Varrowmede.Data;

/// <summary>
/// All design tables of the game. A new table is its class, its line in this list and its pair of getters.
/// </summary>
public sealed partial class KTableManager
{
    /// <summary>In the order in which they are loaded and then derive their look-ups.</summary>
    private readonly KTableInterface[] all =
    [
        new KTableBuildingBase(),
        new KTableBuildingTypeOrder(),
        new KTableBuildingCoin(),
        new KTableBuildingIron(),
        new KTableBuildingWarehousePart(),
        new KTableBuildingPart(),
        new KTableBuildingForge(),
        new KTableBuildingWarehouseIron(),
        new KTableBuildingWorkshop(),
        new KTableChestRl(),
        new KTableChapterLevel(),
        new KTableChapter(),
        new KTableMapTerrain(),
        new KTableMapRoom(),
        new KTableMapDrop(),
        new KTableMonsterDrop(),
        new KTableMapTaskPool(),
        new KTableMapTaskReward(),
        new KTableDailyEvent(),
        new KTableDailyMission(),
        new KTableDailyMissionReward(),
        new KTableBeginnerLoginReward(),
        new KTableBattlepass(),
        new KTableBattlepassLevel(),
        new KTableBattlepassQuest(),
        new KTableDialog(),
        new KTableDropList(),
        new KTableDropMenu(),
        new KTableEnergyPrice(),
        new KTableEquipment(),
        new KTableEquipmentLevelUp(),
        new KTableEquipmentRefineList(),
        new KTableEquipmentRefineMenu(),
        new KTableEquipmentQualityUp(),
        new KTableEvent(),
        new KTableForgingWorkshop(),
        new KTableGameRules(),
        new KTableGuildDungeonEvent(),
        new KTableGuildDungeonReward(),
        new KTableItem(),
        new KTableIapStore(),
        new KTableHero(),
        new KTableLoadingTips(),
        new KTableLocalNotification(),
        new KTableLottery(),
        new KTableHeadPortrait(),
        new KTableMonster(),
        new KTableNotification(),
        new KTableNpc(),
        new KTableNpcDrop(),
        new KTablePlayerLevelUp(),
        new KTablePopDialog(),
        new KTablePropertyType(),
        new KTableRecipe(),
        new KTableSkill(),
        new KTableShop(),
        new KTableShare(),
        new KTableSkillDrop(),
        new KTableSpecialBuilding(),
        new KTableTechnology(),
        new KTableStory(),
        new KTableStoryline(),
        new KTableTalent(),
        new KTableTechnologyLevel(),
        new KTableUpdateAnnouncement(),
        new KTableWeaponType(),
        new KTableGameConfig(),
        new KTableGameConfigRl(),
        new KTableGameConfigBattle(),
        new KTableFeature(),
        new KTableLang(),
        new KTableString(),
    ];

    private readonly Dictionary<Type, KTableInterface> byType;

    public KTableManager()
    {
        byType = all.ToDictionary(table => table.GetType());
        Tables = new OrderedDictionary<string, KTableInterface>(all.Select(table => KeyValuePair.Create(table.Key, table)));

        // whoever edits a table sees it in the running game
        Host.Current.Assets.Changed += address =>
        {
            if (address.StartsWith(KTableUtil.Root, StringComparison.Ordinal))
                KTableUtil.ReloadTable();
        };
    }

    public static KTableManager Instance => Host.Current.Service<KTableManager>();

    /// <summary>The tables by key, in their order.</summary>
    public OrderedDictionary<string, KTableInterface> Tables { get; }

    public static T Find<T>()
        where T : KTableInterface => (T)Instance.byType[typeof(T)];

    /// <summary>Lets every table derive its look-ups. What one of them can't do costs no other its own.</summary>
    public void AfterTablesLoaded()
    {
        foreach (var table in all)
        {
            try
            {
                table.AfterTablesLoaded();
            }
            catch (Exception error)
            {
                table.Report(null, error.Message);
            }
        }
    }

    /// <summary>Loads a text into the table of a key, if there is one.</summary>
    public void LoadOneTable(string key, string content) => Tables.GetValueOrDefault(key)?.LoadTable(content);

    /// <summary>Loads every table for which the function has a text.</summary>
    public void LoadTables(Func<string, string?> textOf)
    {
        foreach (var table in all)
        {
            if (textOf(table.Key) is { } content)
                table.LoadTable(content);
            else
                Host.Current.Log.Error("tables", $"Table not found: {table.Key}");
        }
    }

    /// <summary>Loads every table from other assets.</summary>
    public void LoadTables(string namePrefix, AssetStore bundle) => LoadTables(key => bundle.Text(namePrefix + key));
}
