using Varrowmede.Battle.Events;
using Varrowmede.Battle.Npc;

namespace Varrowmede.Battle.Scene;

/// <content>Promises of characters that outlive their rooms.</content>
public abstract partial class BattleGameData
{
    private readonly List<NpcEvent> npcEvents = [];

    public IReadOnlyList<NpcEvent> NpcEvents => npcEvents;

    public NpcTaskEvent AddNpcTaskEvent(int rewardNpcId, int rounds) => AddNpcEvent(new NpcTaskEvent(rewardNpcId, rounds));

    /// <summary>A new trial takes the place of one that is still on.</summary>
    public NpcTryEquimentEvent AddNpcTryEquipmentEvent(int equipmentId, int rounds, int npcId)
    {
        foreach (var old in TryEndNpcEvent<NpcTryEquimentEvent>(onlyFinished: false))
            npcEvents.Remove(old);
        return AddNpcEvent(new NpcTryEquimentEvent(equipmentId, rounds, npcId));
    }

    public NpcRecommendedPurchaseEvent AddNpcRecommendedPurchaseEvent(int equipmentId, int npcId) =>
        AddNpcEvent(new NpcRecommendedPurchaseEvent(equipmentId, npcId));

    public void ProcessNpcEvent(NpcProcessType type, int value)
    {
        foreach (var pending in npcEvents.Where(pending => pending.ProType == type).ToList())
        {
            pending.AddProcess(value);
            Send(BattleEvents.NpcEventProcessed.Create(pending));
        }
    }

    /// <summary>The pending events of a kind, the newest first.</summary>
    public List<T> GetNpcEvent<T>()
        where T : NpcEvent => [.. npcEvents.OfType<T>().Reverse()];

    /// <summary>Announces the end of events of a kind and answers them, the newest first. They stay pending.</summary>
    public List<T> TryEndNpcEvent<T>(bool onlyFinished)
        where T : NpcEvent
    {
        var ended = GetNpcEvent<T>();
        ended.RemoveAll(pending => onlyFinished && !pending.IsFinished);
        foreach (var pending in ended)
            Send(BattleEvents.NpcEventFinished.Create(pending));
        return ended;
    }

    /// <summary>Forgets what is finished.</summary>
    public void DoEndNpcEvents() => DoEndNpcEvents<NpcEvent>();

    public void DoEndNpcEvents<T>()
        where T : NpcEvent => npcEvents.RemoveAll(pending => pending is T { IsFinished: true });

    private T AddNpcEvent<T>(T made)
        where T : NpcEvent
    {
        npcEvents.Add(made);
        return made;
    }
}
