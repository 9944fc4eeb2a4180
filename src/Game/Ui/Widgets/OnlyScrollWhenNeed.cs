using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui.Widgets;

/// <summary>Lets the scroll view of its node scroll only while the content is longer than the view.</summary>
public sealed class OnlyScrollWhenNeed : Component
{
    /// <summary>For whoever has changed the content. Answers whether it scrolls now.</summary>
    public bool Check()
    {
        Host.Display.Refresh();
        var scroll = Node.Get<ScrollView>()!;
        var axis = scroll.IsHorizontal ? 0 : 1;
        return scroll.Enabled = scroll.Content.Size[axis] > scroll.Rect.Size[axis];
    }

    protected override void OnStart() => Check();
}
