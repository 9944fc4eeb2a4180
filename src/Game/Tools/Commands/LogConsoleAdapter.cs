using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Tools.Commands;

/// <summary>One line of a list.</summary>
/// <param name="targetObject">A click on the line shows or hides it.</param>
public sealed record LogItemModel(string content, Node? targetObject, Colour colour);

/// <summary>A long list of lines, the newest at the foot. Only those that are seen have rows.</summary>
public sealed class LogConsoleAdapter : View, IWheelHandler, IDragHandler
{
    public const int MAX_LOG = 10000;

    private const int MostRows = 40;
    private const int RowsByWheel = 3;
    private const float RowHeight = 46;
    private const int MostChildren = 100;

    private readonly List<LogItemModel> data = [];

    /// <summary>Lines below the lowest one that is seen.</summary>
    private int below;
    private float dragged;
    private bool isStale = true;

    public required Node rows;
    public required LogItemView row;

    public IReadOnlyList<LogItemModel> Data => data;

    private int Below
    {
        get => below;
        set => (below, isStale) = (Math.Clamp(value, 0, Math.Max(0, data.Count - PageSize)), true);
    }

    private int PageSize => (int)(Node.Rect!.Size.Y / RowHeight);

    public void Append(string content, Node? target = null, Colour? colour = null)
    {
        if (data.Count > MAX_LOG)
            data.RemoveRange(0, data.Count - MAX_LOG);
        data.Add(new LogItemModel(content, target, colour ?? Colour.White));

        // whoever looks at older lines goes on seeing them
        Below = below == 0 ? 0 : below + 1;
    }

    public void Clear()
    {
        data.Clear();
        Below = 0;
    }

    public LogItemModel? GetModel(int index) => data.ElementAtOrDefault(index);

    /// <summary>Lists a node and all below it, from its first line on.</summary>
    public void DumpNodeFrom(Node? root)
    {
        Clear();
        if (root == null)
            return;

        Append(root.Name, root);
        DumpNode(root, 1);
        Below = int.MaxValue;
    }

    /// <summary>A node with very many children keeps them to itself.</summary>
    public void DumpNode(Node parent, int indentation)
    {
        if (parent.Children.Count > MostChildren)
            return;

        foreach (var child in parent.Children)
        {
            Append(new string(' ', indentation) + child.Name, child);
            DumpNode(child, indentation + 1);
        }
    }

    void IWheelHandler.OnWheel(Vector2 turn) => Below += (int)turn.Y * RowsByWheel;

    void IDragHandler.OnDrag(PointerEvent touch)
    {
        dragged -= touch.Delta.Y;
        Below += (int)(dragged / RowHeight);
        dragged %= RowHeight;
    }

    protected override void OnUpdate()
    {
        if (!isStale)
            return;

        isStale = false;
        var end = data.Count - below;
        GameUtils.CreateWithTemplate(
            data[Math.Max(0, end - MostRows)..end], row, rows, (line, shown, _) => shown.UpdateFromModel(line));
    }
}

/// <summary>The row of a line.</summary>
public sealed class LogItemView : View, IPressHandler
{
    private static readonly Colour Shown = new(0, 255, 0);
    private static readonly Colour Hidden = new(255, 0, 0);

    private Node? target;

    public required Text text;

    public void UpdateFromModel(LogItemModel model)
    {
        target = model.targetObject;
        text.Value = model.content;
        text.Colour = target == null ? model.colour : ColourOf(target);
    }

    void IPressHandler.OnClick(PointerEvent touch)
    {
        if (target is not { IsAlive: true })
            return;

        target.SetActive(!target.ActiveSelf);
        text.Colour = ColourOf(target);
    }

    private static Colour ColourOf(Node node) => node.ActiveSelf ? Shown : Hidden;
}
