using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Intro;

/// <summary>
/// What a step points at. Screens mark it in their layouts, or later by <see cref="Node.Tag"/>: <c>tag="lesson 301"</c> is
/// what the player shall touch, <c>tag="look 302"</c> only what he shall look at. Several steps may share a mark.
/// </summary>
/// <param name="IsTarget">The step goes on when this is touched.</param>
public sealed record IntroTargetObject(Node Node, bool IsTarget)
{
    public const string Touch = "lesson";
    public const string Look = "look";

    public Rect Rect => Node.Rect!;

    /// <summary>Who gets the touches: the marked part, or the button that it belongs to.</summary>
    public Node? Receiver
    {
        get
        {
            for (var node = Node; node != null; node = node.Parent)
            {
                if (node.Components.Any(component => component is IPressHandler))
                    return node;
            }

            return null;
        }
    }

    /// <summary>All that is marked for a step and can be seen, what is to be touched first.</summary>
    public static List<IntroTargetObject> Find(int step)
    {
        var found = new List<IntroTargetObject>();
        Search(KUIManager.Instance.Node, step, found);
        return [.. found.OrderByDescending(target => target.IsTarget)];
    }

    /// <summary>The steps for which a tag marks its node.</summary>
    public static IEnumerable<int> StepsOf(string tag) =>
        tag.Split(' ') is [Touch or Look, .. var steps] ? steps.Select(step => int.TryParse(step, out var id) ? id : 0) : [];

    private static void Search(Node node, int step, List<IntroTargetObject> found)
    {
        if (!node.ActiveSelf)
            return;

        if (node.Tag != "" && StepsOf(node.Tag).Contains(step) && IsOnScreen(node.Rect!))
            found.Add(new IntroTargetObject(node, node.Tag.StartsWith(Touch, StringComparison.Ordinal)));
        foreach (var child in node.Children)
            Search(child, step, found);
    }

    private static bool IsOnScreen(Rect rect)
    {
        var (centre, display) = (rect.GetCentre(), rect.Host.Display);
        var side = Spreads(rect.Node) ? display.Side : 0;
        return centre.X > -side && centre.Y > 0 && centre.X < display.Size.X + side && centre.Y < display.Size.Y;
    }

    /// <summary>Whether it is also seen beside the picture, in a wide window.</summary>
    private static bool Spreads(Node? node) => node != null && (node.Rect is { Spreads: true } || Spreads(node.Parent));
}
