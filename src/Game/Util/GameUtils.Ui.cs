using System.Drawing;
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Scene;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Ui.Counters;

namespace Varrowmede.Util;

/// <summary>Buttons, lists from a template, and places of the interface.</summary>
public static partial class GameUtils
{
    /// <summary>Where rewards fly from that nothing on the screen stands for.</summary>
    public static Vector3 ScreenCentre => new(Host.Current.Display.Size / 2, 0);

    /// <summary>Shows a line that goes by itself.</summary>
    public static void Prompt(string text) =>
        Host.Current.Service<KEventManager>().Send(GameEvents.PromptShowText.Create(Localization(text)));

    public static void Prompt(string tid, params object?[] arguments) => Prompt(Localization(tid, arguments));

    /// <summary>Adds what a click does, and the click's sound once behind all of it.</summary>
    public static void AddListener(Button button, Action handler, bool playDefaultSound = true)
    {
        Action sound = KAudio.Instance.PlayButtonSound;
        button.Clicked.Add(handler);
        button.Clicked.RemoveAll(other => other == sound);
        if (playDefaultSound)
            button.Clicked.Add(sound);
    }

    /// <summary>Lets a click do this and nothing else, for buttons that are used again.</summary>
    public static void SetListener(Button button, Action handler)
    {
        button.Clicked.Clear();
        AddListener(button, handler);
    }

    /// <summary>Binds a button to the handler of its name, if there is one.</summary>
    public static void BindWithName(Button button, IReadOnlyDictionary<string, Action> handlers)
    {
        if (handlers.TryGetValue(button.Node.Name, out var handler))
            AddListener(button, handler);
    }

    /// <summary>
    /// Shows one copy of a template for each item. Copies stay and are used again, so whatever moves in one goes on; the
    /// template itself is the first of them when it lies below the parent.
    /// </summary>
    public static void CreateWithTemplate<TData, TTemplate>(
        IEnumerable<TData> data, TTemplate template, Node parent, Action<TData, TTemplate, int>? init = null)
        where TTemplate : Component
    {
        var copies = parent.FindAll<TTemplate>(includeInactive: true);
        if (!copies.Contains(template))
            template.Node.SetActive(false);

        var index = 0;
        foreach (var item in data)
        {
            var copy = index < copies.Count ? copies[index] : template.Node.Template!.Build(parent).Get<TTemplate>()!;
            copy.Node.SetActive(true);
            if (copy.Node.Parent != parent)
                copy.Node.SetParent(parent, keepWorld: true);
            init?.Invoke(item, copy, index++);
        }

        foreach (var unused in copies.Skip(index))
            unused.Node.SetActive(false);
    }

    /// <summary>Sets only the alpha of a widget, from 0 to 1.</summary>
    public static Colour SetAlpha(Widget? widget, float alpha) =>
        widget == null ? Colour.Clear : widget.Colour = new Colour(widget.Colour.Rgb, alpha);

    /// <summary>Sets the text at a path of names below a node.</summary>
    public static void FindAndSetText(Node root, string path, string text)
    {
        if (FindChindComponentByName<Text>(root, path) is { } label)
            label.Value = text;
    }

    /// <summary>Lets touches through everything but buttons.</summary>
    public static void DisableRaycastTargetRecursive(Node root)
    {
        if (root.Get<Button>() == null && root.Get<Widget>() is { } widget)
            widget.TakesTouches = false;
        foreach (var child in root.Children)
            DisableRaycastTargetRecursive(child);
    }

    /// <summary>Sets the distance from the parent's upper side.</summary>
    public static Rect SetTop(Rect rect, float top)
    {
        rect.OffsetMax = rect.OffsetMax with { Y = -top };
        return rect;
    }

    public static Rect SetRight(Rect rect, float right)
    {
        rect.OffsetMax = rect.OffsetMax with { X = -right };
        return rect;
    }

    public static Rect SetLeft(Rect rect, float left)
    {
        rect.OffsetMin = rect.OffsetMin with { X = left };
        return rect;
    }

    public static Rect SetBottom(Rect rect, float bottom)
    {
        rect.OffsetMin = rect.OffsetMin with { Y = bottom };
        return rect;
    }

    /// <summary>The rectangle on the canvas.</summary>
    public static RectangleF WorldRect(Rect rect)
    {
        var (min, max) = CornersOf(rect);
        return new RectangleF(min.X, min.Y, max.X - min.X, max.Y - min.Y);
    }

    public static bool RectContainsWorldPostion(Rect rect, Vector2 point) =>
        RetargetWorldPositionInRect(rect, point) == point;

    /// <summary>The nearest point inside the rectangle.</summary>
    public static Vector2 RetargetWorldPositionInRect(Rect rect, Vector2 point)
    {
        var (min, max) = CornersOf(rect);
        return Vector2.Clamp(point, min, max);
    }

    /// <summary>Half of the diagonal on the canvas.</summary>
    public static float CaleWorldRaduis(Rect rect)
    {
        var (min, max) = CornersOf(rect);
        return Vector2.Distance(min, max) / 2;
    }

    /// <summary>The upright box around a rectangle that may be turned.</summary>
    public static RectangleF GetBounds(Rect rect)
    {
        Span<Vector2> corners = stackalloc Vector2[4];
        rect.GetCorners(corners);
        var (min, max) = (corners[0], corners[0]);
        foreach (var corner in corners)
            (min, max) = (Vector2.Min(min, corner), Vector2.Max(max, corner));
        return new RectangleF(min.X, min.Y, max.X - min.X, max.Y - min.Y);
    }

    /// <summary>The point of the ground behind a point of the canvas; without a camera the canvas point itself.</summary>
    public static Vector3 ScreenPointToWorld(SceneCamera? camera, Vector2 point)
    {
        var size = Host.Current.Display.Size;
        return camera?.ToGround(point with { Y = size.Y - point.Y }, size) ?? new Vector3(point, 0);
    }

    /// <summary>Where a scroll view's content has to lie to bring a child into view.</summary>
    public static Vector2 GetSnapToPositionToBringChildIntoView(ScrollView scroll, Rect child, int offset = 0)
    {
        scroll.Host.Display.Refresh();
        var place = scroll.Rect.LocalPosition + child.LocalPosition;
        return new Vector2(-place.X, offset - place.Y);
    }

    /// <summary>Colours a text from its foot to its head; with one colour all of it.</summary>
    public static void SetGradientColor(Text text, Colour foot, Colour? head = null)
    {
        text.Colour = head ?? foot;
        text.LowColour = head == null ? null : foot;
    }

    /// <summary>The place on the canvas to which icons of an item fly: that of the counter on top.</summary>
    public static Vector2? GetFirstResLabelTransform(int itemId)
    {
        var counters = KUIManager.Instance.Node.FindAll<KResBar>().Where(counter => counter.ItemId == itemId).ToList();
        if (counters.Count == 0)
            Host.Current.Log.Warn("ui", $"no counter shows item {itemId}");
        counters.Sort((a, b) => CompareHierarchy(a.Node, b.Node));
        return counters.LastOrDefault()?.FlyTarget;
    }

    private static (Vector2 Min, Vector2 Max) CornersOf(Rect rect)
    {
        Span<Vector2> corners = stackalloc Vector2[4];
        rect.GetCorners(corners);
        return (corners[0], corners[2]);
    }
}
