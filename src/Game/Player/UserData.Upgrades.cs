using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Player.Town;
using Varrowmede.Protocol;
using Varrowmede.Runtime;

namespace Varrowmede.Player;

// Raising buildings. The record keeps when it began; how long it takes is what the table says of the next level.
// Nothing ends by itself: the map finishes what is over.
public sealed partial class UserData
{
    private const string SpeedUpBuilding = "GEM_COST_REASON_SPEED_UP_BUILDING";

    /// <summary>Takes the place of the configured price of speeding up, by seconds; lessons make it free.</summary>
    public Func<int, int>? SpeedUpCostHandler { get; set; }

    /// <summary>Whether no further upgrade can begin.</summary>
    public bool IsAddBuildingActionFull() =>
        data.Citadel.Buildings.Values.Count(IsUpgrading) >= KTableUtil.GameConfig.BuildNumMax;

    public bool IsUpgradingBuilding(int id) => GetBuilding(id) is { } building && IsUpgrading(building);

    public bool HasUpgradingBuilding() => data.Citadel.Buildings.Values.Any(IsUpgrading);

    /// <param name="ignoreResAndWorder">Begin whatever is missing or under way; costs are still taken.</param>
    public DataOperationResult<BuildingUpgradeResultCode, CostNotEnoughInfo> BuildingRequestUpgrade(
        int id, bool ignoreResAndWorder = false)
    {
        if (GetBuilding(id) is not { Status: BuildingStatus.Normal } building || NextLevelOf(building) is not { } next)
            return BuildingUpgradeResultCode.EXCEPTION;

        var costs = next.UpgradeCosts;
        if (!ignoreResAndWorder)
        {
            var check = CheckCosts(costs);
            if (!check.Is(CostOperation.Result.OK))
                return new(BuildingUpgradeResultCode.COST_NOT_ENOUGH, check.CostNotEnoughInfo);
            if (IsAddBuildingActionFull())
                return BuildingUpgradeResultCode.ADD_BUILDING_ACTION_FULL;
        }

        building.Status = BuildingStatus.Upgrading;
        building.UpgradeTime = ServerTs;
        MarkDirty();
        OnBuildingUpgradeStateChanged?.Invoke(id, BuildingUpgradeStateChangedType.UPGRADE);
        CostItems(costs, "UpgradeBuilding", NewGroup);
        return BuildingUpgradeResultCode.OK;
    }

    /// <summary>How long an upgrade still takes, and which share of it is done.</summary>
    public BuildingStatus GetUpgradingBuildingLeftTime(int id, out int leftTime, out float percent)
    {
        leftTime = 0;
        percent = 1;
        if (GetBuilding(id) is not { } building || NextLevelOf(building) is not { } next)
            return BuildingStatus.Normal;
        if (!IsUpgrading(building))
            return building.Status;

        if (SpeedUpCostHandler == null)
            building.UpgradeTime = Math.Min(building.UpgradeTime, ServerTs);
        var remaining = building.UpgradeTime - TimeUtils.ServerTimestampDouble + next.UpgradeTime;
        leftTime = Math.Max((int)remaining, 0);
        percent = next.UpgradeTime > 0 ? (float)(1 - (remaining / next.UpgradeTime)) : 1;
        return building.Status;
    }

    /// <summary>Gems for getting rid of some seconds, of building as of producing.</summary>
    public int CalcSpeedUpCost(int second) => SpeedUpCostHandler != null
        ? SpeedUpCostHandler(second)
        : (int)MathF.Ceiling(KTableUtil.GameConfig.BuyBuildTimePrice * Math.Max(second, 0));

    public CostOperation SpeedUpBuildingUpgrade(int buildingId)
    {
        if (GetBuilding(buildingId) is not { } building)
            return CostOperation.Exception;
        if (GetUpgradingBuildingLeftTime(buildingId, out var leftTime, out _) != BuildingStatus.Upgrading)
            return CostOperation.Ok;

        var price = CalcSpeedUpCost(leftTime);
        var result = CheckCost(Currency.GEM, price);
        if (!result.Is(CostOperation.Result.OK))
            return result;

        CostItem(Currency.GEM, price, SpeedUpBuilding, NewGroup);
        FinishBuildingUpgrade(building, BuildingUpgradeStateChangedType.SPEED_UP_FINIHSED);
        return result;
    }

    /// <summary>Ends an upgrade whose time is over.</summary>
    public void FinishBuildingUpgrade(int buildingId)
    {
        if (GetBuilding(buildingId) is { } building && IsUpgrading(building))
            FinishBuildingUpgrade(building, BuildingUpgradeStateChangedType.FINISHED);
    }

    /// <summary>Ends all upgrades whose time is over.</summary>
    public void FinishBuildingUpgrades() => BuildingForeach(id =>
    {
        if (GetUpgradingBuildingLeftTime(id, out var left, out _) == BuildingStatus.Upgrading && left < 1)
            FinishBuildingUpgrade(id);
        return true;
    });

    private static bool IsUpgrading(BuildingData building) => building.Status == BuildingStatus.Upgrading;

    private static IBuildingConfig? NextLevelOf(BuildingData building) =>
        BuildingConfigHelper.GetConfig(building.BuildingType, building.Level + 1);

    private void FinishBuildingUpgrade(BuildingData building, BuildingUpgradeStateChangedType how)
    {
        // a building that was finished while nobody played has worked since then
        var end = building.UpgradeTime + (NextLevelOf(building)?.UpgradeTime ?? 0);
        var workedSince = how == BuildingUpgradeStateChangedType.FINISHED ? Math.Min(end, ServerTs) : ServerTs;
        building.Level++;
        building.Status = BuildingStatus.Normal;
        building.UpgradeTime = 0;
        MarkDirty();
        if (building.BuildingType == BuildingType.BUILDING_BASE)
            OnMainBuildingRaised(building.Level);
        if (building.Level == 1 && ProducerRowOf(building) != null)
            StartProduce(building.Id, 0, 1);

        OnBuildingUpgradeStateChanged?.Invoke(building.Id, how);
        ResetBuildingCreating(building.Id, workedSince);
    }

    private void OnMainBuildingRaised(int level)
    {
        data.Summary.MainLv = level;
        if (KTableManager.GetBuildingBaseByID(level) is { UnlockArea: > 0 and var area })
            KLocalStorage.SetInt(LSKey.MAP_AREA_ANIM, $"{area}", 1);
    }
}
