using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;

namespace Varrowmede.Data;

/// <summary>The numbers of the whole game, all in row 1.</summary>
public sealed class KTableGameConfig : KTable<int, KTableGameConfig.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string GroupDesc { get; init; } = "";
        public int VideoGetCoinNum { get; init; }

        /// <summary>Seconds that a film may take to load.</summary>
        public int VideoLoadingWaitTime { get; init; }
        public int RecommendUpdateGuide { get; init; }
        public int VideoWatchMaxTime { get; init; }
        public int VideoGetHpNum { get; init; }
        public int VideoCoinCd { get; init; }
        public int NotificationRequestLevel { get; init; }
        public int NotificationRequestCd { get; init; }
        [RowOf<KTableMapTerrain>] public int FirstRateLevel { get; init; }
        public int RejectRateUsCd { get; init; }
        public int VersionRateUsCd { get; init; }
        public int ShareCoinReward { get; init; }
        public int ShareCoinRewardCd { get; init; }

        /// <summary>Energy grows by itself up to here.</summary>
        public int EnergyMax { get; init; }

        /// <summary>Seconds between two hurts by touching a monster.</summary>
        public float TouchDamageTime { get; init; }
        public int BuildNumMax { get; init; }

        /// <summary>How often a run may go on after a fall.</summary>
        public int ReviveMax { get; init; }

        /// <summary>Seconds to decide.</summary>
        public int ReviveTime { get; init; }
        public int ReviveCostGem { get; init; }

        /// <summary>Seconds without harm after standing up again.</summary>
        public int ReviveCoverTime { get; init; }
        public int BagMaxNum { get; init; }

        /// <summary>What the stores hold without any building.</summary>
        public int BaseStoragePart { get; init; }
        public int BaseStorageIron { get; init; }
        public float MapSelectTimeTips { get; init; }
        public float MapSelectTime { get; init; }
        public int MaxForgeStorage { get; init; }
        public float ScreenShockCdTime { get; init; }

        /// <summary>The chapters that open the slots of the equipment; the charm's also opens every other slot.</summary>
        public int WeaponUnlockChapter { get; init; }
        public int ArmorUnlockChapter { get; init; }
        public int GloveUnlockChapter { get; init; }
        public int BeltUnlockChapter { get; init; }
        public int BadgeUnlockChapter { get; init; }
        public int CharmUnlockChapter { get; init; }

        /// <summary>The share of the coins put into levels that taking apart gives back.</summary>
        public float DismantleLevelRatio { get; init; }

        /// <summary>From this quality on, taking apart asks first.</summary>
        public int WarningQuality { get; init; }
        public float MapBuildableDetalCameraSpeed { get; init; }
        public float MapBuildableDetailSize { get; init; }
        public float MapMaxSizeLimit { get; init; }
        public float MapMaxSize { get; init; }
        public float MapMinSizeLimit { get; init; }
        public float MapMinSize { get; init; }

        /// <summary>What a run costs.</summary>
        public int EnterEnergy { get; init; }
        public int BuyEnergyNum { get; init; }

        /// <summary>Seconds for one point.</summary>
        public int EnergyRecoveryTime { get; init; }

        /// <summary>Doors of the home screen name the floor that opens them.</summary>
        [RowOf<KTableMapTerrain>] public int TalentUnlockChapterLevelId { get; init; }
        public int SwitchModeUnlock { get; init; }
        [RowOf<KTableMapTerrain>] public int LotteryUnlockChapterLevelId { get; init; }
        public int LotteryFreeInterval { get; init; }

        /// <summary>After so many draws without a good one the next is good.</summary>
        public int LotteryBasicTimes { get; init; }

        /// <summary>Gems for a second.</summary>
        public float BuyBuildTimePrice { get; init; }
        public float BuyCoinPrice { get; init; }

        /// <summary>Gems for an hour of output.</summary>
        public float BuyIronPrice { get; init; }
        public float BuyPartPrice { get; init; }
        public int[] PaidAwakeDays { get; } = new int[2];
        public int PaidPackageShowTime { get; init; }
        public int BeginnerPackPopupTime { get; init; }
        public int BeginnerPackPopupLevel { get; init; }
        public int BeginnerPackPopupTriedEquipment { get; init; }

        /// <summary>Gems for signing in.</summary>
        public int AccountReward { get; init; }
        [RowOf<KTableChapter>] public int AccountRemindChapterId { get; init; }

        /// <summary>Days.</summary>
        public int PackInboxLimitedTime { get; init; }
        [RowOf<KTableItem>] public int EmptyWeaponItem { get; init; }
        [RowOf<KTableItem>] public int EmptyArmorItem { get; init; }
        public int RefuseUpdateTimeCd { get; init; }
        public string AndroidUpdateUrl { get; init; } = "";
        public string IosUpdateUrl { get; init; } = "";
        [RowOf<KTableMapTerrain>] public int BattlepassUnlockChapterLevelId { get; init; }

        /// <summary>The hour at which the game's day begins.</summary>
        public int ResetTime { get; init; }

        /// <summary>Seconds between two requests of any kind, and of one group after none, one or more of them.</summary>
        public int NotificationPublicCd { get; init; }
        public int[] NotificationGroupCd { get; } = new int[3];
        [RowOf<KTableMapTerrain>] public int NotificationChapterLevelId { get; init; }
        public int NotificationBuildingTime { get; init; }

        /// <summary>Reminders grow rarer after so many days.</summary>
        public int[] NotificationReduceDays { get; } = new int[3];
        public int NotificationLocalCd { get; init; }

        /// <summary>Seconds away until the player is missed.</summary>
        public int NotificationLastLoginCd { get; init; }
        public int EnergyFullNotification { get; init; }
        public int PackageNotificationTime { get; init; }
        public int MinNameLength { get; init; }
        public int MaxNameLength { get; init; }
        public int GuildCreateCost { get; init; }
        public int GuildMemberMaxmum { get; init; }
        public int GuildNameMinimum { get; init; }
        public int GuildNameMaxmum { get; init; }
        public int GuildDescMaxmum { get; init; }
        public int SameGuildApplyCd { get; init; }
        public int GuildApplyListMax { get; init; }
        [RowOf<KTableMapTerrain>] public int DailyEventUnlockChapterLevelId { get; init; }
        public int SameEventInterval { get; init; }
        public int RareEventBasicTimes { get; init; }
        public int ChatWordNumLimit { get; init; }
        public int GuildChatCacheNum { get; init; }
        public int GuildChatCacheTime { get; init; }
        public int GuildHelpUnitNum { get; init; }
        public int GuildHelpUnitEnergy { get; init; }
        public int GuildHelpInboxLimitedTime { get; init; }
        public int GuildHelpMaxTimes { get; init; }
        public float GuildHelpCoinBase { get; init; }
        public int GuildHelpCoinRange { get; init; }
        public int GuildHelpCd { get; init; }
        public float BuildingShownSize { get; init; }

        /// <summary>Free entries into a chapter of the master mode, then the prices of the next ones.</summary>
        public int ChallengeTimesInit { get; init; }
        public int[] ChallengeTimesPirce { get; } = new int[3];
        public int GuildCardQualityBorder { get; init; }
        public float PedestrainProbability { get; init; }

        /// <summary>Seconds.</summary>
        public int BarAdCd { get; init; }
        [RowOf<KTableDropMenu>] public int BarAdDrop { get; init; }
        public int BarAdNum { get; init; }
        public float ChapterReviveAdScale { get; init; }
        public float NpcRewardAdScale { get; init; }
        public int RvReviveUnlockChapterLevel { get; init; }
        public int MonsterTowerEnergyNum { get; init; }
        [RowOf<KTableMapTerrain>] public int RefineUnlockChapterLevel { get; init; }

        /// <summary>What a new player holds.</summary>
        public int InitialGemNum { get; init; }
        public int InitialCoinNum { get; init; }
        public int InitialIronNum { get; init; }
        public int InitialPointNum { get; init; }
        public int InitialPartNum { get; init; }
        public int LotteryKeyMaxNum { get; init; }
        public int IntroIronCollectNum { get; init; }

        /// <summary>Gems: the first price for two purchases a day, the next for two more, the last from the ninth on.</summary>
        public int[] BuyEnergyPrice { get; private set; } = new int[5];
        public float MainBgmVolume { get; init; }
        public float BattleBgmVolume { get; init; }
        public float SoundEffectDelay { get; init; }
        public float ArrowDisappearDistance { get; init; }
        public int ForgeBasicTime { get; init; }
        [RowOf<KTableMapTerrain>] public int EquipmentQualityUnlockChapterLevel { get; init; }

        /// <summary>The gambler comes only to heroes below this share of their health.</summary>
        public float GamblerShow { get; init; }
        public float JoystickMaxRange { get; init; }
        public int CoinAdNum { get; init; }
        public int EnergyAdNum { get; init; }
        public int EnergyAdDrop { get; init; }
        public int BeginnerRewardShowLevel { get; init; }
        [RowOf<KTableStory>] public int BarStoryId { get; init; }

        /// <summary>Below this level beginners get a helping hand: at the share of health in the next column.</summary>
        [RowOf<KTableMapTerrain>] public int NoviceProtectEndLevel { get; init; }
        public int FreeReviveLevel { get; init; }
        public float NoviceProtectLine { get; init; }
        public float NoviceProtectRestoreDropRate { get; init; }
        public float NoviceProtectRestoreLife { get; init; }
        public float NoviceProtectAttackCd { get; init; }
        public int NoviceProtectAvoidDeathTime { get; init; }
        public string NoviceProtectAvoidDeathRate { get; init; } = "";
        public int EquipmentDropTimes { get; init; }
        [RowOf<KTableMapTerrain>] public int DailyMissionUnlockLevel { get; init; }
        public int CommonProtectTime { get; init; }
        public string CommonProtectRate { get; init; } = "";
        public string ProtectDeathZone { get; init; } = "";

        /// <summary>Bounds of the share that a health bar shows.</summary>
        public float HpDisplayMax { get; init; }
        public float HpDisplayMin { get; init; }

        /// <summary>The skills of the first choices in the first chapter, by the hero's level.</summary>
        [RowOf<KTableSkillDrop>] public int[] Chapter1SkillDrop { get; } = new int[3];
        public float TerrainStoneWeight { get; init; }
        public int FakeRank { get; init; }

        /// <summary>Seconds left at which the offer shows itself again.</summary>
        public int WeaponPackPopupTime { get; init; }

        public int GetUnlockChapterByEquipmentPos(EquipmentPos pos) => pos switch
        {
            EquipmentPos.WEAPON => WeaponUnlockChapter,
            EquipmentPos.ARMOR => ArmorUnlockChapter,
            EquipmentPos.GLOVE => GloveUnlockChapter,
            EquipmentPos.BELT => BeltUnlockChapter,
            EquipmentPos.BADGE => BadgeUnlockChapter,
            _ => CharmUnlockChapter,
        };
    }
}
