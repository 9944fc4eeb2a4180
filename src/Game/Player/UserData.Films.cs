using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Platform;
using Varrowmede.Player.Season;
using Varrowmede.Protocol;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Player;

// Films that the player watched for a reward. Some places offer only so many in a game day.
public sealed partial class UserData
{
    public int GetRvCount(RvSlot slot) => data.AdRecord.RvCount.GetValueOrDefault(KAdLogic.SlotName(slot));

    /// <summary>Counts a film that was seen to its end, for the day on which it ended.</summary>
    public void RvCountPlus(RvSlot slot)
    {
        BeginNewDay(slot);
        var films = data.AdRecord;
        films.RvCount[KAdLogic.SlotName(slot)] = GetRvCount(slot) + 1;
        switch (slot)
        {
            case RvSlot.BAR:
                films.LastBarRvWatchTime = ServerTs;
                break;
            case RvSlot.COIN:
                films.LastCoinRvWatchTime = ServerTs;
                break;
            case RvSlot.ENERGY:
                films.LastEnergyRvWatchTime = ServerTs;
                break;
        }

        DailyMission.AddDailyMissionProgress(DailyMissionType.VIDEO);
        MarkDirty();
    }

    public bool IsCoinRvAvailable() =>
        HasFilmsLeft(RvSlot.COIN, KTableUtil.GameConfig.BarAdNum);

    public bool IsEnergyRvAvailable() =>
        HasFilmsLeft(RvSlot.ENERGY, KTableUtil.GameConfig.EnergyAdNum);

    /// <param name="remainTime">Seconds until the next one may begin; 0: now.</param>
    public bool IsBarRvAvailable(out int remainTime)
    {
        remainTime = (int)Math.Max(0, LastFilm(RvSlot.BAR) + KTableUtil.GameConfig.BarAdCd - ServerTs);
        return HasFilmsLeft(RvSlot.BAR, KTableUtil.GameConfig.BarAdNum);
    }

    /// <summary>A fallen hero stands up for gems only.</summary>
    public static bool IsReviveRvAvailable() => false;

    /// <summary>Rolls and grants the reward of the bar's film.</summary>
    public void GetBarRvRwd(List<GameItem> loots)
    {
        KTableManager.GetDropMenu().RollDrop(KTableUtil.GameConfig.BarAdDrop, loots);
        AddItems(loots, ITEM_GAIN_REASON_WATCH_VIDEO, NewGroup);
    }

    /// <summary>Having watched or shared as such gives nothing: each place rewards its own.</summary>
    public void CollectRVRewards()
    {
    }

    public void CollectShareRewards(int count)
    {
    }

    private bool HasFilmsLeft(RvSlot slot, int limit)
    {
        BeginNewDay(slot);
        return GetRvCount(slot) < limit;
    }

    private void BeginNewDay(RvSlot slot)
    {
        if (GetRvCount(slot) == 0 || NotReset(LastFilm(slot)))
            return;

        data.AdRecord.RvCount[KAdLogic.SlotName(slot)] = 0;
        MarkDirty();
    }

    /// <summary>When a film was last seen to its end; places without a daily limit keep no time.</summary>
    private long LastFilm(RvSlot slot) => slot switch
    {
        RvSlot.BAR => data.AdRecord.LastBarRvWatchTime,
        RvSlot.COIN => data.AdRecord.LastCoinRvWatchTime,
        RvSlot.ENERGY => data.AdRecord.LastEnergyRvWatchTime,
        _ => ServerTs,
    };
}
