using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Player.Town;
using Varrowmede.Protocol;
using Varrowmede.Runtime;

namespace Varrowmede.Player;

public enum BuildingUpgradeStateChangedType
{
    ADD,
    UPGRADE,
    FINISHED,
    SPEED_UP_FINIHSED,
}

// The home base: buildings on numbered places of a map. The main building's level opens areas, kinds and further
// levels.
public sealed partial class UserData
{
    /// <summary>Where the two special buildings stand. A new base has its forge on the guild's place.</summary>
    public const uint GUILD_POSITION = 3;
    public const uint BAR_POSITION = 4;

    /// <summary>A building was begun, raised or finished.</summary>
    public event Action<int, BuildingUpgradeStateChangedType>? OnBuildingUpgradeStateChanged;

    public int MainBuildingLevel => data.Citadel.MainBuilding?.Level ?? 0;

    public BuildingData? GetBuilding(int id) => data.Citadel.Buildings.GetValueOrDefault(id);

    /// <summary>The oldest building on a place.</summary>
    public BuildingData? GetBuildingByPos(uint pos) =>
        data.Citadel.Buildings.Values.FirstOrDefault(building => building.Pos == pos);

    public TinyBuildingInfo GetBuildingByPosition(uint pos) => TinyBuildingInfo.Of(GetBuildingByPos(pos));

    public List<BuildingData> GetBuildingByType(BuildingType type) =>
        [.. data.Citadel.Buildings.Values.Where(building => building.BuildingType == type)];

    public int GetBuildingTypeCount(BuildingType type) =>
        data.Citadel.Buildings.Values.Count(building => building.BuildingType == type);

    public bool IsBuildingTypeFull(BuildingType type) =>
        GetBuildingTypeCount(type) >= KTableManager.GetBuildingBase().GetMaxBuildingNum(type, MainBuildingLevel);

    public bool IsBuildingUnlocked(BuildingType type, int targetLevel, out int unlockMainLevel)
    {
        unlockMainLevel = type is BuildingType.BUILDING_GUILD or BuildingType.BUILDING_BAR
            ? KTableManager.GetSpecialBuilding().GetEntryByType(type)?.Grade ?? int.MaxValue
            : KTableManager.GetBuildingBase().GetUnlockMainLevel(type, targetLevel);
        return MainBuildingLevel >= unlockMainLevel;
    }

    public bool IsSpecialBuildingAvailable(BuildingType type) => type switch
    {
        BuildingType.BUILDING_BAR => GetBuildingByPos(BAR_POSITION)?.Level > 0,
        BuildingType.BUILDING_GUILD => GetBuildingByPos(GUILD_POSITION)?.Level > 0,
        _ => false,
    };

    /// <summary>Calls the function with the id of each building until it answers false.</summary>
    public void BuildingForeach(Func<int, bool> visit)
    {
        foreach (var id in data.Citadel.Buildings.Keys.ToList())
        {
            if (!visit(id))
                return;
        }
    }

    /// <summary>All buildings as a text for developers.</summary>
    public string LogBuiliding() => data.Citadel.Buildings.ToString();

    /// <summary>The player builds: what the first level costs, and its time.</summary>
    public CostOperation BuildingAdd(uint pos, BuildingType type, out TinyBuildingInfo building)
    {
        building = default;
        if (BuildingConfigHelper.GetConfig(type, 1) is not { } config)
            return CostOperation.Exception;

        var result = BuildingAdd(
            pos, 0, type, "BuildingAdd", BuildingStatus.Upgrading, out var made, config.UpgradeCosts);
        building = TinyBuildingInfo.Of(made);
        return result;
    }

    public CostOperation BuildingAdd(
        uint pos, int level, BuildingType type, string reason, BuildingStatus status, out BuildingData? building,
        IReadOnlyList<GameItem>? cost = null)
    {
        building = null;
        var result = CheckCosts(cost ?? []);
        if (!result.Is(CostOperation.Result.OK))
            return result;

        var id = GenNewKey(data.Citadel.Buildings);
        building = new BuildingData { BuildingType = type, Pos = pos, Level = level, Status = status, Id = id };
        if (status == BuildingStatus.Upgrading)
            building.UpgradeTime = ServerTs;
        data.Citadel.Buildings[id] = building;
        CostItems(cost ?? [], reason, NewGroup);
        if (type == BuildingType.BUILDING_BASE)
            data.Summary.MainLv = level;
        OnBuildingUpgradeStateChanged?.Invoke(id, BuildingUpgradeStateChangedType.ADD);
        MarkDirty();
        return CostOperation.Ok;
    }

    /// <summary>Moves a building to a place; one that stands there changes places with it.</summary>
    public void MoveBuildingOtherPosition(uint srcpos, uint descPos)
    {
        if (srcpos == descPos || GetBuildingByPos(srcpos) is not { } building)
            return;

        if (GetBuildingByPos(descPos) is { } other)
            other.Pos = srcpos;
        building.Pos = descPos;
        MarkDirty();
    }

    /// <summary>An area of the map is open once the player has seen it open.</summary>
    public bool IsAreaOpened(int area) => !IsShouldPlayUnlockAreaAnim(area)
        && KTableManager.GetBuildingBase().GetMaxUnlockArea(MainBuildingLevel) >= area;

    public static bool IsShouldPlayUnlockAreaAnim(int area) =>
        KLocalStorage.GetInt(LSKey.MAP_AREA_ANIM, $"{area}") == 1;

    public static List<int> PendingAreaUnlockAnims() =>
        [.. KTableManager.GetBuildingBase().Entries.Select(row => row.UnlockArea).Where(IsShouldPlayUnlockAreaAnim)];

    public static void UnlockAreaAnimFinished(int area) => KLocalStorage.Delete(LSKey.MAP_AREA_ANIM, $"{area}");

    /// <summary>
    /// What an hour is worth: coins by the highest chapter, iron and parts by the home base, at least 1 of these.
    /// </summary>
    public float CalcCurrencyOutputPerHour(int currency)
    {
        if (currency == Currency.COIN)
            return HighestChapterReached(GameMode.Roguelike)?.HourCoinNum ?? 0;

        var producer = Currency.GetBuildingTypeByCurrencyType(currency);
        if (producer == BuildingType.NULL)
        {
            Host.Current.Log.Warn("player", $"CalcCurrencyOutputPerHour is not design for {currency}");
            return 0;
        }

        var output = GetBuildingByType(producer).Sum(building => ProducerRowOf(building)?.ProduceSpeed ?? 0);
        return output > 0 ? output : 1;
    }

    private static IBuildingItemProducer? ProducerRowOf(BuildingData building) =>
        BuildingConfigHelper.GetConfig(building.BuildingType, building.Level) as IBuildingItemProducer;

    /// <summary>The buildings of a new player, with some iron ready to collect.</summary>
    private void InitCitadelData()
    {
        Put(BuildingType.BUILDING_BASE, 0, 1);
        Put(BuildingType.BUILDING_BAR, BAR_POSITION, 0);
        var ironYard = Put(BuildingType.BUILDING_IRON, 2, 1);
        BuildingStartProduce(ironYard, 0, 1);
        SetItemProducerProductCount(ironYard.Id, KTableUtil.GameConfig.IntroIronCollectNum);
        Put(BuildingType.BUILDING_WAREHOUSE_IRON, 1, 1);
        Put(BuildingType.BUILDING_FORGE, 3, 1);

        BuildingData Put(BuildingType type, uint pos, int level)
        {
            BuildingAdd(pos, level, type, "InitBuilding", BuildingStatus.Normal, out var building);
            return building!;
        }
    }
}
