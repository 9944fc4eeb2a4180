using Varrowmede.Engine;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Meta.Town;

/// <summary>Keeps the town's map, and its footpaths in step with what is built. Without one the game goes on.</summary>
public sealed class KMapPathLogic : KLogicBase
{
    private PedestrianGraph? graph;

    public override void OnGameStart() => Host.Guard("the town's map", () => graph = PedestrianGraph.Load());

    protected override void registerEvents()
    {
        var events = GetEventComp();
        events.Listen<GameEvents.GetPedestrianGraph>(asked => asked.Callback(graph));
        events.Listen<GameEvents.UpdatePedestrianArea>(() => graph?.UpdateAreas());
    }
}
