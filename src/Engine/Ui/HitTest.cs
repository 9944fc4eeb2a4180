using System.Numerics;

namespace Varrowmede.Engine.Ui;

/// <summary>Finds the topmost node under a place: the order of drawing, backwards.</summary>
internal static class HitTest
{
    public static Node? Find(Host host, Vector2 place)
    {
        var canvases = host.Display.Canvases;
        for (var i = canvases.Count - 1; i >= 0; i--)
        {
            if (canvases[i].IsShown && IsOpenTo(canvases[i].Node, place) && Find(canvases[i].Node, place) is { } found)
                return found;
        }

        return null;
    }

    private static Node? Find(Node node, Vector2 place)
    {
        if (!LetsThrough(node, place))
            return null;

        for (var i = node.Children.Count - 1; i >= 0; i--)
        {
            var child = node.Children[i];
            if (child.ActiveSelf && child.IsAlive && child.Get<Canvas>() == null && Find(child, place) is { } found)
                return found;
        }

        for (var i = 0; i < node.Components.Count; i++)
        {
            if (node.Components[i] is Widget { TakesTouches: true, IsActive: true } && node.Rect!.Contains(place))
                return node;
        }

        return null;
    }

    /// <summary>Whether canvases and groups above a canvas let touches through to it.</summary>
    private static bool IsOpenTo(Node canvas, Vector2 place)
    {
        for (var node = canvas; node != null; node = node.Parent)
        {
            if (node.Get<Canvas>() is { TakesTouches: false } || !LetsThrough(node, place))
                return false;
        }

        return true;
    }

    private static bool LetsThrough(Node node, Vector2 place) =>
        node.Get<Group>() is not { } group || (group.TakesTouches && (!group.Clips || node.Rect!.Contains(place)));
}
