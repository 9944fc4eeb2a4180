/*
 * Plays a town through a number of days by skipping the game's clock from visit to visit and
 * acting on the current player, whose data stays changed afterwards. Play sets the times; each
 * Visit finishes upgrades, lets Work empty and refill the buildings, and then builds until no slot
 * or no offer is left. Finished buildings reach the events through the player's event, studies
 * through Work, both stamped with the time of the visit.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Meta.Town;
using Varrowmede.Player;
using Varrowmede.Player.Town;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Tools;

/// <summary>
/// The town of a player who looks in every minute of the first hour, and from then on some times a day: he fetches what is
/// ready and builds, raises and studies whatever he can pay, the cheapest first. He forges while something is being built, and
/// saves else.
/// </summary>
public sealed class TownLife
{
    private const double Minute = 60;
    private const double Hour = 3600;

    /// <summary>
    /// Hours of the day, in rising order because the clock is only skipped forward.
    /// </summary>
    private static readonly double[] visits = [8, 13, 18, 18.5, 19, 22];

    private readonly List<(double Hours, string What)> events = [];
    private readonly PedestrianGraph map = PedestrianGraph.Load();
    private double now;

    /// <summary>What became ready, and after how many hours.</summary>
    public IReadOnlyList<(double Hours, string What)> Events => events;

    /// <summary>Studies and pieces that were begun and have not been fetched.</summary>
    public int Unfetched { get; private set; }

    /// <summary>Called after each visit.</summary>
    public Action? Visited { get; init; }

    private static UserData Player => UserData.Current;

    public TownLife Play(int days)
    {
        Player.OnBuildingUpgradeStateChanged += Note;
        for (var minute = 0; minute < 60; minute++)
            Visit(minute * Minute);
        for (var day = 1; day < days; day++)
        {
            // Play begins at 18 o'clock, so 8 o'clock on day 1 is 24 + 8 - 18 = 14 hours in. The
            // first hour is played even when days is 1, and then nothing follows it.
            foreach (var hour in visits)
                Visit((((day * 24) + hour) - 18) * Hour);
        }

        Player.OnBuildingUpgradeStateChanged -= Note;
        return this;
    }

    private void Note(int id, BuildingUpgradeStateChangedType how)
    {
        if (how == BuildingUpgradeStateChangedType.FINISHED && Building.Of(id) is { } building)
            Note($"{GameUtils.Localization(building.Config.BuildingName)} {building.Level}");
    }

    private void Note(string what) => events.Add((now / Hour, what));

    private void Visit(double time)
    {
        Host.Current.Time.Skip(time - now);
        // Set before upgrades are finished, so that whatever is noted from here on bears the hour
        // of this visit.
        now = time;
        Player.FinishBuildingUpgrades();
        UserData.PendingAreaUnlockAnims().ForEach(UserData.UnlockAreaAnimFinished);
        Player.BuildingForeach(id =>
        {
            Work(Building.Of(id)!);
            return true;
        });
        // Runs after Work, so an upgrade begun here lets a forge start only at a later visit, if
        // it is still going on then.
        while (!Player.IsAddBuildingActionFull() && BuildCheapest())
        {
        }

        Visited?.Invoke();
    }

    /// <summary>Fetches what a building has made, and gives it new work.</summary>
    private void Work(Building building)
    {
        var state = Player.GetProduceInfo(building.Id);
        if (!building.IsUpgrading && state.produced > 0)
        {
            Player.Collect(building.Id);
            // Begin counts only studies and forged pieces, so goods of the type Item must not be
            // taken off.
            if (state.createType != CreatingType.Item)
                Unfetched -= state.produced;
            if (state.createType == CreatingType.Tech)
                Note($"{(TechType)state.productId} {Player.GetTechLevel((TechType)state.productId)}");
        }

        // The state is asked for anew, so a building emptied just now can get work in the same
        // visit.
        if (building.IsUpgrading || building.Level < 1 || !Player.GetProduceInfo(building.Id).IsEmpty)
            return;

        if (building.Kind == BuildingType.BUILDING_WORKSHOP)
            Study(building);
        else if (building.Kind == BuildingType.BUILDING_FORGE && Player.HasUpgradingBuilding())
            Forge(building);
    }

    private void Study(Building study)
    {
        // Another kind of config gives 0, and then no technology passes. With a MaxLevel of 10 and
        // a TechMaxLevel of 3 he studies up to level 3.
        var mostLevel = (study.Config as KTableBuildingWorkshop.Entry)?.TechMaxLevel ?? 0;
        // The least studied come first, equals in table order; those that can't be begun are
        // passed over until one succeeds.
        foreach (var tech in KTableManager.GetTechnology().Entries
            .Where(row => row.UnlockWorkshopLv <= study.Level)
            .Where(row => Player.GetTechLevel(row.Id) < Math.Min(row.MaxLevel, mostLevel))
            .OrderBy(row => Player.GetTechLevel(row.Id)))
        {
            if (Begin(Player.StartLearnTech(study.Id, tech.Id)))
                return;
        }
    }

    private void Forge(Building forge)
    {
        var best = (forge.Config as KTableBuildingForge.Entry)?.AvailableQuality() ?? 0;
        foreach (var recipe in KTableManager.GetRecipe().Entries.Where(row => row.Quality <= best))
        {
            if (Begin(Player.StartProduce(forge.Id, recipe.Id, 1)))
                return;
        }
    }

    /// <summary>
    /// The order has already been given when its result arrives here; only a successful one is
    /// counted as unfetched.
    /// </summary>
    private bool Begin(CostOperation result)
    {
        var isBegun = result.Is(CostOperation.Result.OK);
        Unfetched += isBegun ? 1 : 0;
        return isBegun;
    }

    /// <summary>Begins the cheapest thing that can be paid.</summary>
    private bool BuildCheapest()
    {
        // Each offer holds its action back, so that prices can be compared before anything is paid
        // or a place is looked for.
        var offers = new List<(int Price, Action Begin)>();
        Player.BuildingForeach(id =>
        {
            if (Building.Of(id) is { CanLvUpNow: true } building)
                offers.Add((PriceOf(building.NextLevelConfig!), () => building.Upgrade(_ => { })));
            return true;
        });
        foreach (var kind in KTableManager.GetBuildingTypeOrder().Entries.Select(row => row.BuildingType))
        {
            var config = BuildingConfigHelper.GetConfig(kind, 1)!;
            if (!Player.IsBuildingTypeFull(kind) && Player.IsCostEnough(config.UpgradeCosts))
                offers.Add((PriceOf(config), () => Player.BuildingAdd(FreePlace(), kind, out _)));
        }

        if (offers.Count == 0)
            return false;

        // At equal prices the earlier offer wins, so raising a building goes before adding one.
        offers.MinBy(offer => offer.Price).Begin();
        return true;
    }

    /// <summary>
    /// Adds up the counts whatever the items are: 100 of one and 50 of another make 150.
    /// </summary>
    private static int PriceOf(IBuildingConfig config) => config.UpgradeCosts.Sum(cost => cost.Count);

    /// <summary>
    /// The first empty place in map order among the opened areas; First throws when all are taken.
    /// </summary>
    private uint FreePlace() => map.MapAreaPositions
        .Where(area => Player.IsAreaOpened(area.AreaIndex)).SelectMany(area => area.PositionList)
        .First(place => Player.GetBuildingByPos(place.Pos) == null).Pos;
}
