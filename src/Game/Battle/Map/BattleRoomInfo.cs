using System.Text;
using Varrowmede.Data.Battle;

namespace Varrowmede.Battle.Map;

/// <summary>
/// The rooms of one floor on a grid of 5 x 5 places, joined by doors. The layout follows from the random stream alone,
/// so the same seed gives the same floor.
/// </summary>
public sealed partial class BattleRoomInfo
{
    public const int MaxRoomSize = 5;

    private readonly OrderedDictionary<Cell, RoomInfo> roomInfos = [];

    /// <summary>All rooms in the order in which they were made.</summary>
    public IReadOnlyList<RoomInfo> Rooms => roomInfos.Values;

    public KTableMapTerrain.Entry? TerrainEntry { get; private set; }

    public RoomInfo? GetRoomByCoordinate(Cell cell) => roomInfos.GetValueOrDefault(cell);

    public RoomInfo? GetRoomByCoordinateInt(int id) => GetRoomByCoordinate(RoomInfo.GetCoordinateFormId(id));

    public RoomInfo? GetRoomByType(RoomType type) => Rooms.FirstOrDefault(room => room.Type == type);

    public List<RoomInfo> GetRoomsByType(RoomType type) => [.. Rooms.Where(room => room.Type == type)];

    public List<RoomInfo> GetSiblingRooms(RoomInfo room) => [.. room.LinkedRooms.Select(cell => roomInfos[cell])];

    /// <summary>How many doors lie between a room and the nearest wanted one; null when there is none.</summary>
    public int? DoorsBetween(RoomInfo from, Func<RoomInfo, bool> isWanted)
    {
        List<RoomInfo> ring = [from];
        HashSet<RoomInfo> seen = [from];
        for (var doors = 0; ring.Count > 0; doors++)
        {
            if (ring.Any(isWanted))
                return doors;

            ring = [.. ring.SelectMany(GetSiblingRooms).Where(seen.Add)];
        }

        return null;
    }

    public string DumpRoomInfo()
    {
        var text = new StringBuilder("地图数据：");
        foreach (var room in Rooms)
            text.Append('\n').Append(room.Dump());
        return text.ToString();
    }

    /// <summary>One room of a floor.</summary>
    public sealed class RoomInfo(RoomType type, Cell coordinate)
    {
        private const int RowsInId = 1000;

        public RoomInfo(Cell coordinate, Cell link)
            : this(RoomType.FIGHT, coordinate) => LinkedRooms.Add(link);

        public RoomType Type { get; set; } = type;

        public Cell Coordinate => coordinate;

        /// <summary>Places of the rooms behind its doors.</summary>
        public List<Cell> LinkedRooms { get; } = [];

        /// <summary>The row that tells what the room holds.</summary>
        public int MapRoomId { get; set; }

        public string MapPath { get; set; } = "";

        /// <summary>A character who is met here besides the room's own; 0: none.</summary>
        public int StoryNpcId { get; set; }

        /// <summary>The task that somebody offers here; 0: none.</summary>
        public int TaskPoolId { get; set; }

        public bool IsMonsterRoom => Type is RoomType.FIGHT or RoomType.BOSS;

        public static Cell GetCoordinateFormId(int id) => new(id / RowsInId, id % RowsInId);

        public static int IdOf(Cell coordinate) => (coordinate.X * RowsInId) + coordinate.Y;

        public int GetIntCoordinate() => IdOf(Coordinate);

        public BattleMap.GateOrientation GetGateType()
        {
            var gates = BattleMap.GateOrientation.NONE;
            foreach (var link in LinkedRooms)
                gates |= SideOf(link);
            return gates;
        }

        public string Dump()
        {
            var links = string.Concat(LinkedRooms.Select(link => $",{Bracketed(link)}"));
            return $"type: {Type};coordinate: {Bracketed(Coordinate)};linkedRooms: {links};"
                + $"mapRoomId: {MapRoomId};mapPath: {MapPath};";
        }

        internal void LinkTo(Cell cell)
        {
            if (!LinkedRooms.Contains(cell))
                LinkedRooms.Add(cell);
        }

        private static string Bracketed(Cell cell) => $"({cell.X}, {cell.Y})";

        private BattleMap.GateOrientation SideOf(Cell link)
        {
            if (link.X != Coordinate.X)
                return link.X > Coordinate.X ? BattleMap.GateOrientation.RIGHT : BattleMap.GateOrientation.LEFT;
            if (link.Y != Coordinate.Y)
                return link.Y < Coordinate.Y ? BattleMap.GateOrientation.DOWN : BattleMap.GateOrientation.UP;
            return BattleMap.GateOrientation.NONE;
        }
    }
}
