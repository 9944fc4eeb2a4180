using Varrowmede.Engine.Models;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Engine.Pools;

/// <summary>
/// Keeps nodes for reuse, by the template they were built from. They wait, switched off, below the pool's own node, and
/// are destroyed when they have waited too long.
/// </summary>
public sealed class GameObjPool : Component
{
    private const float TimeBetweenChecks = 5;
    private const string StandIn = "DEBUG_Object";

    private readonly Dictionary<Template, Queue<IReuseableGameObj>> pool = [];
    private readonly Dictionary<string, Template> templateMaps = [];
    private readonly HashSet<IReuseableGameObj> waiting = [];
    private float checkTime;

    /// <summary>Where a template is looked for by name. Both kinds lie in the asset folder.</summary>
    public enum Location
    {
        RESOURCES = 0,
        SYNCADDRESSABLE = 1,
    }

    /// <summary>The most nodes of one template that may wait.</summary>
    public int MaxSize { get; set; } = 200;

    /// <summary>Seconds that a node may wait; 0 or less for ever.</summary>
    public float DestroyTimeAfterRecycle { get; set; } = 180;

    /// <summary>A node of the template at an address; of a visible stand-in when there is none.</summary>
    public T Fetch<T>(string name, Location location = Location.SYNCADDRESSABLE)
        where T : Component, IReuseableGameObj, new()
    {
        if (!templateMaps.TryGetValue(name, out var template))
            templateMaps[name] = template = Load(name);
        return Fetch<T>(template);
    }

    /// <summary>The node that has waited longest, or a new one. It still lies below the pool.</summary>
    /// <param name="preload">Leave it switched off.</param>
    public T Fetch<T>(Template template, bool preload = false)
        where T : Component, IReuseableGameObj, new()
    {
        if (QueueOf(template).TryDequeue(out var item))
            waiting.Remove(item);
        if (item is not { SceneObject.IsAlive: true })
            item = Make<T>(template);

        if (!preload)
            item.SceneObject.SetActive(true);
        item.WillReuse();
        return (T)item;
    }

    /// <summary>Makes sure that a number of nodes wait.</summary>
    public void Preload<T>(Template template, int count)
        where T : Component, IReuseableGameObj, new()
    {
        var items = Enumerable.Range(0, count).Select(_ => Fetch<T>(template, preload: true)).ToList();
        items.ForEach(Recycle);
    }

    /// <summary>Takes a node back. Its tweens end; one that waits already stays as it is.</summary>
    public void Recycle(IReuseableGameObj? item)
    {
        if (item == null || waiting.Contains(item))
            return;

        var queue = item.Template == null ? null : QueueOf(item.Template);
        if (queue == null || queue.Count >= MaxSize)
        {
            item.SceneObject.Destroy();
            return;
        }

        item.OnRecycle();
        queue.Enqueue(item);
        waiting.Add(item);
        Host.Tweens.KillTree(item.SceneObject);
        item.SceneObject.SetActive(false);
        item.SceneObject.SetParent(Node, keepWorld: true);
        item.RecycleTime = (float)Host.Time.Now;
    }

    /// <summary>Takes a node back, or destroys one that is not made for reuse.</summary>
    public void Recycle(Node? node)
    {
        if (node?.Get<IReuseableGameObj>() is { } item)
            Recycle(item);
        else
            node?.Destroy();
    }

    protected override void OnUpdate()
    {
        var now = (float)Host.Time.Now;
        if (DestroyTimeAfterRecycle <= 0 || now - checkTime < TimeBetweenChecks)
            return;

        checkTime = now;
        foreach (var queue in pool.Values)
        {
            while (queue.TryPeek(out var oldest) && now > oldest.RecycleTime + DestroyTimeAfterRecycle)
            {
                queue.Dequeue();
                waiting.Remove(oldest);
                oldest.SceneObject.Destroy();
            }
        }
    }

    /// <summary>Something that nobody can overlook: what the interface and the scene show for a missing file.</summary>
    private static Node BuildStandIn(Node parent)
    {
        var node = new Node(StandIn, parent);
        if (parent.FindUp<Rect>() != null)
            node.Add(new Image { Sprite = Sprite.Missing });
        else
            node.Add<ModelView>().Show(StandIn);
        return node;
    }

    private Queue<IReuseableGameObj> QueueOf(Template template)
    {
        if (!pool.TryGetValue(template, out var queue))
            pool[template] = queue = new Queue<IReuseableGameObj>();
        return queue;
    }

    private T Make<T>(Template template)
        where T : Component, IReuseableGameObj, new()
    {
        var made = template.Build(Node).GetOrAdd<T>();
        made.Template = template;
        return made;
    }

    private Template Load(string name)
    {
        if (Host.Assets.Load<Template>(name) is { } template)
            return template;

        Host.Log.Error("asset", $"Cannot load game obj {name}");
        return new Template(StandIn, BuildStandIn);
    }
}
