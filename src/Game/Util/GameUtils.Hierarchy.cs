using System.Text;
using Varrowmede.Engine;

namespace Varrowmede.Util;

/// <summary>Nodes by name, tag and order. What <see cref="Node"/> itself can find stands there.</summary>
public static partial class GameUtils
{
    /// <summary>
    /// A node of that name somewhere below. A direct child comes before deeper ones, and the last of several direct
    /// children before the others.
    /// </summary>
    public static Node? FindChildRecursive(Node parent, string childName, bool ignoreCase = false)
    {
        var comparison = ignoreCase ? StringComparison.OrdinalIgnoreCase : StringComparison.Ordinal;
        Node? result = null;
        foreach (var child in parent.Children)
        {
            if (child.Name.Equals(childName, comparison))
                result = child;
            else
                result ??= FindChildRecursive(child, childName, ignoreCase);
        }

        return result;
    }

    /// <summary>A component of a node of that name below. The first fitting direct child comes before deeper ones.</summary>
    public static T? FindChildRecursiveNameAndType<T>(Node parent, string childName)
        where T : class
    {
        T? result = null;
        foreach (var child in parent.Children)
        {
            if (child.Name == childName && child.Get<T>() is { } found)
                return found;

            result ??= FindChildRecursiveNameAndType<T>(child, childName);
        }

        return result;
    }

    public static Node? FindChildWithTag(Node parent, string tag) => Below(parent).FirstOrDefault(node => node.Tag == tag);

    public static T? FindChildTypeRecursive<T>(Node parent)
        where T : class => Below(parent).Select(node => node.Get<T>()).FirstOrDefault(found => found != null);

    public static T? FindChildByTypeAndIndex<T>(Node parent, int index = 0)
        where T : class => parent.Children[index].Get<T>();

    /// <summary>A component of the node at a path of names such as <c>bar/icon</c>.</summary>
    public static T? FindChindComponentByName<T>(Node? root, string childNamePath)
        where T : class
    {
        foreach (var name in childNamePath.Split('/'))
            root = root?.Children.FirstOrDefault(child => child.Name == name);
        return root?.Get<T>();
    }

    public static void SetLayerRecursice(Node parent, int layer)
    {
        parent.Layer = layer;
        ApplyToChildrenRecursive(parent, child => child.Layer = layer);
    }

    public static void ApplyToChildrenWithTag(Node parent, string tag, Action<Node> action)
    {
        foreach (var child in Below(parent).Where(node => node.Tag == tag).ToList())
            action(child);
    }

    public static void ApplyToChildrenRecursive(Node parent, Action<Node> action)
    {
        foreach (var child in Below(parent).ToList())
            action(child);
    }

    public static void ApplyToChildrenRecursive<T>(Node parent, Action<T> action)
        where T : class => ApplyToChildrenRecursive(parent, child =>
        {
            if (child.Get<T>() is { } component)
                action(component);
        });

    /// <summary>Destroys all children but some. They are gone from the parent at once.</summary>
    public static void RemoveAllChildren(Node parent, params ReadOnlySpan<Node> excepts)
    {
        for (var i = parent.Children.Count - 1; i >= 0; i--)
        {
            var child = parent.Children[i];
            if (excepts.Contains(child))
                continue;

            // a destroyed node stays in its place for the rest of the tick, which lists would still count
            child.Destroy();
            child.SetParent(child.Host.Root);
        }
    }

    public static void SetChildrenActive(Node parent, bool active)
    {
        foreach (var child in parent.Children)
            child.SetActive(active);
    }

    /// <summary>Adds all parents of a node, the nearest first.</summary>
    public static void GetParents(Node node, List<Node> list)
    {
        for (var parent = node.Parent; parent != null; parent = parent.Parent)
            list.Add(parent);
    }

    /// <summary>Negative when a walk through the tree meets a first; parents come before what is below them.</summary>
    public static int CompareHierarchy(Node a, Node b)
    {
        if (a == b)
            return 0;

        List<Node> wayUpA = [a], wayUpB = [b];
        GetParents(a, wayUpA);
        GetParents(b, wayUpB);
        var i = wayUpA.FindIndex(wayUpB.Contains);
        var j = wayUpB.IndexOf(wayUpA[i]);
        return (i, j) switch
        {
            (0, _) => -j,
            (_, 0) => i,
            _ => wayUpA[i - 1].SiblingIndex - wayUpB[j - 1].SiblingIndex,
        };
    }

    /// <summary>The names of all parents, from the highest.</summary>
    public static string LogHierarchyLayer(Node node) =>
        node.Parent is { Parent: not null } parent ? GetSceneObjectPath(parent)[1..] : "";

    /// <summary>A path such as <c>/a/b/c</c> that names at most so many parents.</summary>
    public static string GetSceneObjectPath(Node node, int depth = 100)
    {
        var path = new StringBuilder($"/{node.Name}");
        for (var parent = node.Parent; parent is { Parent: not null } && depth > 0; parent = parent.Parent, depth--)
            path.Insert(0, $"/{parent.Name}");
        return path.ToString();
    }

    /// <summary>All nodes below, each before its own children.</summary>
    private static IEnumerable<Node> Below(Node parent) => parent.Children.SelectMany(child => Below(child).Prepend(child));
}
