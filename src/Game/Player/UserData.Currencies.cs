using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Player.Season;
using Varrowmede.Player.Town;
using Varrowmede.Protocol;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Player;

// Currencies are worth hours of output: of the highest chapter for coins, of the home base for iron and parts.
public sealed partial class UserData
{
    /// <summary>The fragment that battles drop more often, 0 for none.</summary>
    public int FragmentDropIncTarget { get; private set; }

    /// <summary>The highest count of a currency that picking up can reach.</summary>
    public int GetCurrencyCapacity(int id)
    {
        var config = KTableUtil.GameConfig;
        return id switch
        {
            Currency.IRON => config.BaseStorageIron + StorageOf(BuildingType.BUILDING_WAREHOUSE_IRON),
            Currency.PART => config.BaseStoragePart + StorageOf(BuildingType.BUILDING_WAREHOUSE_PART),
            Currency.ENERGY => config.EnergyMax,
            Currency.LOTTERY_KEY => config.LotteryKeyMaxNum,
            _ => int.MaxValue,
        };
    }

    /// <summary>Turns minutes of output into the currency and its amount. Every other item stays what it is.</summary>
    public (int ItemId, int Count) ConvertOutputCurrency(int itemId, int count)
    {
        int currency;
        switch (itemId)
        {
            case Currency.COIN_PER_MINUTE:
                currency = Currency.COIN;
                break;
            case Currency.IRON_PER_MINUTE:
                currency = Currency.IRON;
                break;
            case Currency.PART_PER_MINUTE:
                currency = GetBuildingTypeCount(BuildingType.BUILDING_PART) > 0 ? Currency.PART : Currency.COIN;
                break;
            default:
                return (itemId, count);
        }

        return (currency, (int)MathF.Ceiling(CalcCurrencyOutputPerHour(currency) * count / TimeSpan.MinutesPerHour));
    }

    /// <summary>Gems for an hour of output; 0 for what gems don't buy by the hour.</summary>
    public static float GetByItemId(int itemId)
    {
        var config = KTableUtil.GameConfig;
        return itemId switch
        {
            Currency.COIN => config.BuyCoinPrice,
            Currency.IRON => config.BuyIronPrice,
            Currency.PART => config.BuyPartPrice,
            _ => 0,
        };
    }

    /// <summary>Some hours of output, rounded to three digits for an offer.</summary>
    public int CalcAdjustCurrencyOutputNum(int currency, float hours)
    {
        var amount = (int)MathF.Floor(CalcCurrencyOutputPerHour(currency) * hours);
        var unit = 1;
        while (amount / unit >= 1000)
            unit *= 10;
        return (amount + (unit / 2)) / unit * unit;
    }

    /// <summary>
    /// Buys a currency with gems: the amount of an offer, or without one as many hours of output as the gems are worth.
    /// </summary>
    public CostOperation BuyCurrenyWithGem(int costNum, int currencyType, int discountNum = -1)
    {
        var amount = discountNum >= 1 ? discountNum : CurrencyForGems(currencyType, costNum);
        if (currencyType == Currency.GEM || !Currency.CurrencyIdToName.ContainsKey(currencyType) || amount < 1)
            return CostOperation.Exception;

        var result = CheckCost(Currency.GEM, costNum);
        if (!result.Is(CostOperation.Result.OK))
            return result;

        var reason = $"{ITEM_GAIN_REASON_GEM}#{currencyType}#{amount}";
        var group = NewGroup;
        CostItem(Currency.GEM, costNum, reason, group);
        AddItem(currencyType, amount, reason, group);
        if (currencyType == Currency.COIN)
            DailyMission.AddDailyMissionProgress(DailyMissionType.BUY_COIN);
        return CostOperation.Ok;
    }

    /// <summary>The reward of a film.</summary>
    public void BuyCurrenyWithRv(int currencyType, int addNum) =>
        AddItem(currencyType, addNum, ITEM_GAIN_REASON_WATCH_VIDEO, NewGroup);

    /// <summary>
    /// Notes that the player once held enough of a fragment to craft with it. From then on battles favour the next
    /// quality.
    /// </summary>
    public void RefreshFragmentDropInc(KTableItem.Entry row)
    {
        if (GetItemCountByItemId(row.Id) >= KTableManager.GetRecipe().GetFragmentCostByFragmentId(row.Id)
            && !data.FragmentDropIncRecords.Contains(row.Quality))
        {
            data.FragmentDropIncRecords.Add(row.Quality);
            MarkDirty();
        }

        FindFragmentDropIncTarget();
    }

    /// <summary>
    /// Favours, of the best quality that was never complete, the fragment that is nearest to it; none once one is
    /// complete.
    /// </summary>
    public void FindFragmentDropIncTarget()
    {
        var fragments =
            from held in data.StackableItems.Values
            let row = KTableManager.GetItemByID(held.ItemId)
            where row is { Type: ItemType.FRAGMENT } && !data.FragmentDropIncRecords.Contains(row.Quality)
            group held by row.Quality;
        var candidates = fragments.MaxBy(group => group.Key)?.ToList() ?? [];
        var complete = candidates.Any(held =>
            held.Count >= KTableManager.GetRecipe().GetFragmentCostByFragmentId(held.ItemId));
        FragmentDropIncTarget = complete ? 0 : candidates.MaxBy(held => held.Count)?.ItemId ?? 0;
    }

    private int CurrencyForGems(int currency, int gems)
    {
        var price = GetByItemId(currency);
        if (price <= 0)
            return 0;

        // multiplied first, like the price of a lack: otherwise rounding leaves some buyers one short
        return (int)Math.Floor((double)gems * CalcCurrencyOutputPerHour(currency) / price);
    }

    private int StorageOf(BuildingType warehouse) => GetBuildingByType(warehouse)
        .Select(building => BuildingConfigHelper.GetConfig(warehouse, building.Level))
        .OfType<IBuildingStorage>().Sum(row => row.Storage);
}
