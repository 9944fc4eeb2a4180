/*
 * Keeps inactive nodes in one queue per type name, so that they can be used again instead of being
 * built anew. Init has to be stepped through as a coroutine: it registers each entry's template
 * and queue, then fills the queue over several ticks. Fetch takes a node out and switches it on;
 * Recycle puts it back under the manager's own node and switches it off. Both then tell the
 * IReusable components of the node.
 */
using System.Collections;
using System.Globalization;
using Varrowmede.Engine;
using Varrowmede.Runtime;

namespace Varrowmede.Util.Spare;

/// <summary>
/// The member names, not the numbers, serve as pool keys: Fetch(ReusableObjectType.LetterView)
/// looks for "LetterView", but Fetch(1) looks for "1". A renamed member therefore no longer matches
/// entries that spell out the old name.
/// </summary>
public enum ReusableObjectType
{
    None = 0,
    LetterView = 1,
    FloatAreaLetter = 2,
    LinkingAreaLetter = 3,
    ChooseAreaLetter = 4,
    SpeechBubble = 5,
    FeedBar = 6,
    LetterHintMask = 7,
}

/// <summary>A component that wants to know when its node is handed out and taken back.</summary>
public interface IReusable
{
    /// <summary>
    /// Called when the node is already inactive and back under the manager.
    /// </summary>
    void OnRecycle();

    /// <summary>
    /// Called when the node is already active, before the caller of Fetch receives it.
    /// </summary>
    void OnFetch();
}

/// <summary>Queues of equal nodes by type name, made ahead bit by bit.</summary>
public sealed class ReusableObjectManager : Singleton<ReusableObjectManager>
{
    private readonly Dictionary<string, PooledObject> poolConfigs = [];
    private readonly Dictionary<string, Template> mapping = [];
    private readonly Dictionary<string, Queue<Node>> pool = [];

    /// <summary>What <see cref="Init"/> prepares.</summary>
    public List<PooledObject> Entries { get; } = [];

    /// <summary>Makes all nodes, two in each tick.</summary>
    public IEnumerator Init(Action<float>? progress, Action? completed)
    {
        var total = Entries.Sum(entry => entry.InitCount);
        var made = 0;
        foreach (var entry in Entries.Where(entry => entry.Type != nameof(ReusableObjectType.None)))
        {
            // Template and queue are set with no yield between them, so a type found in mapping
            // also has a queue.
            mapping[entry.Type] = entry.Template;
            pool[entry.Type] = new Queue<Node>();
            for (var i = 0; i < entry.InitCount; i++)
            {
                var node = entry.Template.Build(Node);
                node.SetActive(false);
                pool[entry.Type].Enqueue(node);
                // The count runs on across entries: after an entry of 3 nodes, the first node of
                // the next one completes the pair and ends the tick.
                if (++made % 2 != 0)
                    continue;

                progress?.Invoke((float)made / total);
                yield return null;
            }

            if (!poolConfigs.TryAdd(entry.Type, entry))
                Host.Log.Error("pool", $"Reusable:{entry.Type} is dup");
        }

        completed?.Invoke();
    }

    public Node? Fetch(ReusableObjectType type) => Fetch($"{type}");

    public Node? Fetch(int item) => Fetch(item.ToString(CultureInfo.InvariantCulture));

    public Node? Fetch(string type)
    {
        // A type is known only once Init has reached its entry; before that, Fetch logs an error
        // and answers null.
        if (!mapping.TryGetValue(type, out var template))
        {
            Host.Log.Error("pool", $"There is no reusable {type}");
            return null;
        }

        // An empty queue is no failure: a further node is built, and the pool grows by it when it
        // is recycled.
        if (!pool[type].TryDequeue(out var node))
            node = template.Build(Node);
        node.SetActive(true);
        node.FindAll<IReusable>(includeInactive: true).ForEach(component => component.OnFetch());
        return node;
    }

    public void Recycle(ReusableObjectType type, Node node) => Recycle($"{type}", node);

    public void Recycle(int item, Node node) => Recycle(item.ToString(CultureInfo.InvariantCulture), node);

    /// <summary>Takes a node back; one of an unknown type is destroyed.</summary>
    public void Recycle(string type, Node node)
    {
        // Nothing checks that the node was fetched under this type, so the caller must pass the
        // same one, or later fetches hand out the wrong kind.
        if (!pool.TryGetValue(type, out var waiting))
        {
            node.Destroy();
            return;
        }

        waiting.Enqueue(node);
        node.SetParent(Node);
        node.SetActive(false);
        // The node was just switched off, so the search has to include inactive ones.
        node.FindAll<IReusable>(includeInactive: true).ForEach(component => component.OnRecycle());
    }

    public Template? GetTemplate(string type) => mapping.GetValueOrDefault(type);

    public string GetSoundName(string type) => poolConfigs.GetValueOrDefault(type)?.SoundName ?? "";

    /// <param name="Type">A <see cref="ReusableObjectType"/>, an item's number or any other name.</param>
    public sealed record PooledObject(string Type, Template Template, int InitCount, string SoundName = "")
    {
        public override string ToString() => $"{Type} {InitCount} {SoundName}";
    }
}
