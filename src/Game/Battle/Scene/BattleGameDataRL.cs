using System.Numerics;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Npc;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Platform;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Util;
using static Varrowmede.Protocol.BasicBattleSerializedData.Types;

namespace Varrowmede.Battle.Scene;

/// <summary>A run: several floors, each a grid of rooms of which one is played at a time.</summary>
public partial class BattleGameDataRL : BattleGameData
{
    /// <summary>Who takes the hero home: his room is the last one.</summary>
    private const string WayHome = "74";

    /// <summary>How far from the wall somebody stands who came through a gate, in cells.</summary>
    private const float BesideGate = 0.5f;

    /// <summary>Whoever gives tasks is met on one of so many floors.</summary>
    private const int FloorsWithTask = 3;

    private BattleSerializedDataRL state = new();

    public override BasicBattleSerializedData BasicSerializedData => state.BasicData;

    public override GameMode GameMode => GameMode.Roguelike;

    public KTableMapTerrain.Entry TerrainEntry { get; protected set; } = null!;

    /// <summary>The rooms of the present floor.</summary>
    public BattleRoomInfo RoomInfo { get; protected set; } = new();

    public Cell CurrentRoomCoordinate { get; private set; }

    public KTableMapRoom.Entry MapRoomEntry { get; private set; } = null!;

    public override IRoomEntry RoomEntry => MapRoomEntry;

    public int CurrentLayerIndex => state.CurrentLayerIndex;

    /// <summary>The task of this run; an empty one until somebody has offered it.</summary>
    public BattleTaskInfo Task
    {
        get => state.Task;
        set => state.Task = value;
    }

    /// <summary>The hero sees the present room for the first time.</summary>
    public bool IsFirstVisit { get; private set; }

    /// <summary>A boss makes his entrance until he is beaten.</summary>
    public override bool ShowBossAppearAnim => base.ShowBossAppearAnim && GetCurrentRoomRecord().CompleteState == 0;

    public override bool IsLastMap => MapRoomEntry.TypeParam == WayHome;

    public BattleMap.GateOrientation CurrentRoomGateType => GetCurrentRoom().GetGateType();

    /// <summary>The share of the floor's rooms that the hero has seen.</summary>
    public float CompleteRate => (float)state.RoomRecords.Count(record => record.IsReached) / state.RoomRecords.Count;

    /// <summary>From a room to the one behind a gate.</summary>
    public static Cell StepThrough(BattleMap.GateOrientation gate) => gate switch
    {
        BattleMap.GateOrientation.UP => new Cell(0, 1),
        BattleMap.GateOrientation.DOWN => new Cell(0, -1),
        BattleMap.GateOrientation.LEFT => new Cell(-1, 0),
        BattleMap.GateOrientation.RIGHT => new Cell(1, 0),
        _ => default,
    };

    /// <summary>The first lesson goes on as a run: with the health and the weapons that the hero has by now.</summary>
    public static BattleGameData ConvertFromBeginnerData(BattleGameDataBeginner old)
    {
        var chapter = KTableManager.GetChapter().GetFirstChapter(GameMode.Roguelike)!;
        var data = (BattleGameDataRL)NewData(GameMode.Roguelike, chapter.Id, Player);
        data.BasicSerializedData.Hp = old.BasicSerializedData.Hp;
        data.state.Weapons.Clear();
        data.state.Weapons.AddRange(old.GetWeapons());
        data.UpdateWeapon();
        return data;
    }

    public override BattleScene AttachScene(Node node) => node.Add<BattleSceneRL>();

    /// <summary>Rooms have streams of their own, though neighbours may share one. All begin again on each floor.</summary>
    public override SeededRandom GetRandom(RandomKey key) =>
        key == RandomKey.ROOM ? base.GetRandom(key) : base.GetRandom(key + GetCurrentRoom().GetIntCoordinate());

    public BattleRoomInfo.RoomInfo GetCurrentRoom()
    {
        if (RoomInfo.GetRoomByCoordinate(CurrentRoomCoordinate) is { } room)
            return room;

        Host.Current.Log.Error("位置错误", "当前所在房间不存在！");
        return RoomInfo.GetRoomByType(RoomType.START) ?? throw new InvalidOperationException("the floor has no room.");
    }

    public BattleRoomRecord GetCurrentRoomRecord() => GetRoomRecord(GetCurrentRoom());

    /// <summary>What has happened in a room of this floor.</summary>
    public BattleRoomRecord GetRoomRecord(BattleRoomInfo.RoomInfo room)
    {
        var id = room.GetIntCoordinate();
        var record = state.RoomRecords.FirstOrDefault(known => known.RoomId == id);
        if (record == null)
        {
            Host.Current.Log.Error("battle", $"can not find room record for {id}");
            record = new BattleRoomRecord { RoomId = id };
            state.RoomRecords.Add(record);
        }

        return record;
    }

    public void SetCurrentRoomCompleteState(int value) => GetCurrentRoomRecord().CompleteState = value;

    public void OnAllMonsterDied()
    {
        if (GetCurrentRoom().IsMonsterRoom)
            SetCurrentRoomCompleteState(1);
    }

    /// <summary>Whether a character has nothing more to say. After a fight nobody is in the mood to talk.</summary>
    public bool IsNPCTriggered(int npcId)
    {
        var record = GetCurrentRoomRecord();
        return GetCurrentRoom().Type is RoomType.EVENT or RoomType.START ? record.Met.Contains(npcId) : (record.CompleteState & 1) != 0;
    }

    public void TriggerNPC(int npcId)
    {
        if (GetCurrentRoom().Type is RoomType.EVENT or RoomType.START && !IsNPCTriggered(npcId))
            GetCurrentRoomRecord().Met.Add(npcId);
    }

    public override void LoadMap(bool restore)
    {
        var room = GetCurrentRoom();
        MapRoomEntry = KTableManager.GetMapRoomByID(room.MapRoomId)
            ?? throw new InvalidOperationException($"there is no room {room.MapRoomId}.");
        var file = MapFile.Load(room.MapPath) ?? throw new InvalidOperationException($"there is no map '{room.MapPath}'.");
        var record = GetRoomRecord(room);
        Map = file.Read(empty: room.IsMonsterRoom && record.CompleteState == 1);
        Map.GateTypes = room.GetGateType();
        MapJsonId = room.MapPath;

        var gate = (BattleMap.GateOrientation)state.LastEnterGate;
        if (restore && gate is not (BattleMap.GateOrientation.NONE or BattleMap.GateOrientation.TRANSPORT))
            UpdateBornCoordinate(gate, pass: false);
        else
            Map.PlayerBornPoint = Map.PositionOfCoordinate(Map.Middle);

        PrepareMonsters();
        IsFirstVisit = !record.IsReached;
        if (IsFirstVisit)
            CreateDrop();
        record.IsReached = true;
    }

    public override void ToNextMap(BattleScene scene, BattleMap.GateOrientation gate)
    {
        SaveHp(scene);
        state.LastEnterGate = (int)gate;
        Save(SavePoint.AllFinished);
        if (gate == BattleMap.GateOrientation.TRANSPORT)
        {
            ToNewLayer(++state.CurrentLayerIndex);
        }
        else
        {
            CurrentRoomCoordinate += StepThrough(gate);
            state.LastEnterGate = (int)Opposite(gate);
        }

        LoadMap(restore: false);
        UpdateBornCoordinate(gate, pass: true);
    }

    /// <summary>
    /// What the floor map shows of a room: 1 for a seen one, one more for each door between it and the nearest seen one,
    /// 0 for one that is too far away.
    /// </summary>
    /// <param name="detectCount">How many doors farther than the next one the hero can tell; -1: not even that.</param>
    public int IsRoomVisiable(BattleRoomInfo.RoomInfo? room, int detectCount)
    {
        var doors = room == null ? null : RoomInfo.DoorsBetween(room, near => GetRoomRecord(near).IsReached);
        return doors <= detectCount + 1 ? doors.Value + 1 : 0;
    }

    /// <summary>How many doors are still between the hero and the room that ends the floor; null: its boss is beaten.</summary>
    public int? DoorsToEnd() => RoomInfo.DoorsBetween(
        GetCurrentRoom(), room => room.Type is RoomType.PORTAL or RoomType.BOSS && GetRoomRecord(room).CompleteState == 0);

    protected override void OnInit()
    {
        var weapon = Origin.ConsumeCraftedWeapon() ?? Origin.GetEquipments()[EquipmentPos.WEAPON];
        AddWeapon(weapon.Clone());
    }

    protected override void OnInitDone() => ToNewLayer(0);

    /// <summary>Puts the hero into the first of the floor's rooms. He knows none of them yet.</summary>
    protected void EnterFloor()
    {
        CurrentRoomCoordinate = RoomInfo.GetRoomByType(RoomType.START)!.Coordinate;
        state.RoomRecords.Clear();
        state.RoomRecords.AddRange(RoomInfo.Rooms.Select(room => new BattleRoomRecord { RoomId = room.GetIntCoordinate() }));
    }

    protected override void OnSave() =>
        (state.LastPassedRoomCoordinateX, state.LastPassedRoomCoordinateY) = CurrentRoomCoordinate;

    /// <summary>Begins a floor: new chance, new rooms, the hero in the first of them.</summary>
    private void ToNewLayer(int layerIndex)
    {
        if (layerIndex != 0)
            TrackFloor();

        (Statistics.LayerEnterHp, Statistics.LayerEnterMaxHp) = (BasicSerializedData.Hp, GetInt(PName.MaxHp));
        var met = Statistics.ChapterOccurredNpcs;
        met.AddRange(RoomInfo.Rooms.Select(room => room.StoryNpcId).Where(npc => npc > 0).Except(met).ToList());

        Reseed(GameUtils.Rng.Next(int.MaxValue));
        InitTerrainEntry(layerIndex);
        var config = KTableUtil.GameConfigRl;
        var floor = new FloorRequest
        {
            OccuredNpcs = [.. met],
            ChapterPassed = Player.IsChapterPassed(ChapterId),
            GenerateTaskId = MayOfferTask(layerIndex) ? BattleTaskManager.GenerateTaskId : null,
            FirstEventRoom = KLocalStorage.GetBool(LSKey.BEGINNER_PLAY_FIXED_NPC) ? config.BeginnerFirstEventRoom : 0,
            FirstRewardRoom = KLocalStorage.GetBool(LSKey.BEGINNER_PLAY_FIXED_REWARD) ? config.BeginnerFirstRewardRoom : 0,
        };
        if (!RoomInfo.Init(GetRandom(RandomKey.ROOM), TerrainEntry, floor))
            throw new InvalidOperationException($"floor {TerrainEntry.Id} has no way through.");

        KeepPromise(LSKey.BEGINNER_PLAY_FIXED_NPC, RoomType.EVENT);
        KeepPromise(LSKey.BEGINNER_PLAY_FIXED_REWARD, RoomType.REWARD);
        EnterFloor();
        KeepLayout();
        state.LastEnterGate = 0;
        Save(SavePoint.EnterLevel);
    }

    private bool MayOfferTask(int layerIndex) => layerIndex < FloorsWithTask && Task.TaskId == 0
        && Player.IsChapterReached(KTableUtil.GameConfigRl.NpcTaskUnlockChapter);

    /// <summary>What a beginner was promised has been given only where the floor has such a room.</summary>
    private void KeepPromise(LSKey promise, RoomType type)
    {
        if (RoomInfo.GetRoomByType(type) != null)
            KLocalStorage.TakeBool(promise);
    }

    private void InitTerrainEntry(int layerIndex)
    {
        var floors = KTableManager.GetMapTerrain().GroupByChapter[ChapterId];
        if (layerIndex < 0 || layerIndex >= floors.Count)
            Host.Current.Log.Error("地图加载失败", $"不存在当前层级：{layerIndex}");
        TerrainEntry = floors.ElementAtOrDefault(layerIndex) ?? floors[0];
    }

    /// <summary>The same gate, seen from the room behind it.</summary>
    private static BattleMap.GateOrientation Opposite(BattleMap.GateOrientation gate) => gate switch
    {
        BattleMap.GateOrientation.UP => BattleMap.GateOrientation.DOWN,
        BattleMap.GateOrientation.DOWN => BattleMap.GateOrientation.UP,
        BattleMap.GateOrientation.LEFT => BattleMap.GateOrientation.RIGHT,
        BattleMap.GateOrientation.RIGHT => BattleMap.GateOrientation.LEFT,
        _ => gate,
    };

    /// <summary>Puts the hero beside a gate: the one he came through, or the one he was leaving by.</summary>
    protected void UpdateBornCoordinate(BattleMap.GateOrientation gate, bool pass)
    {
        var (width, height) = (Map.Size.X, Map.Size.Y);
        var (midX, midY) = (width * 0.5f, height * 0.5f);
        var (farX, farY) = (width - 1 - BesideGate, height - 1 - BesideGate);
        var (x, y) = gate switch
        {
            BattleMap.GateOrientation.UP => (midX, pass ? BesideGate : farY),
            BattleMap.GateOrientation.DOWN => (midX, pass ? farY : BesideGate),
            BattleMap.GateOrientation.LEFT => (pass ? farX : BesideGate, midY),
            BattleMap.GateOrientation.RIGHT => (pass ? BesideGate : farX, midY),
            _ => (midX, midY),
        };
        Map.PlayerBornPoint = Map.PositionOfCoordinate(x, y);
        var step = StepThrough(gate);
        Map.PlayerFaceDir = step == default ? Vector3.UnitZ : new Vector3(step.X, 0, step.Y);
    }

    private void TrackFloor()
    {
        var reached = RoomInfo.Rooms.Where(room => GetRoomRecord(room).IsReached).ToLookup(room => room.Type);
        Tracking.PlayTerrain(
            TerrainEntry.Id,
            reached[RoomType.FIGHT].Count() + reached[RoomType.BOSS].Count(),
            reached[RoomType.EVENT].Count(),
            reached[RoomType.REWARD].Count(),
            Statistics.LayerEnterMaxHp,
            Statistics.LayerEnterHp,
            BasicSerializedData.Hp,
            Player.BattleUuid);
    }
}
