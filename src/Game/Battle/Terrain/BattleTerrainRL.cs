using Varrowmede.Battle.Map;
using Varrowmede.Engine.Models;
using Varrowmede.Util;

namespace Varrowmede.Battle.Terrain;

/// <summary>The scenery of one room of the room mode: walls with a gate on each side that has an exit.</summary>
public sealed class BattleTerrainRL : BattleTerrain
{
    private readonly Dictionary<BattleMap.GateOrientation, ModelView> gates = [];

    public override void Init(TerrainTemplate template, BattleMap map)
    {
        base.Init(template, map);
        Dress(map.GateTypes);
        CloseGates(map.GateTypes);

        var placer = new DecPlacer(map.Size, map.GateTypes, GetRandom());
        foreach (var dec in template.BorderDecs)
            Strew(placer.CreateBorderDec(dec), map);
        foreach (var dec in template.CenterDecs)
            Strew(placer.CreateCenterDec(dec), map);
    }

    /// <summary>Opens the gate of one side, with a sound if somebody is to notice.</summary>
    public override void OpenGate(BattleMap.GateOrientation ori, bool playAnim)
    {
        if (!gates.TryGetValue(ori, out var gate))
            return;

        gate.Play("Open", from: playAnim ? 0 : 1);
        if (playAnim)
            KAudio.Instance.PlaySound(Template.OpenAudio);
    }

    private void CloseGates(BattleMap.GateOrientation sides)
    {
        // a wall is one cell thick, and so is the gate in it
        var (x, y) = ((Floor.Columns - 1) / 2f, (Floor.Rows - 1) / 2f);
        Close(BattleMap.GateOrientation.UP, x, Floor.Rows, 0);
        Close(BattleMap.GateOrientation.RIGHT, Floor.Columns, y, 90);
        Close(BattleMap.GateOrientation.DOWN, x, -1, 180);
        Close(BattleMap.GateOrientation.LEFT, -1, y, 270);

        void Close(BattleMap.GateOrientation side, float column, float row, float turn)
        {
            if (!sides.HasFlag(side))
                return;

            gates[side] = Put(Template.Gate, Node, Floor.At(column, row), turn);
            gates[side].Play("Closed");
        }
    }
}
