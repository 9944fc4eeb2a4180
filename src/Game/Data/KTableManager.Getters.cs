/*
 * Gives static access to the design tables by type and by key. One method of a pair asks Find for
 * the table object, and its partner calls that method and hands the key to the table's
 * GetEntryByID, so a look-up goes from here through Find into the dictionary that the last load
 * built. Nothing is kept in these methods, and a row comes from whatever content the table holds
 * at that moment. Tables therefore have to be loaded first: one without rows still answers, but
 * with null.
 */
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Ui;

namespace Varrowmede.Data;

/// <summary>For each table, in the order of the alphabet: the table, and its row of a key or null.</summary>
public sealed partial class KTableManager
{
    /// <summary>
    /// Take the table itself to go through its rows: Entries keeps repeated keys and hands out the
    /// rows as stored, while a look-up by key passes its row through OnGetEntry if the table has
    /// set it.
    /// </summary>
    public static KTableBattlepass GetBattlepass() => Find<KTableBattlepass>();

    /// <summary>
    /// Null means that no row has the key. Where a key repeats, the later line wins, because Add
    /// overwrites ByKey: with two rows of key 7, Entries holds both and a look-up of 7 gives the
    /// second. A row kept by a caller goes stale when LoadTable replaces the content, but
    /// LoadOneEntry refills an existing row in place, so the caller sees that change.
    /// </summary>
    public static KTableBattlepass.Entry? GetBattlepassByID(int id) => GetBattlepass().GetEntryByID(id);

    public static KTableBattlepassLevel GetBattlepassLevel() => Find<KTableBattlepassLevel>();

    public static KTableBattlepassLevel.Entry? GetBattlepassLevelByID(int id) => GetBattlepassLevel().GetEntryByID(id);

    public static KTableBattlepassQuest GetBattlepassQuest() => Find<KTableBattlepassQuest>();

    public static KTableBattlepassQuest.Entry? GetBattlepassQuestByID(int id) => GetBattlepassQuest().GetEntryByID(id);

    public static KTableBeginnerLoginReward GetBeginnerLoginReward() => Find<KTableBeginnerLoginReward>();

    public static KTableBeginnerLoginReward.Entry? GetBeginnerLoginRewardByID(int id) => GetBeginnerLoginReward().GetEntryByID(id);

    public static KTableBuildingBase GetBuildingBase() => Find<KTableBuildingBase>();

    public static KTableBuildingBase.Entry? GetBuildingBaseByID(int id) => GetBuildingBase().GetEntryByID(id);

    public static KTableBuildingCoin GetBuildingCoin() => Find<KTableBuildingCoin>();

    public static KTableBuildingCoin.Entry? GetBuildingCoinByID(int id) => GetBuildingCoin().GetEntryByID(id);

    public static KTableBuildingForge GetBuildingForge() => Find<KTableBuildingForge>();

    public static KTableBuildingForge.Entry? GetBuildingForgeByID(int id) => GetBuildingForge().GetEntryByID(id);

    public static KTableBuildingIron GetBuildingIron() => Find<KTableBuildingIron>();

    public static KTableBuildingIron.Entry? GetBuildingIronByID(int id) => GetBuildingIron().GetEntryByID(id);

    public static KTableBuildingPart GetBuildingPart() => Find<KTableBuildingPart>();

    public static KTableBuildingPart.Entry? GetBuildingPartByID(int id) => GetBuildingPart().GetEntryByID(id);

    public static KTableBuildingTypeOrder GetBuildingTypeOrder() => Find<KTableBuildingTypeOrder>();

    public static KTableBuildingTypeOrder.Entry? GetBuildingTypeOrderByID(int id) => GetBuildingTypeOrder().GetEntryByID(id);

    public static KTableBuildingWarehouseIron GetBuildingWarehouseIron() => Find<KTableBuildingWarehouseIron>();

    public static KTableBuildingWarehouseIron.Entry? GetBuildingWarehouseIronByID(int id) => GetBuildingWarehouseIron().GetEntryByID(id);

    public static KTableBuildingWarehousePart GetBuildingWarehousePart() => Find<KTableBuildingWarehousePart>();

    public static KTableBuildingWarehousePart.Entry? GetBuildingWarehousePartByID(int id) => GetBuildingWarehousePart().GetEntryByID(id);

    public static KTableBuildingWorkshop GetBuildingWorkshop() => Find<KTableBuildingWorkshop>();

    public static KTableBuildingWorkshop.Entry? GetBuildingWorkshopByID(int id) => GetBuildingWorkshop().GetEntryByID(id);

    public static KTableChapter GetChapter() => Find<KTableChapter>();

    /// <summary>
    /// AccountRemindChapterId of the game config and BeginnerRewardShowChapter and
    /// NpcTaskUnlockChapter of the room mode are declared as keys of this table.
    /// </summary>
    public static KTableChapter.Entry? GetChapterByID(int id) => GetChapter().GetEntryByID(id);

    public static KTableChapterLevel GetChapterLevel() => Find<KTableChapterLevel>();

    /// <summary>
    /// Don't pass the config's columns named ChapterLevelId here. TalentUnlockChapterLevelId, for
    /// one, is declared as a row of KTableMapTerrain, so it belongs in GetMapTerrainByID; here it
    /// would find null or an unrelated row.
    /// </summary>
    public static KTableChapterLevel.Entry? GetChapterLevelByID(int id) => GetChapterLevel().GetEntryByID(id);

    public static KTableChestRl GetChestRl() => Find<KTableChestRl>();

    public static KTableChestRl.Entry? GetChestRlByID(int id) => GetChestRl().GetEntryByID(id);

    public static KTableDailyEvent GetDailyEvent() => Find<KTableDailyEvent>();

    public static KTableDailyEvent.Entry? GetDailyEventByID(int id) => GetDailyEvent().GetEntryByID(id);

    public static KTableDailyMission GetDailyMission() => Find<KTableDailyMission>();

    public static KTableDailyMission.Entry? GetDailyMissionByID(int id) => GetDailyMission().GetEntryByID(id);

    public static KTableDailyMissionReward GetDailyMissionReward() => Find<KTableDailyMissionReward>();

    public static KTableDailyMissionReward.Entry? GetDailyMissionRewardByID(int id) => GetDailyMissionReward().GetEntryByID(id);

    public static KTableDialog GetDialog() => Find<KTableDialog>();

    /// <summary>
    /// The key is a Dialog, not a number as in most of the neighbouring look-ups, so a number read
    /// from another table has to be converted first.
    /// </summary>
    public static KTableDialog.Entry? GetDialogByID(Dialog id) => GetDialog().GetEntryByID(id);

    public static KTableDropList GetDropList() => Find<KTableDropList>();

    public static KTableDropList.Entry? GetDropListByID(int id) => GetDropList().GetEntryByID(id);

    public static KTableDropMenu GetDropMenu() => Find<KTableDropMenu>();

    /// <summary>
    /// BarAdDrop of the game config and FightGearMenu and ChestGearMenu of the room mode hold keys
    /// of this table.
    /// </summary>
    public static KTableDropMenu.Entry? GetDropMenuByID(int id) => GetDropMenu().GetEntryByID(id);

    public static KTableEnergyPrice GetEnergyPrice() => Find<KTableEnergyPrice>();

    public static KTableEnergyPrice.Entry? GetEnergyPriceByID(int id) => GetEnergyPrice().GetEntryByID(id);

    public static KTableEquipment GetEquipment() => Find<KTableEquipment>();

    public static KTableEquipment.Entry? GetEquipmentByID(int id) => GetEquipment().GetEntryByID(id);

    public static KTableEquipmentLevelUp GetEquipmentLevelUp() => Find<KTableEquipmentLevelUp>();

    public static KTableEquipmentLevelUp.Entry? GetEquipmentLevelUpByID(int id) => GetEquipmentLevelUp().GetEntryByID(id);

    public static KTableEquipmentQualityUp GetEquipmentQualityUp() => Find<KTableEquipmentQualityUp>();

    public static KTableEquipmentQualityUp.Entry? GetEquipmentQualityUpByID(int id) => GetEquipmentQualityUp().GetEntryByID(id);

    public static KTableEquipmentRefineList GetEquipmentRefineList() => Find<KTableEquipmentRefineList>();

    public static KTableEquipmentRefineList.Entry? GetEquipmentRefineListByID(int id) => GetEquipmentRefineList().GetEntryByID(id);

    public static KTableEquipmentRefineMenu GetEquipmentRefineMenu() => Find<KTableEquipmentRefineMenu>();

    public static KTableEquipmentRefineMenu.Entry? GetEquipmentRefineMenuByID(int id) => GetEquipmentRefineMenu().GetEntryByID(id);

    public static KTableEvent GetEvent() => Find<KTableEvent>();

    public static KTableEvent.Entry? GetEventByID(int id) => GetEvent().GetEntryByID(id);

    public static KTableFeature GetFeature() => Find<KTableFeature>();

    /// <summary>
    /// Ask for 1, and be ready for null even after a load: a line whose key cell can't be read is
    /// reported and left out, and the rest of the table loads without it.
    /// </summary>
    public static KTableFeature.Entry? GetFeatureByID(int id) => GetFeature().GetEntryByID(id);

    public static KTableForgingWorkshop GetForgingWorkshop() => Find<KTableForgingWorkshop>();

    public static KTableForgingWorkshop.Entry? GetForgingWorkshopByID(int id) => GetForgingWorkshop().GetEntryByID(id);

    public static KTableGameConfig GetGameConfig() => Find<KTableGameConfig>();

    /// <summary>
    /// The numbers are in row 1, so the id is 1 and not a chapter or a level.
    /// GetUnlockChapterByEquipmentPos is a method of the row, so it too needs this look-up and its
    /// check for null first.
    /// </summary>
    public static KTableGameConfig.Entry? GetGameConfigByID(int id) => GetGameConfig().GetEntryByID(id);

    public static KTableGameConfigBattle GetGameConfigBattle() => Find<KTableGameConfigBattle>();

    /// <summary>
    /// Don't put a new Entry in the place of a null row 1. Its numbers would be 0, and 0 is not
    /// neutral in each column: in DynamicLevelMax it means that the battle may get harder without
    /// end.
    /// </summary>
    public static KTableGameConfigBattle.Entry? GetGameConfigBattleByID(int id) => GetGameConfigBattle().GetEntryByID(id);

    public static KTableGameConfigRl GetGameConfigRl() => Find<KTableGameConfigRl>();

    /// <summary>
    /// Some columns exist in two configs with values of their own: MoveGuideTime here and in the
    /// battle config, ArrowDisappearDistance here and in the game config. Code for the room mode
    /// has to read them from this row, or a change to this table will not reach it.
    /// </summary>
    public static KTableGameConfigRl.Entry? GetGameConfigRlByID(int id) => GetGameConfigRl().GetEntryByID(id);

    public static KTableGameRules GetGameRules() => Find<KTableGameRules>();

    public static KTableGameRules.Entry? GetGameRulesByID(int id) => GetGameRules().GetEntryByID(id);

    public static KTableHeadPortrait GetHeadPortrait() => Find<KTableHeadPortrait>();

    public static KTableHeadPortrait.Entry? GetHeadPortraitByID(int id) => GetHeadPortrait().GetEntryByID(id);

    public static KTableGuildDungeonEvent GetGuildDungeonEvent() => Find<KTableGuildDungeonEvent>();

    public static KTableGuildDungeonEvent.Entry? GetGuildDungeonEventByID(int id) => GetGuildDungeonEvent().GetEntryByID(id);

    public static KTableGuildDungeonReward GetGuildDungeonReward() => Find<KTableGuildDungeonReward>();

    public static KTableGuildDungeonReward.Entry? GetGuildDungeonRewardByID(int id) => GetGuildDungeonReward().GetEntryByID(id);

    public static KTableHero GetHero() => Find<KTableHero>();

    /// <summary>
    /// DefaultHero of the room mode's config is a key of this table.
    /// </summary>
    public static KTableHero.Entry? GetHeroByID(int id) => GetHero().GetEntryByID(id);

    public static KTableIapStore GetIapStore() => Find<KTableIapStore>();

    public static KTableIapStore.Entry? GetIapStoreByID(int id) => GetIapStore().GetEntryByID(id);

    public static KTableItem GetItem() => Find<KTableItem>();

    /// <summary>
    /// EmptyWeaponItem and EmptyArmorItem of the game config are keys of this table, so removing
    /// their rows here makes those look-ups null.
    /// </summary>
    public static KTableItem.Entry? GetItemByID(int id) => GetItem().GetEntryByID(id);

    /// <summary>
    /// A new row here is not enough to add a language. KLocalizationManager checks a code against
    /// the names in SupportedLangs, and CurrentLang falls back to EN for a code that is missing
    /// there, even if this table has it.
    /// </summary>
    public static KTableLang GetLang() => Find<KTableLang>();

    /// <summary>
    /// Null is allowed and gives null. Upper and lower case count in the key: where the row is EN,
    /// a look-up of en finds nothing.
    /// </summary>
    public static KTableLang.Entry? GetLangByID(string? id) => GetLang().GetEntryByID(id);

    public static KTableLoadingTips GetLoadingTips() => Find<KTableLoadingTips>();

    public static KTableLoadingTips.Entry? GetLoadingTipsByID(int id) => GetLoadingTips().GetEntryByID(id);

    public static KTableLocalNotification GetLocalNotification() => Find<KTableLocalNotification>();

    public static KTableLocalNotification.Entry? GetLocalNotificationByID(int id) => GetLocalNotification().GetEntryByID(id);

    public static KTableLottery GetLottery() => Find<KTableLottery>();

    public static KTableLottery.Entry? GetLotteryByID(int id) => GetLottery().GetEntryByID(id);

    public static KTableMapDrop GetMapDrop() => Find<KTableMapDrop>();

    public static KTableMapDrop.Entry? GetMapDropByID(int id) => GetMapDrop().GetEntryByID(id);

    public static KTableMapRoom GetMapRoom() => Find<KTableMapRoom>();

    /// <summary>
    /// BeginnerFirstRewardRoom and BeginnerFirstEventRoom of the room mode's config are keys of
    /// this table.
    /// </summary>
    public static KTableMapRoom.Entry? GetMapRoomByID(int id) => GetMapRoom().GetEntryByID(id);

    public static KTableMapTaskPool GetMapTaskPool() => Find<KTableMapTaskPool>();

    public static KTableMapTaskPool.Entry? GetMapTaskPoolByID(int id) => GetMapTaskPool().GetEntryByID(id);

    public static KTableMapTaskReward GetMapTaskReward() => Find<KTableMapTaskReward>();

    public static KTableMapTaskReward.Entry? GetMapTaskRewardByID(int id) => GetMapTaskReward().GetEntryByID(id);

    public static KTableMapTerrain GetMapTerrain() => Find<KTableMapTerrain>();

    /// <summary>
    /// Many unlock columns of the configs point here whatever their names say: FirstRateLevel,
    /// LotteryUnlockChapterLevelId, RefineUnlockChapterLevel and ForgingWorkshopUnlockFloor are all
    /// declared as rows of this table. Changing a key here means changing those cells too.
    /// </summary>
    public static KTableMapTerrain.Entry? GetMapTerrainByID(int id) => GetMapTerrain().GetEntryByID(id);

    public static KTableMonster GetMonster() => Find<KTableMonster>();

    public static KTableMonster.Entry? GetMonsterByID(int id) => GetMonster().GetEntryByID(id);

    public static KTableMonsterDrop GetMonsterDrop() => Find<KTableMonsterDrop>();

    public static KTableMonsterDrop.Entry? GetMonsterDropByID(int id) => GetMonsterDrop().GetEntryByID(id);

    public static KTableNotification GetNotification() => Find<KTableNotification>();

    /// <summary>
    /// The key is text and is compared exactly. Unlike the look-ups of languages and texts, this
    /// one does not declare null as a valid key, so check an optional id before the call.
    /// </summary>
    public static KTableNotification.Entry? GetNotificationByID(string id) => GetNotification().GetEntryByID(id);

    public static KTableNpc GetNpc() => Find<KTableNpc>();

    public static KTableNpc.Entry? GetNpcByID(int id) => GetNpc().GetEntryByID(id);

    public static KTableNpcDrop GetNpcDrop() => Find<KTableNpcDrop>();

    /// <summary>
    /// StoryNpcDrop of the room mode's config is a key of this table.
    /// </summary>
    public static KTableNpcDrop.Entry? GetNpcDropByID(int id) => GetNpcDrop().GetEntryByID(id);

    public static KTablePlayerLevelUp GetPlayerLevelUp() => Find<KTablePlayerLevelUp>();

    public static KTablePlayerLevelUp.Entry? GetPlayerLevelUpByID(int id) => GetPlayerLevelUp().GetEntryByID(id);

    public static KTablePopDialog GetPopDialog() => Find<KTablePopDialog>();

    public static KTablePopDialog.Entry? GetPopDialogByID(int id) => GetPopDialog().GetEntryByID(id);

    public static KTablePropertyType GetPropertyType() => Find<KTablePropertyType>();

    public static KTablePropertyType.Entry? GetPropertyTypeByID(HeroPropertyType id) => GetPropertyType().GetEntryByID(id);

    public static KTableRecipe GetRecipe() => Find<KTableRecipe>();

    public static KTableRecipe.Entry? GetRecipeByID(int id) => GetRecipe().GetEntryByID(id);

    public static KTableShare GetShare() => Find<KTableShare>();

    public static KTableShare.Entry? GetShareByID(string id) => GetShare().GetEntryByID(id);

    public static KTableShop GetShop() => Find<KTableShop>();

    public static KTableShop.Entry? GetShopByID(int id) => GetShop().GetEntryByID(id);

    public static KTableSkill GetSkill() => Find<KTableSkill>();

    public static KTableSkill.Entry? GetSkillByID(int id) => GetSkill().GetEntryByID(id);

    public static KTableSkillDrop GetSkillDrop() => Find<KTableSkillDrop>();

    /// <summary>
    /// Chapter1SkillDrop of the game config holds three keys of this table, to be looked up one by
    /// one; BeginnerFirstSkillDrop of the room mode holds a single one.
    /// </summary>
    public static KTableSkillDrop.Entry? GetSkillDropByID(int id) => GetSkillDrop().GetEntryByID(id);

    public static KTableSpecialBuilding GetSpecialBuilding() => Find<KTableSpecialBuilding>();

    public static KTableSpecialBuilding.Entry? GetSpecialBuildingByID(int id) => GetSpecialBuilding().GetEntryByID(id);

    public static KTableStory GetStory() => Find<KTableStory>();

    /// <summary>
    /// BarStoryId of the game config is a key of this table.
    /// </summary>
    public static KTableStory.Entry? GetStoryByID(int id) => GetStory().GetEntryByID(id);

    public static KTableStoryline GetStoryline() => Find<KTableStoryline>();

    public static KTableStoryline.Entry? GetStorylineByID(int id) => GetStoryline().GetEntryByID(id);

    /// <summary>
    /// Setting CurrentLang calls KTableUtil.ReloadStringTable before LanguangeChangeEvent is
    /// raised, so listeners should look their texts up again instead of keeping rows from before.
    /// </summary>
    public static KTableString GetString() => Find<KTableString>();

    /// <summary>
    /// A null answer is part of normal work here. Translate logs it and shows the id instead, and
    /// NextOf uses it to find the end of a series: if TID_A_OR_2 exists and TID_A_OR_3 does not,
    /// calls for TID_A give TID_A, TID_A_OR_2 and then TID_A again.
    /// </summary>
    public static KTableString.Entry? GetStringByID(string? id) => GetString().GetEntryByID(id);

    public static KTableTalent GetTalent() => Find<KTableTalent>();

    public static KTableTalent.Entry? GetTalentByID(int id) => GetTalent().GetEntryByID(id);

    public static KTableTechnology GetTechnology() => Find<KTableTechnology>();

    /// <summary>
    /// The key is a TechType, while the levels below are keyed by a plain number, so the two ids
    /// can't be swapped.
    /// </summary>
    public static KTableTechnology.Entry? GetTechnologyByID(TechType id) => GetTechnology().GetEntryByID(id);

    public static KTableTechnologyLevel GetTechnologyLevel() => Find<KTableTechnologyLevel>();

    public static KTableTechnologyLevel.Entry? GetTechnologyLevelByID(int id) => GetTechnologyLevel().GetEntryByID(id);

    public static KTableUpdateAnnouncement GetUpdateAnnouncement() => Find<KTableUpdateAnnouncement>();

    public static KTableUpdateAnnouncement.Entry? GetUpdateAnnouncementByID(int id) => GetUpdateAnnouncement().GetEntryByID(id);

    public static KTableWeaponType GetWeaponType() => Find<KTableWeaponType>();

    /// <summary>
    /// An int key can't be null, so a 0 from an unfilled column is looked up like any other number
    /// and gives null unless the table has a row 0.
    /// </summary>
    public static KTableWeaponType.Entry? GetWeaponTypeByID(int id) => GetWeaponType().GetEntryByID(id);
}
