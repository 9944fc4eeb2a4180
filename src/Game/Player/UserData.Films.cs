using Varrowmede.Data;
using Varrowmede.Platform;
using Varrowmede.Protocol;

namespace Varrowmede.Player;

// Films that the player watched for a reward. Some places offer only so many in a game day.
public sealed partial class UserData
{
    public int GetRvCount(RvSlot slot) => data.AdRecord.RvCount.GetValueOrDefault(KAdLogic.SlotName(slot));

    /// <summary>Counts a film that was seen to its end.</summary>
    public void RvCountPlus(RvSlot slot)
    {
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

        MarkDirty();
    }

    public bool IsCoinRvAvailable() =>
        HasFilmsLeft(RvSlot.COIN, data.AdRecord.LastCoinRvWatchTime, KTableUtil.GameConfig.BarAdNum);

    public bool IsEnergyRvAvailable() =>
        HasFilmsLeft(RvSlot.ENERGY, data.AdRecord.LastEnergyRvWatchTime, KTableUtil.GameConfig.EnergyAdNum);

    /// <param name="remainTime">Seconds until the next one may begin; 0: now.</param>
    public bool IsBarRvAvailable(out int remainTime)
    {
        var (last, pause) = (data.AdRecord.LastBarRvWatchTime, KTableUtil.GameConfig.BarAdCd);
        remainTime = (int)Math.Max(0, last + pause - ServerTs);
        return HasFilmsLeft(RvSlot.BAR, last, KTableUtil.GameConfig.BarAdNum);
    }

    /// <summary>A fallen hero stands up for gems only.</summary>
    public static bool IsReviveRvAvailable() => false;

    /// <summary>Rolls and grants the reward of the bar's film.</summary>
    public void GetBarRvRwd(List<GameItem> loots)
    {
        KTableManager.GetDropMenu().RollDrop(KTableUtil.GameConfig.BarAdDrop, loots);
        AddItems(loots, "watch_video", NewGroup);
    }

    private bool HasFilmsLeft(RvSlot slot, long last, int limit)
    {
        if (!NotReset(last) && GetRvCount(slot) > 0)
        {
            data.AdRecord.RvCount[KAdLogic.SlotName(slot)] = 0;
            MarkDirty();
        }

        return GetRvCount(slot) < limit;
    }
}
