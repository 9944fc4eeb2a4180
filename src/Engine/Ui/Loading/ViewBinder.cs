using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Varrowmede.Engine.Ui.Loading;

/// <summary>Fills the fields of a view with the nodes of the same names, the nearest to the view's own first.</summary>
internal static class ViewBinder
{
    public static View Bind(Type type, Node root)
    {
        // A view that is there already, also one of a derived type, comes back as it is; its
        // fields are not filled again.
        if (root.Components.FirstOrDefault(type.IsInstanceOfType) is View known)
            return known;

        var view = (View)Activator.CreateInstance(type)!;
        foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public))
        {
            // Fields of the base classes are not parts. Where nothing is found, the field keeps
            // its initial value.
            if (field.DeclaringType != typeof(Component) && field.DeclaringType != typeof(View))
                field.SetValue(view, ValueFor(field, root) ?? field.GetValue(view));
        }

        // Added only now, so that whatever runs on adding finds the fields filled.
        return root.Add(view);
    }

    private static object? ValueFor(FieldInfo field, Node root)
    {
        var nodes = NodesNamed(field.Name, root);
        var type = field.FieldType;
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            return ListOf(type, nodes);

        // Stops at the first node that has the part, so views further away are not bound for this
        // field.
        var value = nodes.Select(node => PartOf(node, type)).FirstOrDefault(part => part != null);
        // Only fields declared required are reported, and only if their type could come from a
        // node.
        if (value != null || field.GetCustomAttribute<RequiredMemberAttribute>() == null || !CanBePart(type))
            return value;

        var owner = field.DeclaringType!.Name;
        root.Host.Assets.Report(new ContentError(
            root.Template?.Name ?? root.Name, 0, 0, $"{owner} needs a {type.Name} named '{field.Name}'."));
        return PartOf(StandIn(field, root), type);
    }

    /// <summary>Something that the view's code can work with, though nobody sees it.</summary>
    private static Node StandIn(FieldInfo field, Node root)
    {
        var node = new Node(field.Name, root);
        node.SetActive(false);
        node.Add<Rect>();
        // The rect is there already, views are bound by PartOf, and abstract types cannot be
        // created.
        if (typeof(Component).IsAssignableFrom(field.FieldType) && field.FieldType is { IsAbstract: false } type
            && !typeof(View).IsAssignableFrom(type) && type != typeof(Rect))
            node.Add((Component)Activator.CreateInstance(type)!);
        return node;
    }

    private static IList ListOf(Type type, List<Node> nodes)
    {
        var list = (IList)Activator.CreateInstance(type)!;
        // Only siblings of the nearest match count, so equal names deeper down stay out. Without
        // matches the condition never runs, and the list is empty.
        foreach (var node in nodes.Where(node => node.Parent == nodes[0].Parent))
        {
            if (PartOf(node, type.GenericTypeArguments[0]) is { } part)
                list.Add(part);
        }

        return list;
    }

    private static bool CanBePart(Type type) =>
        type == typeof(Node) || typeof(Component).IsAssignableFrom(type) || type.GetConstructor([typeof(Node)]) != null;

    /// <summary>
    /// Any other type is made through its constructor that takes a node, or gives null without one.
    /// </summary>
    private static object? PartOf(Node node, Type type) =>
        type == typeof(Node) ? node
        : typeof(View).IsAssignableFrom(type) ? Bind(type, node)
        : typeof(Component).IsAssignableFrom(type) ? node.Components.FirstOrDefault(type.IsInstanceOfType)
        : type.GetConstructor([typeof(Node)])?.Invoke([node]);

    private static List<Node> NodesNamed(string name, Node root)
    {
        var found = new List<Node>();
        // Goes level by level, which puts the nearest first; the root itself is not a candidate.
        var waiting = new Queue<Node>(root.Children);
        while (waiting.TryDequeue(out var node))
        {
            if (node.Name == name && node.IsAlive)
                found.Add(node);
            foreach (var child in node.Children)
                waiting.Enqueue(child);
        }

        return found;
    }
}
