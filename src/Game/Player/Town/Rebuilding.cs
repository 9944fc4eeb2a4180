using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Meta.Town;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Player.Town;

/// <summary>Lays the town out anew, after a change of its map or its tables, and reckons what a town is worth.</summary>
public sealed class Rebuilding(UserData player) : UserData.Topic(player)
{
    private const string Reason = "rebuild_buildings";

    /// <summary>In the order in which they get their places.</summary>
    private static readonly BuildingType[] kinds =
    [
        BuildingType.BUILDING_FORGE, BuildingType.BUILDING_WORKSHOP, BuildingType.BUILDING_WAREHOUSE_IRON,
        BuildingType.BUILDING_WAREHOUSE_PART, BuildingType.BUILDING_IRON, BuildingType.BUILDING_PART, BuildingType.BUILDING_COIN,
    ];

    /// <summary>Gives back what is in work, and replaces all buildings by as many and as high ones as the post house allows.</summary>
    public void RebuildAllBuildings()
    {
        List<GameItem> costs = [];
        ReturenAllCastingEquipmentAndTech(costs);
        Player.PickItemToBagOrMail(costs, Reason, fillBagFirst: true, SendMailType.BUILDING_COMPENSATION, group: 0);
        ClearAllExistingBuildings();
        CreateMaxBuildings();
    }

    /// <summary>Adds what the work of all forges and studies is worth: what is forged, or the price of the unit in work.</summary>
    public void ReturenAllCastingEquipmentAndTech(List<GameItem> costs)
    {
        foreach (var forge in Player.GetBuildingByType(BuildingType.BUILDING_FORGE))
        {
            var state = Player.GetProduceInfo(forge);
            if (state.State == ProducerState.Producing)
                costs.AddRange(BuildingConfigHelper.GetProduceCosts(forge, state.productId, 1));
            else if (state.State == ProducerState.Finished && KTableManager.GetRecipeByID(state.productId) is { } recipe)
                Forge(recipe, state.produced, costs);
        }

        foreach (var study in Player.GetBuildingByType(BuildingType.BUILDING_WORKSHOP))
        {
            var state = Player.GetProduceInfo(study);
            if (state.State == ProducerState.Producing && Record.Techs.TryGetValue(state.productId, out var known))
                costs.AddRange(BuildingConfigHelper.GetProduceCosts(study, state.productId, known.Level + 1));
        }
    }

    /// <summary>Removes all but the post house, the guild hall and the bar.</summary>
    public void ClearAllExistingBuildings()
    {
        foreach (var building in Record.Citadel.Buildings.Values.Where(building => kinds.Contains(building.BuildingType)).ToList())
        {
            Record.Citadel.Buildings.Remove(building.Id);
            Record.Citadel.Creatings.Remove(building.Id);
        }
    }

    /// <summary>Fills the free places with all that the post house allows. Places that lie last in the map come first.</summary>
    public void CreateMaxBuildings()
    {
        if (KTableManager.GetBuildingBaseByID(Player.MainBuildingLevel) is not { } row)
            return;

        var free = new Stack<uint>(PedestrianGraph.Read().MapAreaPositions
            .Where(area => area.AreaIndex <= row.UnlockArea)
            .SelectMany(area => area.PositionList).Select(place => place.Pos)
            .Where(pos => Player.GetBuildingByPos(pos) == null));
        foreach (var kind in kinds)
        {
            for (var i = 0; i < row.GetNumByBuildingType(kind) && free.TryPop(out var pos); i++)
            {
                Player.BuildingAdd(
                    pos, row.GetGradeByBuildingType(kind), kind, Reason, BuildingStatus.Normal, out var building);
                if (BuildingConfigHelper.GetConfig(kind, 1) is IBuildingItemProducer)
                    Player.BuildingStartProduce(building!, 0, 1);
            }
        }
    }

    /// <summary>What all levels of buildings and technologies have cost, in gems. The technologies are forgotten with that.</summary>
    public int CalcAllBuildingConvertGems()
    {
        var (iron, parts, seconds) = (0, 0, 0L);
        foreach (var (tech, known) in Record.Techs)
        {
            foreach (var row in Enumerable.Range(1, known.Level).Select(KTableManager.GetTechnologyLevelByID).OfType<KTableTechnologyLevel.Entry>())
            {
                parts += row.GetCostPartByTechType((TechType)tech);
                seconds += row.GetCostTimeByTechType((TechType)tech);
            }
        }

        Record.Techs.Clear();
        foreach (var building in Record.Citadel.Buildings.Values)
        {
            if (building.BuildingType is BuildingType.BUILDING_BASE or BuildingType.BUILDING_BAR)
                continue;

            var levels = building.Level + (building.Status == BuildingStatus.Upgrading ? 1 : 0);
            foreach (var row in Enumerable.Range(1, levels).Select(level => BuildingConfigHelper.GetConfig(building.BuildingType, level)).OfType<IBuildingConfig>())
            {
                iron += row.UpgradeCosts.FirstOrDefault()?.Count ?? 0;
                seconds += row.UpgradeTime;
            }
        }

        var config = KTableUtil.GameConfig;
        return (int)((config.BuyIronPrice * iron / Player.CalcCurrencyOutputPerHour(Currency.IRON))
            + (config.BuyPartPrice * parts / Player.CalcCurrencyOutputPerHour(Currency.PART))
            + (config.BuyBuildTimePrice * seconds));
    }

    private static void Forge(KTableRecipe.Entry recipe, int count, List<GameItem> made)
    {
        var random = new SeededRandom(unchecked((int)UserData.ServerTs));
        for (; count > 0; count--)
            KTableManager.GetDropMenu().RollDrop(recipe.Result, made, random);
    }
}
