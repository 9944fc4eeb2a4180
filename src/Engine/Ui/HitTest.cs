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
            var canvas = canvases[i].Node;
            if (canvases[i].IsShown && IsOpenTo(canvas, place) && Find(canvas, FromCanvas(canvas, place)) is { } found)
                return found;
        }

        return null;
    }

    /// <param name="place">From the node's own pivot, as for all below.</param>
    private static Node? Find(Node node, Vector2 place)
    {
        if (!LetsThrough(node, place))
            return null;

        for (var i = node.Children.Count - 1; i >= 0; i--)
        {
            var child = node.Children[i];
            if (child is { ActiveSelf: true, IsAlive: true } && child.Get<Canvas>() == null
                && Find(child, ToOwn(child, place)) is { } found)
                return found;
        }

        for (var i = 0; i < node.Components.Count; i++)
        {
            if (node.Components[i] is Widget { TakesTouches: true, IsActive: true } && node.Rect!.Local.Contains(place))
                return node;
        }

        return null;
    }

    /// <summary>Whether canvases and groups above a canvas let touches through to it.</summary>
    private static bool IsOpenTo(Node canvas, Vector2 place)
    {
        for (var node = canvas; node != null; node = node.Parent)
        {
            if (node.Get<Canvas>() is { TakesTouches: false } || !LetsThrough(node, FromCanvas(node, place)))
                return false;
        }

        return true;
    }

    private static bool LetsThrough(Node node, Vector2 place) =>
        node.Get<Group>() is not { } group
        || (group.TakesTouches
            && (!group.Clips || node.Rect!.Local.Contains(place))
            && group.Mask?.Contains(Vector2.Transform(place, node.Rect!.ToCanvas)) != false);

    /// <summary>Turns a place on the canvas into one from the node's pivot.</summary>
    private static Vector2 FromCanvas(Node node, Vector2 place) =>
        ToOwn(node, node.Parent == null ? place : FromCanvas(node.Parent, place));

    private static Vector2 ToOwn(Node node, Vector2 place) =>
        Matrix3x2.Invert(Rect.LocalMatrix(node), out var inverse) ? Vector2.Transform(place, inverse) : new(float.NaN);
}
