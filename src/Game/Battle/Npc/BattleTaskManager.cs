using Varrowmede.Ability.Passives;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Battle.Npc;

/// <summary>
/// The one task that a run may have: a goal, a handicap until it is reached, and a reward. All of it stands in the run's
/// record, so a task goes on with a run that goes on.
/// </summary>
public sealed class BattleTaskManager(BattleSceneRL scene)
{
    private const int Gems = 1;
    private const int Coins = 2;

    private BattleTaskBase? currentTask = BattleTaskBase.Of(scene.BattleGameDataRoguelike.Task);
    private bool popedDialog;

    /// <summary>Null before anybody has offered one.</summary>
    public BattleTaskBase? CurrentTask => currentTask;

    private KGameEventComponent Events => scene.GetEventComp();

    private BattleTaskBase? Running => currentTask is { Info.Stage: BattleTaskState.ACCEPTED } ? currentTask : null;

    /// <summary>Draws a task; 0 when there is none.</summary>
    public static int GenerateTaskId(SeededRandom rnd) =>
        GameUtils.RandomByWeight(KTableManager.GetMapTaskPool().Entries, rnd)?.Id ?? 0;

    /// <summary>What a task gives. Null when its reward is in no table any more.</summary>
    public static GameItem? RewardOf(BattleTaskInfo task) =>
        KTableManager.GetMapTaskRewardByID(task.RewardId) is { } row && KTableManager.GetItemByID(task.RewardItemId) != null
            ? new GameItem(task.RewardItemId, row.RewardType is Gems or Coins ? row.Reward : 1)
            : null;

    /// <summary>Somebody offers a task. The run has only one, so it is the first that counts.</summary>
    public void CreateTask(int taskId, int layer)
    {
        if (currentTask != null || KTableManager.GetMapTaskPoolByID(taskId) is not { } row)
            return;

        var task = new BattleTaskInfo { TaskId = taskId, OccurLayer = layer };
        GenerateReward(task, row.Star);
        currentTask = BattleTaskBase.Of(task);

        // written down at once: who closes the game and comes back is offered the same
        var run = scene.BattleGameDataRoguelike;
        run.Task = task;
        run.Save(run.LastSavePoint);
    }

    /// <summary>The hero accepts.</summary>
    public void GetTask()
    {
        if (currentTask is not { Info.Stage: BattleTaskState.OFFERED })
            return;

        currentTask.Info.Stage = BattleTaskState.ACCEPTED;
        AddTaskAbility();
        scene.KeepDeal();
    }

    /// <summary>Lays the handicap on the hero, also when he was made anew.</summary>
    public void AddTaskAbility()
    {
        if (Running is not { Row: var row } || scene.Player is not { } hero)
            return;

        (hero.GetAbility<TaskLimit>() ?? hero.AddAbility<TaskLimit>()).Init(row.ExtraLimitReadable);
        Events.Send(BattleEvents.OnTaskDebuffChanged.Create(row.ExtraBuffIcon));
    }

    /// <summary>Tells the screen how the task stands, and frees the hero once it is done.</summary>
    public void OnTaskStateChange()
    {
        if (currentTask is not { Info: var task })
            return;

        if (task.Stage == BattleTaskState.COMPLETE)
        {
            scene.Player?.GetAbility<TaskLimit>()?.OnTaskOver();
            Events.Send(BattleEvents.OnTaskDebuffChanged.Create(""));
        }

        Events.Send(BattleEvents.OnBattleTaskUpdate.Create(task));
    }

    /// <summary>In a quiet room the hero is told, once, that he has earned something.</summary>
    public void TryPopTaskDialog()
    {
        if (popedDialog || currentTask is not { Info.Stage: BattleTaskState.COMPLETE })
            return;

        popedDialog = true;
        scene.Ui?.ShowTask(giver: null);
    }

    public void GetTaskReward()
    {
        if (currentTask is not { Info: { Stage: BattleTaskState.COMPLETE } task })
            return;

        task.Stage = BattleTaskState.REWARDED;
        if (RewardOf(task) is { } reward)
            scene.HandOver(reward);
        scene.KeepDeal();
    }

    public void OnMonsterKilled(int monsterId) => Tell(task => task.OnMonsterKilled(monsterId));

    public void OnExplorRoom(RoomType type) => Tell(task => task.OnExplorRoom(type));

    public void OnRoomOpenGate() => Tell(task => task.OnRoomOpenGate());

    public void OnEncounterNpc(int npcId) => Tell(task => task.OnEncounterNpc(npcId));

    /// <summary>Decides the reward at once, so that the hero knows what he accepts the task for.</summary>
    private void GenerateReward(BattleTaskInfo task, int star)
    {
        var rewards = KTableManager.GetMapTaskReward().Entries.Where(row => row.Star == star).ToList();

        if (GameUtils.RandomByWeight(rewards) is not { } reward)
            return;

        task.RewardId = reward.Id;
        task.RewardItemId = reward.RewardType switch
        {
            Gems => Currency.GEM,
            Coins => Currency.COIN_BATTLE,
            _ => KTableManager.GetItem().ConvertRandomWeapon(reward.Reward)?.Id ?? 0,
        };
    }

    private void Tell(Action<BattleTaskBase> news)
    {
        if (Running is not { } task)
            return;

        news(task);
        if (task.Info.Stage == BattleTaskState.COMPLETE)
            OnTaskStateChange();
    }
}
