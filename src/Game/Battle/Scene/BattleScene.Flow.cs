using System.Collections;
using System.Numerics;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Data;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene;

/// <content>The way from room to room, and the end of the run.</content>
public abstract partial class BattleScene
{
    private const float BossCloseUpSeconds = 2.3f;
    private const float SecondsToShoot = 0.15f;
    private const float SecondsBetweenEffects = 0.2f;
    private const float GateSeconds = 0.2f;
    private const float WaveCheckInterval = 0.1f;

    private readonly Queue<IEnumerator> flows = new();
    private bool isFlowing;
    private int waveTimerId;

    public enum BattleStartMode
    {
        /// <summary>The first room of a run, or of a run that goes on.</summary>
        NEW,
        PASS_LEVEL,
    }

    public BattlePhase Phase { get; private set; }

    /// <summary>The hero and his friends have nobody left to fight in this room.</summary>
    public bool AllMonsterDied => Phase is BattlePhase.CLEARING or BattlePhase.OPEN or BattlePhase.LEAVING;

    public bool IsDoorOpen { get; protected set; }

    /// <summary>Builds the present room and begins it.</summary>
    public void SetupMapAndStartBattle(BattleStartMode mode, bool restore, bool lastIsRestore = false)
    {
        Host.Log.Info("battle", $"Enter battle level {BattleGameData.RoomEntry.Id}");
        Pause(PauseType.FLOW, false);
        (Phase, PlayerDead, IsDoorOpen) = (BattlePhase.STARTING, false, false);
        (CurrentMonsterLayer, monsterCreationTimer) = (0, 0);
        monsterFirstAtkTime.Clear();
        StopTimer(waveTimerId);
        if (mode == BattleStartMode.NEW)
            CreatePlayer();
        Cameras.Setup(BattleGameData.CameraMode, Map.SizeInUnit);
        InitPlayerPosition(restore);
        if (!restore)
        {
            if (mode == BattleStartMode.PASS_LEVEL && !lastIsRestore)
                BattleGameData.UpdateDynd(DyndTiming.INIT);
            ResetStatisticsData();
        }

        CleanUp();
        SetupBattleGround();
        foreach (var gate in gates)
            gate.Active = true;
        Ui?.OnEnterLevel(restore);
        CollectStartFlow(restore, mode);
        StartFlow();
        UserData.TrackingChapterLevel = BattleGameData.RoomEntry.Id;
    }

    /// <summary>Whatever the room is, the hero is in it now.</summary>
    public virtual void OnReadyToPlay(bool restore)
    {
        Phase = BattlePhase.FIGHTING;
        if (!Map.HasMonster())
        {
            OnPlayerCanShoot();
            OnAllMonsterDied();
            return;
        }

        waveTimerId = Schedule(WaveCheckInterval, CheckMonsterCreation, callOnInit: true, owner: 0);
        ShowBossAppear(restore);
    }

    /// <summary>The room has no monster left and none to come.</summary>
    public virtual void OnAllMonsterDied()
    {
        // whoever gets up again in a room that he has cleared finds it as it was
        if (PlayerDead || Phase != BattlePhase.FIGHTING)
            return;

        Phase = BattlePhase.CLEARING;
        EndMonsterShots();
        GetEventComp().Send(BattleEvents.OnAllMonsterDied.Create());
        CollectOnAllMonsterDiedFlow();
        StartFlow();
    }

    /// <summary>The hero steps through a gate or is taken along by somebody. Only the first step counts.</summary>
    public virtual void PlayerEnterGate(BattleMap.GateOrientation gate)
    {
        if (!IsDoorOpen || PlayerDead || Phase is BattlePhase.LEAVING or BattlePhase.FINISHED)
            return;

        Phase = BattlePhase.LEAVING;
        IsDoorOpen = false;
        foreach (var buddy in buddies)
            buddy.Kill(withAnimation: false);
        buddies.Clear();
        GetEventComp().Send(BattleEvents.PlayerEnterGate.Create());
        GetEventComp().Send(BattleEvents.CleanDebuff.Create(Player!.BattleObjectId));
        GetEventComp().Send(GameEvents.ShowGameTransition.Create());
        Ui?.OnEnterGate();
        this.Delay(GateSeconds, () => ToNextMap(gate));
    }

    /// <summary>Ends the run, once.</summary>
    public void FinishBattle(bool succ)
    {
        if (Phase == BattlePhase.FINISHED)
            return;

        Phase = BattlePhase.FINISHED;
        Pause(PauseType.FLOW, true);
        KGlobalValues.InBattle = false;
        KAudio.Instance.SetBattleState(KAudio.BattleStateEnum.Victory);
        OnBattleFinished(succ);
    }

    /// <summary>Leaves the battle for the home menu.</summary>
    public virtual void ToMenu(GameClearInfo info)
    {
        KGlobalValues.InBattle = false;
        GetEventComp().Send(BattleEvents.BeforeBattleExit.Create(info));
        KAudio.Instance.LoadMainBank();
        ToMenuTracking(info);
        GetEventComp().Send(GameEvents.ShowGameLoading.Create(enter: false));
        GetEventComp().Send(GameEvents.ShowMenu.FromInfo(
            info, GameEvents.ShowMenu.OnFinished.HIDE_GAME_LOADING, clearDialog: true));
    }

    /// <summary>Shows the result and waits for the way home.</summary>
    protected abstract void OnBattleFinished(bool succ);

    /// <summary>Opens the way on.</summary>
    protected abstract void OnReadyToNextLevel();

    protected virtual void ToNextMap(BattleMap.GateOrientation gate)
    {
        BattleGameData.ToNextMap(this, gate);
        Ui?.ToNextMap();
        SetupMapAndStartBattle(BattleStartMode.PASS_LEVEL, restore: false, lastIsRestore: Map.AllMonsterIsDied);
    }

    /// <summary>Queues what happens before a fight. A mode adds its own steps before or after these.</summary>
    protected virtual void CollectStartFlow(bool restore, BattleStartMode mode)
    {
        if (mode == BattleStartMode.NEW)
            AddFlow(RestorePlayer());
        CollectPreparations(mode);
        AddFlow(ReadyToPlay(restore));
    }

    /// <summary>Queues what a hero who has everything does before the fight.</summary>
    protected virtual void CollectPreparations(BattleStartMode mode) { }

    /// <summary>Queues what happens between the last monster and the open gate.</summary>
    protected virtual void CollectOnAllMonsterDiedFlow() => AddFlow(ReadyToNextLevel());

    /// <summary>Appends a step to what happens around a fight. Steps that take no time happen at once.</summary>
    protected void AddFlow(IEnumerator step) => flows.Enqueue(step);

    private void StartFlow()
    {
        if (!isFlowing)
            StartRoutine(ProcessFlow());
    }

    private IEnumerator ProcessFlow()
    {
        isFlowing = true;
        while (flows.TryDequeue(out var step))
        {
            // nothing new begins while the hero lies on the ground
            while (PlayerDead)
                yield return null;
            // a routine of its own: when a step fails, those behind it still come
            yield return StartRoutine(step);
        }

        isFlowing = false;
    }

    private IEnumerator RestorePlayer()
    {
        // skills change what the creature has, so it must have begun to live
        yield return null;
        RestoreSkills();
        Player!.Life!.SetCurrentHpImmediately(BattleGameData.LastSavedHp);
    }

    private IEnumerator ReadyToPlay(bool restore)
    {
        OnReadyToPlay(restore);
        yield break;
    }

    private IEnumerator ReadyToNextLevel()
    {
        // a boss who falls slowly has the room to himself
        while (Host.Time.Scale < 1)
            yield return null;
        if (BattleGameData.IsLastMap)
            yield return PauseIsClosed;
        OnReadyToNextLevel();
        // the last level ends the battle, and an end counts once
        if (Phase != BattlePhase.FINISHED)
            Phase = BattlePhase.OPEN;
    }

    private void ShowBossAppear(bool restore)
    {
        var bosses = Map.GetBossPositions()
            .ConvertAll(boss => (boss.Cell, KTableManager.GetMonsterByID(boss.Monster)?.CloseUpType));
        if (restore || !BattleGameData.ShowBossAppearAnim || bosses.Count == 0 || bosses.Exists(boss => boss.CloseUpType == 0))
        {
            DelayInvoke(SecondsToShoot, OnPlayerCanShoot, owner: 0);
            return;
        }

        IsBossAppearing = true;
        var depth = bosses.Average(boss => Map.PositionOfCoordinate(boss.Cell).Z);
        var isSeveral = bosses.Count > 1 || bosses.Exists(boss => boss.CloseUpType == 2);
        Cameras.BossAppearFx(depth, isSeveral, Player!.Position);
        foreach (var monster in monsters)
            monster.TurnTo(-Vector3.UnitZ); // toward the camera, wherever the hero comes in
        DelayInvoke(BossCloseUpSeconds, EndCloseUp, owner: 0);

        void EndCloseUp()
        {
            IsBossAppearing = false;
            Cameras.StartFollowPlayer(Player.Node, resetPos: false);
            DelayInvoke(SecondsToShoot, OnPlayerCanShoot, owner: 0);
        }
    }

    private void OnPlayerCanShoot()
    {
        var start = BattleEvents.OnPlayerCanShoot.Create();
        GetEventComp().Send(start);
        var i = 0;
        foreach (var effect in start.initEffects.ToArray())
            this.Delay(i++ * SecondsBetweenEffects, () => ShowAtHeroesFeet(effect, seconds: 1));
    }

    private void ResetStatisticsData()
    {
        var statistics = Statistics;
        statistics.LevelValidAttackTimes = 0;
        statistics.LevelDamage = 0;
        statistics.LevelDamageTakenTimes = 0;
        statistics.LevelMonsterKilledNum = 0;
        statistics.LevelReviveType = 0;
        statistics.LevelEnterSkillGroup.Clear();
        statistics.LevelEnterPlayerLevel = BattleGameData.PlayerLevel;
        statistics.LevelEnterPlayerExp = BattleGameData.PlayerExp;
        statistics.LevelEnterHp = PlayerHp;
        (statistics.TotalGameTime, statistics.BattleTime, statistics.PlayerMoveLength) = (0, 0, 0);
    }

    /// <summary>Sends away everybody who belongs to the room before.</summary>
    private void CleanUp()
    {
        foreach (var obj in objects.ToArray())
        {
            if (obj != Player && !obj.IsGone && !gates.Exists(gate => gate.Owner == obj))
                obj.Kill(withAnimation: false);
        }

        buddies.Clear();
        monsters.Clear();
        ChestPosDic.Clear();
        eraser = null;
    }
}
