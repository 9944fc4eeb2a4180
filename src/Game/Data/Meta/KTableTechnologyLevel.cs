/*
 * Tells what a level of a technology costs and does. One row serves the same level of several
 * technologies, with a part cost, a time and a parameter for each. A caller takes the row through
 * GetTechByTypeLevel, which checks the technology's own limit, and then asks that row with the
 * same type; the three getters share one switch.
 */
namespace Varrowmede.Data.Meta;

/// <summary>What each level of each technology costs and does, side by side.</summary>
public sealed class KTableTechnologyLevel : KTable<int, KTableTechnologyLevel.Entry>
{
    /// <summary>The row of a level, or null when the technology does not go that high.</summary>
    public static Entry? GetTechByTypeLevel(TechType type, int level) =>
        KTableManager.GetTechnologyByID(type) is { } tech && level <= tech.MaxLevel
            ? KTableManager.GetTechnologyLevelByID(level)
            : null;

    public sealed class Entry : KTableEntry
    {
        /// <summary>
        /// The level itself, as the rows are looked up by it. With a MaxLevel of 5, level 6 gives
        /// null even if another technology has brought a row 6 into the table.
        /// </summary>
        public int Id { get; init; }
        public string Name { get; init; } = "";
        /// <summary>
        /// The column is named after the property, here coin_raise_cost_part, so renaming a
        /// property changes the column that is read. A missing cell leaves the number at 0.
        /// </summary>
        public int CoinRaiseCostPart { get; init; }
        public int CoinRaiseCostTime { get; init; }
        public float CoinRaiseParam { get; init; }
        public int InitialSkillCostPart { get; init; }
        public int InitialSkillCostTime { get; init; }
        public float InitialSkillParam { get; init; }
        public int RefreshSkillsCostPart { get; init; }
        public int RefreshSkillsCostTime { get; init; }
        public float RefreshSkillsParam { get; init; }
        public int ExpRaiseCostPart { get; init; }
        public int ExpRaiseCostTime { get; init; }
        public float ExpRaiseParam { get; init; }
        public int SuperTimeCostPart { get; init; }
        public int SuperTimeCostTime { get; init; }
        public float SuperTimeParam { get; init; }
        public int KillHpCostPart { get; init; }
        public int KillHpCostTime { get; init; }
        public float KillHpParam { get; init; }
        public int PubHpRaiseCostPart { get; init; }
        public int PubHpRaiseCostTime { get; init; }
        public float PubHpRaiseParam { get; init; }
        public int TrapHarmCostPart { get; init; }
        public int TrapHarmCostTime { get; init; }
        public float TrapHarmParam { get; init; }
        public int ItemDropCostPart { get; init; }
        public int ItemDropCostTime { get; init; }
        public float ItemDropParam { get; init; }

        public int GetCostPartByTechType(TechType type) => Of(type).Part;

        /// <summary>Seconds.</summary>
        public int GetCostTimeByTechType(TechType type) => Of(type).Time;

        public float GetParamByTechType(TechType type) => Of(type).Param;

        /// <summary>
        /// ITEM_DROP is served by the last arm, as is every type not named above it. A new
        /// technology needs its own columns and its own arm, or it gets the numbers of the item
        /// drop.
        /// </summary>
        private (int Part, int Time, float Param) Of(TechType type) => type switch
        {
            TechType.COIN_RAISE => (CoinRaiseCostPart, CoinRaiseCostTime, CoinRaiseParam),
            TechType.REFRESH_SKILLS => (RefreshSkillsCostPart, RefreshSkillsCostTime, RefreshSkillsParam),
            TechType.EXP_RAISE => (ExpRaiseCostPart, ExpRaiseCostTime, ExpRaiseParam),
            TechType.SUPER_TIME => (SuperTimeCostPart, SuperTimeCostTime, SuperTimeParam),
            TechType.KILL_HP => (KillHpCostPart, KillHpCostTime, KillHpParam),
            TechType.PUB_HP_RAISE => (PubHpRaiseCostPart, PubHpRaiseCostTime, PubHpRaiseParam),
            TechType.TRAP_HARM => (TrapHarmCostPart, TrapHarmCostTime, TrapHarmParam),
            _ => (ItemDropCostPart, ItemDropCostTime, ItemDropParam),
        };
    }
}
