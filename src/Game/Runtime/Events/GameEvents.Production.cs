using Varrowmede.Meta.Town;
using Varrowmede.Player.Town;

namespace Varrowmede.Runtime.Events;

/// <content>The home base and what its buildings make. The sync id names the building.</content>
public static partial class GameEvents
{
    /// <summary>The map of the home base is the top of all dialogs again.</summary>
    public sealed class CitadelDialogOnBecomeTop : KGameEventBase<CitadelDialogOnBecomeTop>;

    public sealed class CitadelDialogOnLostTop : KGameEventBase<CitadelDialogOnLostTop>;

    /// <summary>The guide in the dialog of an upgrade makes room for a lesson, or comes back.</summary>
    public sealed record ChangeRobotRootVisible(bool isShow) : IGameEvent;

    /// <summary>Asks for the town's map. The callback has run when the send returns; null: there is none.</summary>
    public sealed record GetPedestrianGraph(Action<PedestrianGraph?> Callback) : IGameEvent;

    /// <summary>Something was built, moved or opened, so that people walk other ways.</summary>
    public sealed record UpdatePedestrianArea : IGameEvent;

    /// <summary>Everybody in the streets stops, or goes on.</summary>
    public sealed record PedestrianActive(bool IsStop) : IGameEvent;

    public sealed class OnProduceStartOrComplete : KGameEventBase<OnProduceStartOrComplete>
    {
        public int syncId;

        /// <summary>Started, or else completed.</summary>
        public bool start;

        public static OnProduceStartOrComplete Create(int sid, bool start) =>
            Create((sid, start), static (made, v) => (made.syncId, made.start) = v);
    }

    public sealed class SyncProduceProgress : KGameEventBase<SyncProduceProgress>
    {
        public int syncId;
        public ProduceInfo produceInfo;

        public static SyncProduceProgress Create(int sid, ProduceInfo produceInfo) =>
            Create((sid, produceInfo), static (made, v) => (made.syncId, made.produceInfo) = v);
    }

    /// <summary>Finishing at once costs so many gems now.</summary>
    public sealed class SyncGemCost : KGameEventBaseNoDefaultCreate<SyncGemCost>
    {
        public int syncId;
        public int value;

        public static SyncGemCost Create(int id, int value) =>
            Create((id, value), static (made, v) => (made.syncId, made.value) = v);
    }
}
