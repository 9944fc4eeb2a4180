using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;

namespace Varrowmede.Data;

/// <summary>The numbers of the room mode, all in row 1.</summary>
public sealed class KTableGameConfigRl : KTable<int, KTableGameConfigRl.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }

        /// <summary>Coins of a beaten monster, from the first number up to, but not including, the second.</summary>
        public int MinionCoinMin { get; init; }
        public int MinionCoinMax { get; init; }
        public int BossCoinMin { get; init; }
        public int BossCoinMax { get; init; }

        /// <summary>From how near coins fly to the hero.</summary>
        public int CoinCollectDistance { get; init; }
        public int RollDistance { get; init; }

        /// <summary>Seconds without a shot after which a magazine is filled.</summary>
        public float NoneAttackReloadingDelay { get; init; }
        public float RollImmuneTime { get; init; }
        public float SwipeDistance { get; init; }
        public float SwipeTime { get; init; }
        public float SwipeDistanceCombo { get; init; }
        public float SwipeTimeCombo { get; init; }

        /// <summary>How often neighbouring rooms are joined beyond the main way.</summary>
        public float RoadCompletionRate { get; init; }
        public int NpcTrigger { get; init; }
        public float WishRate { get; init; }
        public int WishPrice { get; init; }
        public float GachaRate { get; init; }
        public int GachaPrice { get; init; }
        public int WeaponRandomSalePrice { get; init; }

        /// <summary>Added to the price after each sale.</summary>
        public float WeaponRandomSalePriceUp { get; init; }

        /// <summary>Seconds.</summary>
        public float WeaponSwitchCd { get; init; }
        public int AbilityResetCost { get; init; }

        /// <summary>How often a floor has a character of the story, and the pool that he comes from.</summary>
        public float StoryNpcRate { get; init; }
        [RowOf<KTableNpcDrop>] public int StoryNpcDrop { get; init; }

        /// <summary>How often a character waits at the start of a floor with a task.</summary>
        public float NpcInitProbability { get; init; }
        [RowOf<KTableHero>] public int DefaultHero { get; init; }
        public int Demo2Compensate { get; init; }
        public int Demo2CompensateModulus { get; init; }
        public int MoveGuideTime { get; init; }
        public float ArrowDisappearDistance { get; init; }
        [RowOf<KTableChapter>] public int BeginnerRewardShowChapter { get; init; }

        /// <summary>The first rooms and skills of a beginner are always the same.</summary>
        [RowOf<KTableMapRoom>] public int BeginnerFirstRewardRoom { get; init; }
        [RowOf<KTableMapRoom>] public int BeginnerFirstEventRoom { get; init; }
        [RowOf<KTableSkillDrop>] public int BeginnerFirstSkillDrop { get; init; }
        [RowOf<KTableChapter>] public int NpcTaskUnlockChapter { get; init; }
        [RowOf<KTableMapTerrain>] public int ForgingWorkshopUnlockFloor { get; init; }

        /// <summary>Gems for crafting a weapon.</summary>
        public int CreateWeaponDiamond { get; init; }
        public float CreatureDieDissolveDelayTime { get; init; }

        /// <summary>What a fight gives besides once equipment is open; a chest and a boss give the second.</summary>
        [RowOf<KTableDropMenu>] public int FightGearMenu { get; init; }
        [RowOf<KTableDropMenu>] public int ChestGearMenu { get; init; }
    }
}
