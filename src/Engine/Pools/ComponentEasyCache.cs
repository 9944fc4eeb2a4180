namespace Varrowmede.Engine.Pools;

/// <summary>Shows data items as copies of one component's node; copies are kept and the spare ones hidden.</summary>
public sealed class ComponentEasyCache<TComponent, TArgs>(TComponent? template = null)
    where TComponent : Component
{
    /// <summary>Must be set before the first display, and its node be built from a template.</summary>
    public TComponent? Template { get; set; } = template;

    /// <summary>The copies in display order; null before the first display.</summary>
    public List<TComponent>? Caches { get; private set; }

    /// <summary>Whether the template itself serves as the first copy.</summary>
    public bool UseTemplate { get; set; } = true;

    /// <summary>Whether a display destroys what else lies below the parent.</summary>
    public bool ClearRoot { get; set; }

    /// <summary>Shows the items. Where <paramref name="show"/> answers false, the next item gets the same copy.</summary>
    public void Display(IEnumerable<TArgs> items, Node parent, Func<TComponent, TArgs, int, bool> show)
    {
        if (Caches == null)
            SetUp();
        if (ClearRoot)
            DestroyStrangers(parent);

        var index = 0;
        foreach (var item in items)
        {
            var copy = PopByIndex(index, parent);
            copy.Node.SetActive(true);
            if (show(copy, item, index))
                index++;
        }

        for (var i = index; i < Caches!.Count; i++)
            Caches[i].Node.SetActive(false);
    }

    /// <summary>The copy at an index, made when it is the next one.</summary>
    public TComponent PopByIndex(int index, Node parent)
    {
        Caches ??= [];
        if (index < Caches.Count)
            return Caches[index];

        var source = Template!.Node.Template
            ?? throw new InvalidOperationException($"{Template.Node} was not built from a template.");
        var copy = source.Build(parent);
        copy.Scale = System.Numerics.Vector3.One;
        Caches.Add(copy.Get<TComponent>()!);
        return Caches[^1];
    }

    public void InitCaches(IEnumerable<TComponent> components) => (Caches ??= []).AddRange(components);

    public void HideAll()
    {
        foreach (var copy in Existing())
            copy.Node.SetActive(false);
    }

    public IEnumerable<TComponent> GetActiveComponent() => Existing().Where(copy => copy.Node.ActiveSelf);

    public IEnumerable<T> SelectActive<T>(Func<TComponent, T> selector) => GetActiveComponent().Select(selector);

    private void SetUp()
    {
        Caches = [];
        if (UseTemplate)
            Caches.Add(Template!);
        else
            Template!.Node.SetActive(false);
    }

    private void DestroyStrangers(Node parent)
    {
        foreach (var child in parent.Children)
        {
            if (child != Template?.Node && Caches!.TrueForAll(copy => copy.Node != child))
                child.Destroy();
        }
    }

    private IReadOnlyList<TComponent> Existing()
    {
        if (Caches == null)
            Host.Current.Log.Error("cache", "cache is not init");
        return Caches ?? [];
    }
}
