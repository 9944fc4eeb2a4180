using Varrowmede.Data;
using Varrowmede.Protocol;

namespace Varrowmede.Battle;

/// <summary>How often an event may be entered in its period, and what an entry costs now.</summary>
public readonly record struct TicketInfo(int FreeTimes, int PaidTimes, int EnergyCost, int GemCost);

/// <summary>What a game mode means outside the battle itself.</summary>
public static class BattleUtils
{
    /// <summary>Whether a run opens the next chapter.</summary>
    public static bool NeedRecordProgress(GameMode mode) => mode == GameMode.Roguelike;

    public static bool IsMainlineMode(GameMode mode) =>
        mode is GameMode.ChapterNormal or GameMode.ChapterMaster or GameMode.Beginner;

    public static bool IsRoguelikeMode(GameMode mode) => mode is GameMode.Roguelike or GameMode.Beginner;

    public static bool NeedCheckTicket(GameMode mode) => mode is GameMode.ChapterMaster or GameMode.DailyChallenge;

    /// <summary>Whether the entries are counted by event.</summary>
    public static bool NeedRecordExInfos(GameMode mode) =>
        mode is GameMode.DailyChallenge or GameMode.ChapterMaster or GameMode.Tower or GameMode.BossRush
            or GameMode.TryEquipment;

    public static int GetCostEnergy(GameMode mode, int subId) => mode switch
    {
        GameMode.Tower => KTableUtil.GameConfig.MonsterTowerEnergyNum,
        GameMode.ChapterMaster or GameMode.Roguelike => KTableUtil.GameConfig.EnterEnergy,
        _ => KTableManager.GetEventByID(subId)?.FreeCostEnergy ?? 0,
    };

    public static TicketInfo TicketInfos(GameMode mode, int enterTimes, int eventId)
    {
        if (mode == GameMode.ChapterMaster)
            return TicketOfMasterMode(enterTimes);

        return KTableManager.GetEventByID(eventId) is { } row
            ? new TicketInfo(row.FreeChance, row.PaidChance, row.FreeCostEnergy, row.PaidCostGem)
            : default;
    }

    /// <summary>Every bought entry is dearer than the one before, up to the last price.</summary>
    private static TicketInfo TicketOfMasterMode(int enterTimes)
    {
        var config = KTableUtil.GameConfig;
        var free = config.ChallengeTimesInit;
        var prices = config.ChallengeTimesPirce;
        var price = enterTimes < free ? 0 : prices[Math.Min(enterTimes - free, prices.Length - 1)];
        return new TicketInfo(free, prices.Length, config.EnterEnergy, price);
    }
}
