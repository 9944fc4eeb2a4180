using Varrowmede.Data;
using Varrowmede.Protocol;
using static Varrowmede.Protocol.NpcEventData.Types;

namespace Varrowmede.Battle.Npc;

/// <summary>What brings a promise nearer.</summary>
public enum NpcProcessType
{
    /// <summary>A level with monsters was cleared.</summary>
    MONSTER_CLEAR,
}

/// <summary>A promise of a character that outlives his room, as an object over its saved record.</summary>
public abstract class NpcEvent(NpcEventData dataSource)
{
    public NpcEventData DataSource => dataSource;

    public virtual NpcProcessType ProType => NpcProcessType.MONSTER_CLEAR;

    /// <summary>The picture with which the screen shows it; empty: none.</summary>
    public virtual string EventIcon => "";

    public bool IsFinished => dataSource.Processed >= dataSource.Total;

    /// <summary>Null for a record of no known kind.</summary>
    public static NpcEvent? Create(NpcEventData data) => data.Type switch
    {
        EventType.Task => new NpcTaskEvent(data),
        EventType.TryEquiment => new NpcTryEquimentEvent(data),
        EventType.RecommendPurchase => new NpcRecommendedPurchaseEvent(data),
        _ => null,
    };

    public void AddProcess(int value) => dataSource.Processed += value;

    protected static NpcEventData Record(EventType type, int total, params IEnumerable<int> parameters) =>
        new() { Type = type, Total = total, Parmas = { parameters } };

    /// <summary>A parameter of the record; 0 where somebody has cut it off.</summary>
    protected int Parameter(int index) => dataSource.Parmas.ElementAtOrDefault(index);
}

/// <summary>Somebody waits with a reward until so many levels are cleared.</summary>
public sealed class NpcTaskEvent(NpcEventData data) : NpcEvent(data)
{
    public NpcTaskEvent(int rewardNpcId, int levels)
        : this(Record(EventType.Task, levels, rewardNpcId)) { }

    public int RewardNpcId => Parameter(0);
}

/// <summary>A promise about a piece of equipment.</summary>
public abstract class NpcEquipmentEvent(NpcEventData data) : NpcEvent(data)
{
    public int EquipmentId => Parameter(0);

    public int NpcId => Parameter(1);

    public override string EventIcon => KTableManager.GetItemByID(EquipmentId)?.Icon ?? "";
}

/// <summary>The hero may try a piece of equipment for some levels.</summary>
public sealed class NpcTryEquimentEvent(NpcEventData data) : NpcEquipmentEvent(data)
{
    public NpcTryEquimentEvent(int equipmentId, int levels, int npcId)
        : this(Record(EventType.TryEquiment, levels, equipmentId, npcId)) { }
}

/// <summary>After that, its owner offers it for sale.</summary>
public sealed class NpcRecommendedPurchaseEvent(NpcEventData data) : NpcEquipmentEvent(data)
{
    public NpcRecommendedPurchaseEvent(int equipmentId, int npcId)
        : this(Record(EventType.RecommendPurchase, 0, equipmentId, npcId)) { }
}
