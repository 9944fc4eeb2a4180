/*
 * Builds a room on top of the base scenery, whose Init has to run first because it creates the
 * floor, the template and the random source used here.
 */
using Varrowmede.Battle.Map;

namespace Varrowmede.Battle.Terrain;

/// <summary>The scenery of one room of the room mode.</summary>
public sealed class BattleTerrainRL : BattleTerrain
{
    public override void Init(TerrainTemplate template, BattleMap map, int floor = 1)
    {
        base.Init(template, map, floor);
        DressYard();
        foreach (var effect in Template.Air)
            AddEffect(effect, Floor.At((Floor.Columns - 1) / 2f, (Floor.Rows - 1) / 2f));
        // Shares the scenery's random source, so border pieces use up draws before centre ones.
        var placer = new DecPlacer(map.Size, map.GateTypes, GetRandom());
        foreach (var dec in template.BorderDecs)
            Strew(placer.CreateBorderDec(dec), map);
        foreach (var dec in template.CenterDecs)
            Strew(placer.CreateCenterDec(dec), map);
    }
}
