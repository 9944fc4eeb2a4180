/*
 * Builds a toggle group with one disabled button and two that share an id, then checks what the
 * group reports and which states remain after a click and after a selection by id.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Ui.Widgets;
using static Varrowmede.Ui.Widgets.KToggleButtonGroup;

namespace Varrowmede.Game.Tests.Ui;

public sealed class ToggleGroupTests : HostTest
{
    [Fact]
    public void A_group_marks_what_was_clicked_and_leaves_the_disabled_alone()
    {
        var group = new Node("group").Add<KToggleButtonGroup>();
        var buttons = "abb".Select(id => Make(group.Node, $"{id}")).ToList();
        List<string> heard = [];
        group.OnClick.Add(heard.Add);
        buttons[0].SetButtonStatus(ButtonState.Disabled);
        group.Refresh();
        Assert.Empty(heard);

        buttons[1].Node.Get<Button>()!.Click();
        // One click is reported twice, because two buttons bear the id "b". Selecting "a" then
        // resets both, while the disabled button keeps its state.
        Assert.Equal(["b", "b"], heard);
        group.Select("a");
        Assert.Equal(
            [ButtonState.Disabled, ButtonState.Normal, ButtonState.Normal], buttons.Select(button => button.State));
    }

    private static KToggleButton Make(Node group, string id)
    {
        var node = new Node(id, group);
        node.Add<Rect>();
        node.Add<Image>();
        return node.Add<KToggleButton>();
    }
}
