using System.Numerics;
using Varrowmede.Engine.Sprites;

namespace Varrowmede.Engine.Ui.Drawing;

/// <summary>Turns the interface nodes of a host into quads.</summary>
internal sealed class Painter(Host host)
{
    private readonly Atlas atlas = host.Service<Atlas>();
    private QuadList target = new();
    private Box picture;
    private float between;
    private int? hiddenLayer;
    private Matrix3x2 fromCanvas;

    /// <summary>The picture with both sides, which are equally wide.</summary>
    private Box WholeWindow =>
        picture == Box.All ? picture : new Box(Vector2.Zero, picture.Max with { X = picture.Max.X + picture.Min.X });

    /// <summary>Draws a canvas with all below it that has no canvas of its own.</summary>
    /// <param name="window">What is drawn of all nodes that don't spread.</param>
    /// <param name="share">Part of the way from the last tick to the present one.</param>
    public void Paint(Node canvas, QuadList quads, Matrix3x2 toPixels, Box window, float share, int? withoutLayer = null)
    {
        (target, picture, between, hiddenLayer, fromCanvas) = (quads, window, share, withoutLayer, toPixels);
        var above = canvas.Parent == null ? Start(toPixels) : Inherit(canvas.Parent, toPixels);
        Paint(canvas, above);
    }

    private State Start(Matrix3x2 toPixels) =>
        new(toPixels, 1, picture, host.Display.SettledScale == host.Display.PixelsPerUnit);

    private State Inherit(Node node, Matrix3x2 toPixels) =>
        Enter(node, node.Parent == null ? Start(toPixels) : Inherit(node.Parent, toPixels));

    private State Enter(Node node, State above)
    {
        var here = Rect.LocalMatrix(node);
        var before = node.Rect?.PlaceBefore;
        // what is new may well begin to move, so its pixels are not made to measure yet
        var isNew = before == null && node.Rect != null && host.Display.HasWatcher;
        var hasMoved = before != null && before != here;
        var state = above with
        {
            Place = (hasMoved ? Matrix3x2.Lerp(before!.Value, here, between) : here) * above.Place,
            IsStill = above.IsStill && !isNew && !hasMoved,
            Window = node.Rect is { Spreads: true } && above.Window == picture ? WholeWindow : above.Window,
        };
        if (node.Get<Group>() is not { } group)
            return state;

        state = state with { Alpha = state.Alpha * group.Alpha };
        if (group.Mask is { } mask)
            state = state with { Window = state.Window.Cut(mask.Local.Transform(mask.ToCanvas * fromCanvas)) };
        return group.Clips && node.Rect != null
            ? state with { Window = state.Window.Cut(node.Rect.Local.Transform(state.Place)) }
            : state;
    }

    private void Paint(Node node, State above)
    {
        if (node.Layer == hiddenLayer)
            return;

        var state = Enter(node, above);
        if (state.Alpha <= 0 || state.Window.IsEmpty)
            return;

        for (var i = 0; i < node.Components.Count; i++)
        {
            if (node.Components[i] is Widget { IsActive: true, Colour.A: > 0 } widget)
                widget.Draw(BrushFor(widget, state));
        }

        for (var i = 0; i < node.Children.Count; i++)
        {
            var child = node.Children[i];
            if (child is { ActiveSelf: true, IsAlive: true } && child.Get<Canvas>() == null)
                Paint(child, state);
        }
    }

    private Brush BrushFor(Widget widget, State state) => new()
    {
        Target = target,
        Atlas = atlas,
        Place = state.Place,
        Window = state.Window,
        Colour = widget.Colour.Fade(state.Alpha),
        RestScale = host.Display.SettledScale,
        IsStill = state.IsStill,
    };

    private readonly record struct State(Matrix3x2 Place, float Alpha, Box Window, bool IsStill);
}
