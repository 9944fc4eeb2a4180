/*
 * Builds a fixed floor without any random draw: five rooms in one column of the grid, from START
 * at y 0 to PORTAL at y 4, with consecutive map rows.
 */
using Varrowmede.Data;
using Varrowmede.Data.Battle;

namespace Varrowmede.Battle.Map;

/// <summary>The floor of the first lesson: five rooms, one behind the other.</summary>
public static class BattleRoomHelp
{
    private const int Column = 2;
    private const int FirstRow = 20010101;

    /// <summary>It stands beside the lift.</summary>
    private const int Radio = 10;

    private static readonly RoomType[] Ways =
        [RoomType.START, RoomType.FIGHT, RoomType.FIGHT, RoomType.FIGHT, RoomType.PORTAL];

    public static BattleRoomInfo CreateIntroRooms(KTableMapTerrain.Entry terrain)
    {
        var floor = new BattleRoomInfo();
        floor.Init(terrain);
        for (var y = 0; y < Ways.Length; y++)
        {
            var room = new BattleRoomInfo.RoomInfo(Ways[y], new Cell(Column, y))
            {
                StoryNpcId = Ways[y] == RoomType.PORTAL ? Radio : 0,
                MapRoomId = FirstRow + y,
                MapPath = KTableManager.GetMapRoomByID(FirstRow + y)?.Map[0] ?? "",
            };
            // Only the door to the room before is set here. AddRoomRange adds the door back, which
            // works because that room is already stored when this one comes.
            if (y > 0)
                room.LinkedRooms.Add(new Cell(Column, y - 1));
            floor.AddRoomRange([room]);
        }

        return floor;
    }
}
