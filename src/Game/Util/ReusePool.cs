/*
 * Init adds a pool to this node, loads a template for each kind and has Preload enter it in
 * templateMap and fill the pool. From then on Fetch finds the template in the map and takes a node
 * from the pool, and Recycle hands it back. Init is an iterator: nothing happens until its caller
 * steps through it, and pool stays null until the first step, so that step has to come before
 * Preload or Recycle.
 */
using System.Collections;
using Varrowmede.Engine;
using Varrowmede.Engine.Pools;
using Varrowmede.Runtime;

namespace Varrowmede.Util;

/// <summary>Keeps the icons that fly to the counters when the player gains something.</summary>
public sealed class ReusePool : Singleton<ReusePool>
{
    private const int CopiesOfEach = 10;

    private static readonly (Reusable Type, string Address)[] Templates =
    [
        (Reusable.COIN, "Prefabs/CoinFly"),
        (Reusable.IRON, "Prefabs/IronFly"),
        (Reusable.PART, "Prefabs/PartFly"),
        (Reusable.GEM, "Prefabs/GemFly"),
        (Reusable.ENERGY, "Prefabs/EnergyFly"),
        (Reusable.POINT, "Prefabs/PointFly"),
        (Reusable.DAILY_ACTIVITY_POINT, "Prefabs/DailyActivityPointFly"),
    ];

    private readonly Dictionary<Reusable, Template> templateMap = [];
    private GameObjPool pool = null!;

    /// <summary>Makes all icons; on the first run one kind a tick, since the opening scene plays meanwhile.</summary>
    public IEnumerator Init()
    {
        pool = Node.Add<GameObjPool>();
        pool.DestroyTimeAfterRecycle = 0;
        foreach (var (type, address) in Templates)
        {
            // With an empty map the first kind needs no wait: if all seven load during the intro,
            // there are six pauses.
            if (templateMap.Count > 0 && KGlobalValues.loadingMode == LoadingMode.INTRO)
                yield return null;
            // A layout that does not load leaves its kind out of the map, so Fetch logs an error
            // for it and returns null.
            if (Host.Assets.Load<Template>($"layouts/{address}") is { } template)
                Preload(template, type, CopiesOfEach);
        }
    }

    public void Preload(Template template, Reusable type, int count)
    {
        templateMap[type] = template;
        pool.Preload<ReuseableGameObj>(template, count);
    }

    public bool isCurrency(Reusable type) => templateMap.ContainsKey(type);

    public Node? Fetch(Reusable type)
    {
        if (templateMap.TryGetValue(type, out var template))
            return pool.Fetch<ReuseableGameObj>(template).Node;

        Host.Log.Error("pool", $"ReusePool can not found type: {type}");
        return null;
    }

    public T? Fetch<T>(Reusable type)
        where T : class => Fetch(type)?.Get<T>();

    public void Recycle(Node node) => pool.Recycle(node);
}
