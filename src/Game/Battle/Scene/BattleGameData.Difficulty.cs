using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Protocol;

namespace Varrowmede.Battle.Scene;

/// <content>How strong monsters are. The room mode adapts them to how the hero fares.</content>
public abstract partial class BattleGameData
{
    private bool IsRoomMode => RoomEntry.GameMode == GameMode.Roguelike;

    /// <summary>Closes a stretch of the fight: without harm the next monsters are stronger, after much harm weaker.</summary>
    public void UpdateDynd()
    {
        var config = KTableUtil.BattleConfig;
        if (!IsRoomMode || KTableManager.GetFeatureByID(1)?.DynamicProperty != 1 || Statistics.LevelMonsterKilledNum < 1)
            return;

        var (counts, losses) = (Statistics.DyndHurtCountHistory, Statistics.DyndHurtValueHistory);
        counts.Add(Statistics.DyndHurtCount);
        losses.Add(Statistics.DyndHurtValue);
        (Statistics.DyndHurtCount, Statistics.DyndHurtValue) = (0, 0);
        if (counts.Count > config.DynamicPropertyLevel)
            counts.RemoveAt(0);
        if (losses.Count > config.DynamicPropertyLevel)
            losses.RemoveAt(0);
        if (counts.Count < config.DynamicLevelMin - 1)
            return;

        if (losses[^1] == 0)
            Statistics.DyndLevel++;
        if (counts.Sum() >= config.DynamicDamageTakenTimes
            && losses.Sum() / GetBaseValueInt(PName.MaxHp) > config.DynamicLosthpPct)
            Statistics.DyndLevel = Math.Max(Statistics.DyndLevel - 1, -config.DynamicReduceMax);
    }

    public virtual int MaxHP(KTableMonster.Entry monster, IRoomEntry room)
    {
        var (scale, more) = IsMob(monster)
            ? (room.MaxHpScaleMob, room.MaxHpAdjustMob)
            : (room.MaxHpScaleBoss, room.MaxHpAdjustBoss);
        var adapted = IsRoomMode ? 1 + (KTableUtil.BattleConfig.DynamicMaxhpUpPct * Statistics.DyndLevel) : 1;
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
        IsRoomMode && IsMob(monster) ? KTableUtil.BattleConfig.DynamicAttackSpeedUpPct * Statistics.DyndLevel : 0;

    private static bool IsMob(KTableMonster.Entry monster) =>
        monster.Type is KTableUtil.CREATUR_TYPE_NORMAL_MONSTER or KTableUtil.CREATUR_TYPE_MASTER_MONSTER;
}
