using Varrowmede.Battle.Map;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Protocol;

namespace Varrowmede.Battle.Scene;

/// <content>The floor is saved as it is, so a run goes on in the same rooms whatever the game has learned since.</content>
public partial class BattleGameDataRL
{
    public override string Serialize() => KProto.FormatEnumAsInt(state);

    protected override void DeserializeData(string text) => state = KProto.Parse<BattleSerializedDataRL>(text);

    protected override void OnRestore()
    {
        if (state.Weapons.Count == 0 || state.Weapons.Any(weapon => KTableUtil.GetWeaponByItemId(weapon.ItemId) == null))
            throw new InvalidOperationException("the saved run has no weapon.");

        InitTerrainEntry(CurrentLayerIndex);
        RoomInfo.Init(TerrainEntry);
        RoomInfo.AddRoomRange([.. state.Layout.Select(RoomOf)]);
        if (RoomInfo.Rooms.FirstOrDefault(room => !CanBePlayed(room)) is { } gone)
            throw new InvalidOperationException($"a room of the saved run is gone: {gone.Dump()}");

        CurrentRoomCoordinate = new Cell(state.LastPassedRoomCoordinateX, state.LastPassedRoomCoordinateY);
        BasicSerializedData.Hp = Math.Max(1, BasicSerializedData.Hp);
    }

    /// <summary>A later version may have other rooms. Who went through a gate into one that is gone would never arrive.</summary>
    private bool CanBePlayed(BattleRoomInfo.RoomInfo room) =>
        KTableManager.GetMapRoomByID(room.MapRoomId) != null
        && MapFile.Load(room.MapPath) != null
        && room.LinkedRooms.TrueForAll(cell => RoomInfo.GetRoomByCoordinate(cell) != null);

    /// <summary>Where a later version has no such row any more, one of the same kind takes its place.</summary>
    private int RowOf(BattleRoomLayout saved) => (KTableManager.GetMapRoomByID(saved.MapRoomId)
        ?? KTableManager.GetMapRoom().Entries.FirstOrDefault(
            row => row.TerrainId == TerrainEntry.Id && row.RoomType == (RoomType)saved.Type))?.Id ?? saved.MapRoomId;

    private BattleRoomInfo.RoomInfo RoomOf(BattleRoomLayout saved)
    {
        var room = new BattleRoomInfo.RoomInfo((RoomType)saved.Type, BattleRoomInfo.RoomInfo.GetCoordinateFormId(saved.RoomId))
        {
            MapRoomId = RowOf(saved),
            MapPath = saved.MapPath,
            StoryNpcId = saved.StoryNpcId,
            TaskPoolId = saved.TaskPoolId,
        };
        room.LinkedRooms.AddRange(saved.LinkedRooms.Select(BattleRoomInfo.RoomInfo.GetCoordinateFormId));
        return room;
    }

    private void KeepLayout()
    {
        state.Layout.Clear();
        foreach (var room in RoomInfo.Rooms)
        {
            var saved = new BattleRoomLayout
            {
                RoomId = room.GetIntCoordinate(),
                Type = (int)room.Type,
                MapRoomId = room.MapRoomId,
                MapPath = room.MapPath,
                StoryNpcId = room.StoryNpcId,
                TaskPoolId = room.TaskPoolId,
            };
            saved.LinkedRooms.AddRange(room.LinkedRooms.Select(BattleRoomInfo.RoomInfo.IdOf));
            state.Layout.Add(saved);
        }
    }
}
