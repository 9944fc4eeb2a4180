using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui.Widgets;

/// <summary>Makes a window no higher than the list in it needs; at most it is as high as in its layout.</summary>
public sealed class ShrinkToList : Component
{
    private const float Least = 700;

    private ScrollView list = null!;
    private float most;

    protected override void OnCreate()
    {
        list = Node.FindAll<ScrollView>().First();
        most = Node.Rect!.Size.Y;
    }

    protected override void OnLateUpdate()
    {
        var rect = Node.Rect!;
        var wanted = list.Node.IsActive ? rect.Size.Y - list.Rect.Size.Y + list.Content.Size.Y : 0;
        rect.Size = rect.Size with { Y = Math.Clamp(wanted, Least, most) };
    }
}
