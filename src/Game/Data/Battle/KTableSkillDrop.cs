using Varrowmede.Data.Loot;
using Varrowmede.Util;

namespace Varrowmede.Data.Battle;

/// <summary>Pools of skills that a run makes its offers from.</summary>
public sealed class KTableSkillDrop : KTable<int, KTableSkillDrop.Entry>
{
    /// <summary>The skill that brings the hero back; a run offers it only once.</summary>
    public const int NPC_REVIVE_SKILL_ID = 406;

    /// <summary>Draws up to so many different skills and adds them; an unknown pool adds none.</summary>
    public void RollDrop(
        int dropid, int take, List<KTableSkill.Entry> output, SeededRandom? alone = null,
        DropAdjuster<int, KTableSkill.Entry?>? callback = null)
    {
        if (GetEntryByID(dropid) is not { } pool)
            return;

        pool.RandomParam = take;
        DropImpl.Drop(pool, alone ?? GameUtils.Rng, output, callback);
    }

    public sealed class Entry : KTableEntry, IDrop<int, KTableSkill.Entry?, KTableSkill.Entry>
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        [Column("Skill_{0}"), RowOf<KTableSkill>] public int[] Skill { get; private set; } = new int[60];
        public int[] Weight { get; private set; } = new int[60];

        /// <summary>How many skills the present roll draws.</summary>
        public int RandomParam { get; internal set; }

        public RandomType RandomType => RandomType.WEIGHT;

        public KTableSkill.Entry? ProvideDataForAdjuster(int idx) => KTableManager.GetSkillByID(Skill[idx]);

        public bool ProvideResult(int idx, out KTableSkill.Entry? result)
        {
            result = KTableManager.GetSkillByID(Skill[idx]);
            return result != null;
        }
    }
}
