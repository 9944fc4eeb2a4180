using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Player.Town;
using Varrowmede.Protocol;
using Varrowmede.Runtime;

namespace Varrowmede.Player;

// What buildings make. The record keeps the moment from which production counts; everything else follows from the
// clock.
public sealed partial class UserData
{
    public CreatingInfo? GetCreatingInfo(BuildingData building) =>
        data.Citadel.Creatings.GetValueOrDefault(building.Id);

    public ProduceInfo GetProduceInfo(int id) =>
        GetBuilding(id) is { } building ? GetProduceInfo(building) : ProduceInfo.Empty;

    public ProduceInfo GetProduceInfo(BuildingData building)
    {
        if (GetCreatingInfo(building) is not { } creating)
            return ProduceInfo.Empty;

        var elapsed = (float)(TimeUtils.ServerTimestampDouble - creating.Time);
        switch (creating.Type)
        {
            case CreatingType.Item when ProducerRowOf(building) is { } row:
                var interval = TimeSpan.SecondsPerHour / row.ProduceSpeed;
                var made = Whole((row.ProduceSpeed * elapsed / TimeSpan.SecondsPerHour) + creating.ReserveCount, row.ProduceMax);
                return new ProduceInfo(
                    creating.Id, row.ProduceMax, made, interval - (elapsed % interval), 0, creating.Type);
            case CreatingType.Recipe or CreatingType.Tech when TimeOfUnit(building, creating) is > 0 and var unit:
                var done = Whole(elapsed / unit, creating.TargetCount);
                return new ProduceInfo(
                    creating.Id, creating.TargetCount, done, unit - (elapsed % unit), unit, creating.Type);
            default:
                return ProduceInfo.Empty;
        }

        static int Whole(float units, int most) => (int)Math.Clamp(MathF.Floor(units), 0, most);
    }

    /// <summary>Starts what stands idle, for its price.</summary>
    public CostOperation StartProduce(int id, int recipe, int count) =>
        GetBuilding(id) is { } building && GetProduceInfo(building).State == ProducerState.Idle
            ? BuildingStartProduce(building, recipe, count)
            : CostOperation.Exception;

    public CostOperation StartLearnTech(int id, TechType tech) => StartProduce(id, (int)tech, 1);

    public CostOperation BuildingStartProduce(BuildingData building, int recipeOrTech, int count)
    {
        const string reason = "BuildingStartProduce";
        if (GetCreatingInfo(building) != null
            || CreatingInfo.Create(building, ServerTs, recipeOrTech) is not { } creating)
            return CostOperation.Exception;

        var amount = 1;
        if (creating.Type == CreatingType.Recipe)
            amount = creating.TargetCount = count;
        else if (creating.Type == CreatingType.Tech)
            amount = GetTechLevel((TechType)recipeOrTech) + 1;
        if (creating.Type != CreatingType.Item && !(TimeOfUnit(building, creating) > 0))
            return CostOperation.Exception;

        var costs = BuildingConfigHelper.GetProduceCosts(building, recipeOrTech, amount);
        var result = CheckCosts(costs);
        if (!result.Is(CostOperation.Result.OK))
            return result;

        data.Citadel.Creatings[building.Id] = creating;
        MarkDirty();
        CostItems(costs, reason, NewGroup);
        return result;
    }

    /// <summary>Moves the start back by so many units, so that they are ready.</summary>
    public void SetItemProducerProductCount(int buildingId, int count)
    {
        if (GetBuilding(buildingId) is { } building && ProducerRowOf(building) is { } row
            && GetCreatingInfo(building) is { } creating)
            creating.Time -= TimeOfOutput(row, count);
    }

    /// <summary>Moves the start. A producer whose start lies ahead of the clock stands still.</summary>
    public void SetItemProducerTime(BuildingData building, int time)
    {
        if (GetCreatingInfo(building) is { } creating)
            creating.Time += time;
    }

    /// <summary>Lets a producer of currencies begin anew, because it makes them at another speed now.</summary>
    /// <param name="time">When that began; null: now.</param>
    public void ResetBuildingCreating(int buildingId, long? time = null)
    {
        if (GetBuilding(buildingId) is { } building
            && GetCreatingInfo(building) is { Type: CreatingType.Item } creating)
            creating.Time = time ?? ServerTs;
    }

    /// <summary>Adds units to an order of the forge, or takes some back with what they cost.</summary>
    public ChangeProduceCountOperation ChangeForgeProduceCount(int id, int recipe, int change)
    {
        const string reason = "ITEM_GAIN_REASON_BUILDING_FORGE";
        if (GetBuilding(id) is not { } building
            || GetCreatingInfo(building) is not { Type: CreatingType.Recipe } creating
            || GetProduceInfo(building) is not { State: ProducerState.Producing } state)
            return ChangeProduceCountOperation.Result.EXCEPTION;
        if (!BuildingConfigHelper.CanProducerChangeTargetCount(building.BuildingType, creating.TargetCount + change))
            return ChangeProduceCountOperation.Result.PRODUCER_FULL;

        var costs = BuildingConfigHelper.GetProduceCosts(building, recipe, change);
        var check = change > 0 ? CheckCosts(costs) : CostOperation.Ok;
        if (!check.Is(CostOperation.Result.OK))
            return new(ChangeProduceCountOperation.Result.COST_NOT_ENOUGH, check.CostNotEnoughInfo);
        if (change <= 0 && !ProcessItemPick([.. costs]))
            return ChangeProduceCountOperation.Result.STORAGE_FULL;
        if (state.Left < -change)
            return ChangeProduceCountOperation.Result.EXCEPTION;

        // what is made stays made, and the unit in work keeps its progress
        creating.TargetCount += change;
        creating.Time = ServerTs - (state.eachCostTime * (state.produced + 1)) + state.SecToNextRelease;
        if (creating.TargetCount == 0)
            data.Citadel.Creatings.Remove(id);
        MarkDirty();

        // whoever takes back all that is left gives up the unit in work, and gets nothing
        if (change >= 0)
            CostItems(costs, reason, NewGroup);
        else if (state.Left + change > 0)
            AddItems(costs, reason, NewGroup);
        return ChangeProduceCountOperation.Result.OK;
    }

    /// <summary>Seconds until an order or a study is done. False where there is nothing to wait for.</summary>
    public bool GetRemainProduceTime(int buildingId, out int remain)
    {
        var state = GetProduceInfo(buildingId);
        remain = state.createType == CreatingType.Item ? 0 : state.TotalRemainTime;
        return remain > 0;
    }

    public CostOperation SpeedUpProduce(int buildingId)
    {
        if (!GetRemainProduceTime(buildingId, out var remain) || GetBuilding(buildingId) is not { } building)
            return CostOperation.Ok;

        var price = CalcSpeedUpCost(remain);
        var result = CheckCost(Currency.GEM, price);
        if (!result.Is(CostOperation.Result.OK))
            return result;

        var reason = building.BuildingType == BuildingType.BUILDING_WORKSHOP
            ? "GEM_COST_REASON_SPEED_UP_TECHNOLOGY"
            : "GEM_COST_REASON_SPEED_UP_EQUIPMENT";
        CostItem(Currency.GEM, price, reason, NewGroup);
        GetCreatingInfo(building)!.Time = 0;
        MarkDirty();
        return result;
    }

    /// <summary>The level of a technology; 0 while it is not learned.</summary>
    public int GetTechLevel(TechType tech) => data.Techs.GetValueOrDefault((int)tech)?.Level ?? 0;

    /// <summary>What a technology brings at its level; 0 while it is not learned.</summary>
    public float GetTechParam(TechType tech) =>
        KTableManager.GetTechnologyLevelByID(GetTechLevel(tech))?.GetParamByTechType(tech) ?? 0;

    private static long TimeOfOutput(IBuildingItemProducer row, int count) =>
        (long)MathF.Floor(count * (float)TimeSpan.SecondsPerHour / row.ProduceSpeed);

    /// <summary>
    /// Seconds for a unit of an order or for the next level of a study; null when there is no such thing.
    /// </summary>
    private int? TimeOfUnit(BuildingData building, CreatingInfo creating) => creating.Type == CreatingType.Recipe
        ? KTableManager.GetRecipeByID(creating.Id)?.AjustCostTimeByBuilding(building.Level)
        : KTableTechnologyLevel.GetTechByTypeLevel((TechType)creating.Id, GetTechLevel((TechType)creating.Id) + 1)?
            .GetCostTimeByTechType((TechType)creating.Id);
}
