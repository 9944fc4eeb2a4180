/*
 * Checks the town: whether the map has places for the buildings that each row of the building base
 * allows, and whether the buildings themselves can work. TownHasRoom needs the map from ReadMap
 * and stops without it; BuildingsWork needs only the configs and climbs through the levels of each
 * building type.
 */
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Meta.Town;
using Varrowmede.Player;
using Varrowmede.Player.Town;
using Varrowmede.Protocol;

namespace Varrowmede.Data.Check;

internal static class TownRules
{
    /// <summary>Each level of the post house has room for all that it allows, and never shuts what an earlier one has opened.</summary>
    public static void TownHasRoom(ContentCheck check)
    {
        var table = KTableManager.GetBuildingBase();
        // ReadMap has already told why the map can't be read.
        if (ReadMap(check) is not { } areas)
            return;

        var opened = 0;
        foreach (var row in table.Entries)
        {
            // Areas add up: with four places each in areas 1 and 2, a row that unlocks area 2
            // offers 8, and 9 buildings are too many. Places at position 0 or at the bar don't
            // count.
            var places = areas.Where(area => area.AreaIndex <= row.UnlockArea).SelectMany(area => area.PositionList)
                .Count(place => place.Pos is not (0 or UserData.BAR_POSITION));
            var wanted = KTableManager.GetBuildingTypeOrder().Entries.Sum(kind => row.GetNumByBuildingType(kind.BuildingType));
            if (wanted > places)
                check.Mistake(table, row, $"allows {wanted} buildings, but there are {places} places");
            // Compares with the row just before, so the table must be in order of level. Unlocking
            // 1, 3, 2 gets the third row told.
            if (row.UnlockArea < opened)
                check.Mistake(table, row, $"shuts area {opened} again");
            opened = row.UnlockArea;
        }
    }

    private static List<AreaNode>? ReadMap(ContentCheck check)
    {
        try
        {
            return PedestrianGraph.Read().MapAreaPositions;
        }
        catch (ContentException exception)
        {
            check.Mistake(exception.Error);
            return null;
        }
    }

    /// <summary>Whatever is built takes its time, and what it makes can be seen and fetched.</summary>
    public static void BuildingsWork(ContentCheck check)
    {
        foreach (var kind in KTableManager.GetBuildingTypeOrder().Entries.Select(row => row.BuildingType))
        {
            // Levels start at 1 and end at the first one without a config, so nothing after a gap
            // is looked at.
            for (var level = 1; BuildingConfigHelper.GetConfig(kind, level) is { } row; level++)
            {
                if (row.UpgradeTime < 2)
                    Tell(kind, row, "takes no time");
                if (row is IBuildingItemProducer { ProduceSpeed: <= 0 })
                    Tell(kind, row, "makes nothing");
                // The visit must be asked for at 1 or more and at no more than the building holds.
                // With room for 10, a visit at 10 passes; at 11 it would never come.
                if (row is IBuildingItemProducer producer && (producer.CollectBubble < 1 || producer.CollectBubble > producer.ProduceMax))
                    Tell(kind, row, $"asks for a visit at {producer.CollectBubble}, and holds {producer.ProduceMax}");
            }
        }

        // The mistake is entered without a row, so the text has to name the building type and the
        // config.
        void Tell(BuildingType kind, IBuildingConfig row, string mistake) =>
            check.Mistake(KTableManager.GetBuildingTypeOrder(), null, $"{kind}, {row.Name}: {mistake}");
    }
}
