using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using static Varrowmede.Battle.Map.BattleMap;

namespace Varrowmede.Tools;

/// <summary>Knows the way on the floor of a run.</summary>
public static class FloorGuide
{
    /// <summary>The first gate on the shortest way to a room; NONE when the hero is there or there is no such room.</summary>
    public static GateOrientation GateTo(BattleGameDataRL run, Func<BattleRoomInfo.RoomInfo, bool> isWanted)
    {
        var here = run.GetCurrentRoom();
        var firstGates = new Dictionary<Cell, GateOrientation> { [here.Coordinate] = GateOrientation.NONE };
        var queue = new Queue<BattleRoomInfo.RoomInfo>([here]);
        while (queue.TryDequeue(out var room))
        {
            if (isWanted(room))
                return firstGates[room.Coordinate];

            foreach (var next in run.RoomInfo.GetSiblingRooms(room))
            {
                var gate = room == here ? GateBetween(here, next) : firstGates[room.Coordinate];
                if (firstGates.TryAdd(next.Coordinate, gate))
                    queue.Enqueue(next);
            }
        }

        return GateOrientation.NONE;
    }

    private static GateOrientation GateBetween(BattleRoomInfo.RoomInfo here, BattleRoomInfo.RoomInfo next) =>
        Enumerable.Range(0, 4).Select(BattleField.GateOrientationFromIdx)
            .First(gate => here.Coordinate + BattleGameDataRL.StepThrough(gate) == next.Coordinate);
}
