/*
 * Scales monsters' health, damage and attack speed from their table rows and the room's entry. In
 * the room mode a level held in Statistics also raises or lowers health and, except for bosses,
 * attack speed; damage ignores it. UpdateDynd moves that level through CloseStretch, which files
 * the harm counted so far into two short histories and judges them. Figures asked for earlier do
 * not follow a later change.
 */
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Protocol;
using Varrowmede.Runtime;

namespace Varrowmede.Battle.Scene;

/// <summary>When the fight so far is judged.</summary>
public enum DyndTiming
{
    /// <summary>A room begins.</summary>
    INIT,

    /// <summary>The next wave comes.</summary>
    REFRESH,
}

/// <content>How strong monsters are. The room mode adapts them to how the hero fares.</content>
public abstract partial class BattleGameData
{
    private bool IsRoomMode => RoomEntry.GameMode == GameMode.Roguelike;

    /// <summary>Closes a stretch of the fight: without harm the next monsters are stronger, after much harm weaker.</summary>
    public void UpdateDynd(DyndTiming timing)
    {
        // A missing feature row also ends here, since null is not 1.
        if (!IsRoomMode || KTableManager.GetFeatureByID(1)?.DynamicProperty != 1)
            return;

        // Without a kill nothing is closed: the harm counters and histories stay as they are.
        var outcome = Statistics.LevelMonsterKilledNum < 1 ? ": prev is npc lv [keep]" : CloseStretch();
        KDebugState.others["dynd"] = $"{timing}{outcome} -> {Statistics.DyndLevel} | "
            + $"{Statistics.DyndHurtCountHistory} {Statistics.DyndHurtValueHistory}";
    }

    public virtual int MaxHP(KTableMonster.Entry monster, IRoomEntry room)
    {
        var (scale, more) = IsMob(monster)
            ? (room.MaxHpScaleMob, room.MaxHpAdjustMob)
            : (room.MaxHpScaleBoss, room.MaxHpAdjustBoss);
        var adapted = IsRoomMode ? 1 + (KTableUtil.BattleConfig.DynamicMaxhpUpPct * Statistics.DyndLevel) : 1;
        // The flat addition is adapted too: 100 health, scale 0.5, addition 20 and a factor of 0.5
        // give (20 + 150) * 0.5 = 85.
        return (int)MathF.Floor((more + ((1 + scale) * monster.MaxHp)) * adapted);
    }

    public virtual int Damage(KTableMonster.Entry monster, IRoomEntry room)
    {
        var (scale, more) = IsMob(monster)
            ? (room.AttackScaleMob, room.AttackAdjustMob)
            : (room.AttackScaleBoss, room.AttackAdjustBoss);
        return (int)MathF.Floor(more + ((1 + scale) * monster.Attack));
    }

    public virtual float AttackIntervalPct(KTableMonster.Entry monster, IRoomEntry room) =>
        IsRoomMode && !monster.IsBoss ? KTableUtil.BattleConfig.DynamicAttackSpeedUpPct * Statistics.DyndLevel : 0;

    /// <summary>
    /// Whatever is neither of these two types takes the boss scales.
    /// </summary>
    protected static bool IsMob(KTableMonster.Entry monster) =>
        monster.Type is KTableUtil.CREATUR_TYPE_NORMAL_MONSTER or KTableUtil.CREATUR_TYPE_MASTER_MONSTER;

    /// <summary>Compares the last stretches, and tells developers what came of it.</summary>
    private string CloseStretch()
    {
        var config = KTableUtil.BattleConfig;
        var (counts, losses) = (Statistics.DyndHurtCountHistory, Statistics.DyndHurtValueHistory);
        counts.Add(Statistics.DyndHurtCount);
        losses.Add(Statistics.DyndHurtValue);
        (Statistics.DyndHurtCount, Statistics.DyndHurtValue) = (0, 0);
        // Both lists drop their oldest entry, so the sums below span only the latest stretches.
        if (counts.Count > config.DynamicPropertyLevel)
            counts.RemoveAt(0);
        if (losses.Count > config.DynamicPropertyLevel)
            losses.RemoveAt(0);
        // The stretch is already filed and its counters cleared, so it still counts once enough
        // have gathered.
        if (counts.Count < config.DynamicLevelMin - 1)
            return ": not open [keep]";

        // A maximum of 0 or less means no ceiling.
        var highest = config.DynamicLevelMax > 0 ? config.DynamicLevelMax : int.MaxValue;
        var isUnharmed = losses[^1] == 0;
        if (isUnharmed)
            Statistics.DyndLevel = Math.Min(Statistics.DyndLevel + 1, highest);
        var isHurt = counts.Sum() >= config.DynamicDamageTakenTimes
            && losses.Sum() / GetBaseValueInt(PName.MaxHp) > config.DynamicLosthpPct;
        // An unharmed last stretch can still meet this through older ones. Up and down then cancel
        // out, except at the ceiling: with a highest level of 5, 5 stays 5 and drops to 4.
        if (isHurt)
            Statistics.DyndLevel = Math.Max(Statistics.DyndLevel - 1, -config.DynamicReduceMax);
        return (isUnharmed, isHurt) switch
        {
            (true, true) => " [up down]",
            (true, false) => " [up]",
            (false, true) => " [down]",
            _ => " [keep]",
        };
    }
}
