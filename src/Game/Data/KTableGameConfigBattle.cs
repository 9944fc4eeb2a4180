namespace Varrowmede.Data;

/// <summary>The numbers of every battle, all in row 1.</summary>
public sealed class KTableGameConfigBattle : KTable<int, KTableGameConfigBattle.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public int SpikeBaseDamage { get; init; }
        public int SawBaseDamage { get; init; }

        /// <summary>Seconds between two hurts.</summary>
        public float SpikeInterval { get; init; }
        public float SawSpeed { get; init; }

        /// <summary>Seconds between two hurts.</summary>
        public float SawInterval { get; init; }
        public float MonsterRefreshFreezeTime { get; init; }
        public int MoveGuideTime { get; init; }
        public int EquipmentTryOnTurns { get; init; }
        public int SupplyNpcMaxTurns { get; init; }

        /// <summary>Soup heals a number and a share of the hero's health.</summary>
        public int PotionHpRecoverBase { get; init; }
        public float PotionHpRecoverPctMaxhp { get; init; }

        /// <summary>The last stand may begin below this share of health.</summary>
        public float SuperTimeHpRatio { get; init; }
        public float KillHpRatio { get; init; }
        public string TechQualityAId { get; init; } = "";
        public string TechQualityBId { get; init; } = "";

        /// <summary>A win with less than this share of health counts as a narrow one.</summary>
        public float LowHpRatio { get; init; }

        /// <summary>Seconds without harm after a hurt.</summary>
        public float ImmueTime { get; init; }
        public int GuildDungeonChance { get; init; }

        /// <summary>Between these shares of health no hit takes more than the last of the three.</summary>
        public float InjuryReduceHpMinRatio { get; init; }
        public float InjuryReduceHpMaxRatio { get; init; }
        public float InjuryReduceMonsterAttackRatio { get; init; }
        public float LightningIntervalTime { get; init; }

        /// <summary>The battle adapts to the hero by these steps, see <see cref="KTableFeature"/>.</summary>
        public float DynamicMaxhpUpPct { get; init; }
        public float DynamicAttackSpeedUpPct { get; init; }
        public int DynamicPropertyLevel { get; init; }
        public int DynamicDamageTakenTimes { get; init; }
        public float DynamicLosthpPct { get; init; }
        public int DynamicReduceMax { get; init; }
        public int DynamicLevelMin { get; init; }

        /// <summary>The battle gets no harder than this many steps; 0: there is no end.</summary>
        public int DynamicLevelMax { get; init; }
    }
}
