/*
 * Passes on what the player has done to whatever depends on it: battle pass quests, daily
 * missions, and the hero's properties where equipment or a talent changed. The methods are meant
 * to run after the deed itself; collecting, for example, calls them once the finished tech or
 * forged units are off the order.
 */
using Varrowmede.Battle.Scene;
using Varrowmede.Data.Meta;
using Varrowmede.Player.Season;
using Varrowmede.Protocol;

namespace Varrowmede.Player;

// What follows from something that the player did, whoever let him do it.
public sealed partial class UserData
{
    /// <summary>The lesson about better equipment waits for this.</summary>
    private const int EquipmentLevelUpSeen = 8;

    /// <summary>A talent rose: its row, and the hero's power before.</summary>
    public event Action<int, int>? OnTalentUpgradeCompleted;

    public void OnBattleFought(GameClearInfo battle)
    {
        // with a lent weapon nothing hurts, and it costs nothing
        var mode = battle.Data.GameMode;
        if (mode == GameMode.TryEquipment)
            return;

        // The battle pass is told of won and lost battles alike, and before the choice by mode,
        // which ends early for all but roguelike ones.
        BattlePass.UpdateBattleQuest(battle);
        if (mode is GameMode.DailyChallenge or GameMode.Tower or GameMode.BossRush)
            DailyMission.AddDailyMissionProgress(DailyMissionType.EVENT);
        if (mode != GameMode.Roguelike)
            return;

        // A lost roguelike battle moves one daily mission on, a won one two.
        DailyMission.AddDailyMissionProgress(DailyMissionType.NORMAL_LEVEL);
        if (battle.IsWon)
            DailyMission.AddDailyMissionProgress(DailyMissionType.HARD_LEVEL);
    }

    public void OnEquipmentLvUp()
    {
        ReCalcPlayerProperty();
        BattlePass.UpdateBattleQuest(BattlePassQuestType.EQUIPMENT_LVUP, 1);
        DailyMission.AddDailyMissionProgress(DailyMissionType.UPGRADE_EQUIP);
        AddIntroSaveState(EquipmentLevelUpSeen);
    }

    public void OnEquipmentQualityUp()
    {
        ReCalcPlayerProperty();
        BattlePass.UpdateBattleQuest(BattlePassQuestType.EQUIPMENT_QUALITY, 1);
    }

    public void OnEquipmentRefine() => ReCalcPlayerProperty();

    public void OnTalentUpgrade(int talentId)
    {
        // Read before the recalculation, which would replace the old power that listeners are
        // given.
        var before = GetPlayerPower();
        ReCalcPlayerProperty();
        BattlePass.UpdateBattleQuest(BattlePassQuestType.TALENT_LVUP, 1);
        OnTalentUpgradeCompleted?.Invoke(talentId, before);
    }

    public void OnLotteryDrawn()
    {
        BattlePass.UpdateBattleQuest(BattlePassQuestType.TREASURE_HUNT, 1);
        DailyMission.AddDailyMissionProgress(DailyMissionType.GACHA);
    }

    public void OnTechFinishLearn() => BattlePass.UpdateBattleQuest(BattlePassQuestType.TECHNOLOGY, 1);

    /// <summary>
    /// Progress grows by finished units, not by one per visit: three taken together add 3.
    /// </summary>
    public void OnForgeCollect(int count) => BattlePass.UpdateBattleQuest(BattlePassQuestType.FORGE, count);
}
