using System.Collections;
using System.Globalization;
using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Terrain;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Platform;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;
using static Varrowmede.Protocol.BasicBattleSerializedData.Types;

namespace Varrowmede.Battle.Scene;

/// <summary>A run through floors of rooms: what each kind of room holds, and where its gates lead.</summary>
public partial class BattleSceneRL : BattleScene
{
    private bool needPlayOpenGateAnim;

    public BattleGameDataRL BattleGameDataRoguelike => (BattleGameDataRL)BattleGameData;

    public Vector3 CenterOfMap => Map.PositionOfCoordinate(Map.Middle);

    /// <summary>Weapons can be taken from the floor while monsters are about.</summary>
    public virtual bool AlwaysShowPickWeaponBtn => false;

    protected KTableMapRoom.Entry MapRoom => BattleGameDataRoguelike.MapRoomEntry;

    private Vector3 PlaceOfStranger => Map.PositionOfCoordinate(CornerOfStranger, Map.Size.Y - CornerOfStranger);

    public override void OnReadyToPlay(bool restore)
    {
        Tracking.TutorialEnterTerrian(FloorOfBeginner);
        var room = BattleGameDataRoguelike.GetCurrentRoom();
        var isDone = BattleGameDataRoguelike.GetCurrentRoomRecord().CompleteState != 0;
        needPlayOpenGateAnim = !isDone && room.IsMonsterRoom;
        if (BattleGameDataRoguelike.IsFirstVisit)
            Tasks.OnExplorRoom(room.Type);
        switch (room.Type)
        {
            case RoomType.START:
                if (MapRoom.TypeParam.Length > 0)
                    CreateNPC(TypeParam(), PlaceOfStranger);
                InviteTaskGiver(room.TaskPoolId);
                ArriveOnFloor();
                break;
            case RoomType.FIGHT when !isDone:
                KAudio.Instance.SetBattleState(KAudio.BattleStateEnum.CombatEnemy);
                break;
            case RoomType.BOSS when !isDone:
                KAudio.Instance.SetBattleState(KAudio.BattleStateEnum.Boss);
                break;
            case RoomType.REWARD:
                CreateChest(Map.Middle, TypeParam(), isOpened: isDone);
                OpenGates();
                break;
            case RoomType.EVENT or RoomType.PORTAL:
                if (room.StoryNpcId > 0)
                    CreateNPC(room.StoryNpcId, PlaceOfStranger);
                CreateNPC(TypeParam(), CenterOfMap);
                OpenGates();
                break;
        }

        RestoreLoot();
        foreach (var chest in Map.Chests)
            CreateChest(chest.Pos, chest.ChestId, IsChestOpened(chest.Pos));
        base.OnReadyToPlay(restore);
        if (room.Type is RoomType.REWARD or RoomType.EVENT or RoomType.PORTAL || (room.Type == RoomType.FIGHT && isDone))
            Tasks.TryPopTaskDialog();
    }

    public override void OnAllMonsterDied()
    {
        var run = BattleGameDataRoguelike;
        var wasFighting = Phase == BattlePhase.FIGHTING && !PlayerDead;
        if (wasFighting && MapRoom.RoomType == RoomType.FIGHT && run.GetCurrentRoomRecord().CompleteState == 0)
            Ui?.ShowClearRoomTips();
        if (wasFighting)
            run.OnAllMonsterDied();
        base.OnAllMonsterDied();
    }

    protected override void OnReadyToNextLevel()
    {
        if (MapRoom.RoomType == RoomType.BOSS)
            CreateNPC(TypeParam(), CenterOfMap);
        OpenGates();
    }

    protected override void CollectOnAllMonsterDiedFlow()
    {
        // the gates wait until a boss has fallen, but he is beaten now
        if (MapRoom.RoomType == RoomType.BOSS)
            Keep();
        base.CollectOnAllMonsterDiedFlow();
        if (BattleGameDataRoguelike.GetCurrentRoom().IsMonsterRoom)
            AddFlow(KeepVictory());
    }

    protected override void ToNextMap(BattleMap.GateOrientation gate)
    {
        if (MapRoom.RoomType == RoomType.START)
            Tracking.TutorialLeaveStartRoom(FloorOfBeginner);
        else
            Tracking.TutorialLeaveNomalRoom(FloorOfBeginner);
        TrackRoom(succ: true);
        TakeLootAlong();
        try
        {
            base.ToNextMap(gate);
        }
        catch (InvalidOperationException error)
        {
            // there is nothing behind the gate: the hero goes home with what he has
            Host.Log.Error("battle", error);
            FinishBattle(succ: false);
        }
    }

    protected override void OnBattleFinished(bool succ)
    {
        if (succ)
            TakeLootAlong();
        else
            TrackRoom(succ);
        if (Ui == null)
            ToMenu(new GameClearInfo(succ, BattleGameData, MainPageType.BATTLE));
        else
            Ui.OnBattleFinished(succ);
    }

    protected override void RestoreTaskAbility() => Tasks.AddTaskAbility();

    protected override BattleTerrain CreateTerrain()
    {
        var own = MapRoom.RoomType == RoomType.EVENT ? KTableManager.GetNpcByID(TypeParam())?.NpcRoom : null;
        var terrain = new Node("terrain", Node).Add<BattleTerrainRL>();
        var template = TerrainTemplate.Load(string.IsNullOrEmpty(own) ? BattleGameData.MapResources : own);
        Steps.Ground = template.Ground;
        terrain.Init(template, Map, MapRoom.LevelProgress);
        return terrain;
    }

    private int TypeParam()
    {
        if (int.TryParse(MapRoom.TypeParam, CultureInfo.InvariantCulture, out var id))
            return id;

        Host.Log.Error("battle", $"npc id invalid {MapRoom.TypeParam}");
        return 0;
    }

    /// <summary>Opens the way on. Where nobody fights it is open from the start, and stays so.</summary>
    private void OpenGates()
    {
        if (IsDoorOpen)
            return;

        for (var i = 0; i < Gates.Count; i++)
        {
            var side = GateOrientationFromIdx(i);
            if (Map.GateTypes.HasFlag(side))
                OpenGate(side);
        }

        Tasks.OnRoomOpenGate();
        GetEventComp().Send(BattleEvents.OnOpenGate.Create());
    }

    protected void OpenGate(BattleMap.GateOrientation side)
    {
        Terrain.OpenGate(side, needPlayOpenGateAnim);
        Gates[GateIndexFromOrientation(side)].Open();
        Ui?.OnOpenGate(side, isReached: IsReached(side));
        KAudio.Instance.SetBattleState(KAudio.BattleStateEnum.Gameplay);
        IsDoorOpen = true;
    }

    private bool IsReached(BattleMap.GateOrientation side)
    {
        var run = BattleGameDataRoguelike;
        var room = run.RoomInfo.GetRoomByCoordinate(run.CurrentRoomCoordinate + BattleGameDataRL.StepThrough(side));
        return room != null && run.GetRoomRecord(room).IsReached;
    }

    /// <summary>Whoever closes the game after a won fight doesn't fight it again.</summary>
    private IEnumerator KeepVictory()
    {
        KeepDeal();
        yield break;
    }

    /// <summary>Somebody waits with a task, unless the hero has already taken it.</summary>
    private void InviteTaskGiver(int taskId)
    {
        if (BattleGameDataRoguelike.Task.Stage == BattleTaskState.OFFERED
            && KTableManager.GetMapTaskPoolByID(taskId) is { } task)
            CreateNPC(task.StartNpc, Map.PositionOfCoordinate(Map.Size.X - CornerOfStranger, Map.Size.Y - CornerOfStranger));
    }

    /// <summary>On a new floor the hero shows himself, and then learns something.</summary>
    private void ArriveOnFloor()
    {
        var run = BattleGameDataRoguelike;
        if (run.CurrentLayerIndex == 0 || run.LastSavePoint != SavePoint.EnterLevel)
            return;

        Effect.LoadFx("spawn").To(Player!.Position).LifeTime(2);
        Player.Soul!.Active = false;
        Player.View.Model.Hold(null);
        var seconds = Player.Animator.Play("Show");
        Ui?.OnEnterNewLayerPlayerShowTime(true);
        DelayInvoke(seconds, OfferSkills, owner: 0);

        // last, because a skill may make him anew now
        GetEventComp().Send(BattleEvents.OnToNextMapLayer.Create(run.CurrentLayerIndex));

        void OfferSkills()
        {
            CreatureFactory.ChangeWeapon(Player.View, run);
            Player.Soul.Active = true;
            Player.Animator.Idle();
            Ui?.OnEnterNewLayerPlayerShowTime(false);
            if (run.TerrainEntry.SkillDrop > 0)
                Ui?.OfferSkills();
        }
    }
}
