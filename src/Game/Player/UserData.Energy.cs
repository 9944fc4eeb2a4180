using Varrowmede.Data;
using Varrowmede.Engine;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Player;

// Energy grows by itself up to its capacity, from the time stamp of the last growth on. More can be bought, and is
// kept.
public sealed partial class UserData
{
    public int GetEnergy() => GetEnergy(out _, out _);

    /// <summary>The energy with what has grown by now.</summary>
    /// <param name="leftTime">Seconds until the next point; means something only below the capacity.</param>
    public int GetEnergy(out int max, out long leftTime)
    {
        max = GetCurrencyCapacity(Currency.ENERGY);
        var now = ServerTs;
        var interval = GetEnergyRecoveryTime();
        var held = GetItemCountByItemId(Currency.ENERGY);
        if (now < data.Energy.EnergyStamp)
            data.Energy.EnergyStamp = now;

        var elapsed = now - data.Energy.EnergyStamp;
        if (elapsed < interval)
        {
            leftTime = interval - elapsed;
            return held;
        }

        var grown = (int)Math.Min(elapsed / interval, Math.Max(max - held, 0));
        AddItem(Currency.ENERGY, grown, ITEM_GAIN_REASON_ENERGY_REPLY, NewGroup);
        data.Energy.EnergyStamp = now;
        MarkDirty();
        leftTime = interval - (elapsed - ((long)grown * interval));
        return held + grown;
    }

    /// <summary>Seconds for one point.</summary>
    public static int GetEnergyRecoveryTime() => Math.Max(KTableUtil.GameConfig.EnergyRecoveryTime, 1);

    /// <summary>Spends energy, at most what is there. Growth begins when it leaves the full mark.</summary>
    public void EnergyCost(int value, string reason)
    {
        var held = GetEnergy(out var max, out _);
        if (held >= max)
            data.Energy.EnergyStamp = ServerTs;
        CostItem(Currency.ENERGY, Math.Clamp(value, 0, held), reason, NewGroup);
    }

    public int SecondsToEnergyFull()
    {
        var missing = GetCurrencyCapacity(Currency.ENERGY) - GetEnergy();
        var elapsed = (int)(ServerTs - data.Energy.EnergyStamp);
        return missing <= 0 ? 0 : Math.Max(0, (missing * GetEnergyRecoveryTime()) - elapsed);
    }

    /// <summary>The purchases of this game day, films included.</summary>
    public int GetEnergyBuyTimes()
    {
        if (data.Energy.BuyStamp > ServerTs)
        {
            Host.Current.Log.Error("GetEnergyBuyTimes", $"{data.Energy.BuyStamp} > {ServerTs}");
            data.Energy.BuyStamp = ServerTs;
            MarkDirty();
        }

        if (!NotReset(data.Energy.BuyStamp))
            data.Energy.BuyTimes = 0;
        return data.Energy.BuyTimes;
    }

    /// <summary>The price after so many purchases: two at each price, and the last price from then on.</summary>
    public static int GetEnergyBuyPrice(int times)
    {
        var prices = KTableUtil.GameConfig.BuyEnergyPrice;
        return prices[times >= 0 ? Math.Min(times / 2, prices.Length - 1) : prices.Length - 1];
    }

    /// <param name="ts">The time of the purchase by the server's clock.</param>
    /// <param name="price">The price that the player was shown.</param>
    public CostOperation BuyEnergyWithGems(long ts, int price)
    {
        const string reason = GEM_COST_REASON_BUY_ENERGY;
        var result = CheckCost(Currency.GEM, price);
        if (!result.Is(CostOperation.Result.OK))
            return result;

        var group = NewGroup;
        data.Energy.BuyTimes++;
        data.Energy.BuyStamp = ts;
        CostItem(Currency.GEM, price, reason, group);
        AddItem(Currency.ENERGY, KTableUtil.GameConfig.BuyEnergyNum, reason, group);
        return CostOperation.Ok;
    }

    /// <summary>The reward of a film.</summary>
    public void BuyEnergyWithRV()
    {
        data.Energy.BuyTimes++;
        AddItem(Currency.ENERGY, KTableUtil.GameConfig.EnergyAdDrop, ITEM_GAIN_REASON_WATCH_VIDEO, NewGroup);
    }
}
