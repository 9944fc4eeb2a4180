using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Protocol;

namespace Varrowmede.Battle.Npc;

/// <summary>The running task of a run, over its saved record. This one never gets on.</summary>
public class BattleTaskBase(BattleTaskInfo info, KTableMapTaskPool.Entry row)
{
    public BattleTaskInfo Info => info;

    public KTableMapTaskPool.Entry Row => row;

    /// <summary>Null for a task that is in no table any more.</summary>
    public static BattleTaskBase? Of(BattleTaskInfo info) => KTableManager.GetMapTaskPoolByID(info.TaskId) is not { } row
        ? null
        : row.TaskTypeReadable switch
        {
            BattleTaskTypeReadable.KILL_MONSTER => new BattleTaskKillMonster(info, row),
            BattleTaskTypeReadable.EXPLORE_FIGHT_ROOM => new BattleTaskExploreAnyRoom(info, row),
            _ => new BattleTaskBase(info, row),
        };

    /// <summary>A monster is gone, for whatever reason.</summary>
    public virtual void OnMonsterKilled(int monsterId) { }

    /// <summary>The hero enters a room for the first time.</summary>
    public virtual void OnExplorRoom(RoomType type) { }

    public virtual void OnRoomOpenGate() { }

    public virtual void OnEncounterNpc(int npcId) { }

    protected void Advance()
    {
        info.Progress++;
        if (info.Progress >= row.TargetNum)
            info.Stage = BattleTaskState.COMPLETE;
    }
}

public sealed class BattleTaskKillMonster(BattleTaskInfo info, KTableMapTaskPool.Entry row) : BattleTaskBase(info, row)
{
    public override void OnMonsterKilled(int monsterId) => Advance();
}

/// <summary>Fights that the hero had not seen before. One counts when its gates open.</summary>
public sealed class BattleTaskExploreAnyRoom(BattleTaskInfo info, KTableMapTaskPool.Entry row) : BattleTaskBase(info, row)
{
    private bool isInNewFight;

    public override void OnExplorRoom(RoomType type) => isInNewFight = type == RoomType.FIGHT;

    public override void OnRoomOpenGate()
    {
        if (isInNewFight)
            Advance();
        isInNewFight = false;
    }
}
