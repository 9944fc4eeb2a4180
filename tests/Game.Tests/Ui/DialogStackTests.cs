/*
 * Checks KUIManager's stack of dialogs: who is told of a push or pop and when, how overlays are
 * layered, what touches beside a dialog do, and that failures leave the screen usable. Tests push
 * named dialogs through DialogTest, let time pass with Tick and compare what Told returns. What is
 * heard before a Tick happened within the call itself; the rest needs time to pass.
 */
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Ui;

public sealed class DialogStackTests : DialogTest
{
    [Fact]
    public void Dialogs_hear_their_life_in_order()
    {
        var home = Push("home");
        Tick();
        Assert.Equal("home will push, home push, home open, home pushed", Told());

        var box = Push("box");
        Assert.Equal("box will push, home below, box push", Told());
        Tick();
        Assert.Equal("box open, box pushed", Told());

        // Here home lies below box. Although box was on top already, it is told so again.
        Stack.PopDialog(home, () => Heard.Add("called back"));
        Assert.Equal("home pop, box on top, will pop", Told());
        Tick();
        Assert.Equal("home destroyed, home closed, popped, called back", Told());

        // Popping a dialog that has gone only calls back. Clearing the stack then destroys box
        // without telling it of a pop.
        Stack.PopDialog(home, () => Heard.Add("called back"));
        Stack.ClearAllDialogs();
        Tick();
        Assert.Equal("called back, box destroyed", Told());
        Assert.Null(Stack.GetTop());
    }

    [Fact]
    public void Layers_keep_their_order()
    {
        // The prompt layer lies one below the topmost dialog. Dialogs stand at 200, 400 and so on,
        // so an empty stack gives 199 and three dialogs give 599.
        Assert.Equal(199, Stack.GetPromptLayerOrder());
        var first = Push("first", id: Dialog.Main_Dialog);
        var notice = Push("notice", overlay: true);
        // Pushed after the overlay yet placed beneath it; notice stays on top and never hears that
        // it is below.
        var second = Push("second");
        Assert.Equal([first, second, notice], Stack.Dialogs);
        Assert.Equal([200, 400, 600], Stack.Dialogs.Select(dialog => dialog.SortingOrder));
        Assert.Equal(599, Stack.GetPromptLayerOrder());
        Assert.Equal(2, Stack.FindDialogIndex(notice));
        Assert.DoesNotContain("notice below", Told());
    }

    [Fact]
    public void New_screen_takes_the_place_of_all_below_it_but_not_of_overlays()
    {
        Push("home");
        var notice = Push("notice", overlay: true);
        // ClearAllAndPushDialog creates the dialog itself, so the name and list must be handed
        // over first, as Push does.
        TestDialog.Next = ("battle", Heard);
        var battle = Stack.ClearAllAndPushDialog<TestDialog>(Dialog.Main_Dialog)!;
        Assert.Equal([battle, notice], Stack.Dialogs);
    }

    [Fact]
    public void Touches_beside_a_dialog_close_it_once_it_stands()
    {
        Push("home", id: Dialog.Main_Dialog);
        Push("box");
        // No time has passed since the push, so box is still opening and must ignore the touch.
        TapBeside();
        Assert.Equal(2, Stack.Dialogs.Count);

        Tick();
        TapBeside();
        Assert.Single(Stack.Dialogs);

        // Only home is left, and its table row has touch_close 0, so the next touch must not close
        // it.
        Tick();
        TapBeside();
        Assert.Single(Stack.Dialogs);
    }

    [Fact]
    public void No_failure_leaves_the_screen_dead()
    {
        Push("home", id: Dialog.Main_Dialog);
        // The loaded table has no row for NULL: the push answers null and logs the failure instead
        // of throwing.
        Assert.Null(Stack.PushDialog<CommonDialog>(Dialog.NULL));
        Assert.Contains("Failed to load NULL", Log);
        // An exception from a dialog's constructor does reach the caller.
        Assert.ThrowsAny<Exception>(() => Stack.PushDialog<BrokenDialog>(Dialog.Main_Dialog));
        Tick();
        // Two dialogs are removed before they have finished opening, one by clearing the stack
        // down to home and one by closing itself.
        Push("gone while it opens");
        Stack.ClearDialogsTillLevel(1);
        Push("popped while it opens").CloseDialog();
        Tick();
        // A click on a new button in the top dialog arrives only if none of the failures above
        // left input blocked.
        var button = new Node("button", Stack.GetTop()!.Node);
        button.Add<Rect>();
        button.Add<Image>();
        var clicks = 0;
        button.Add<Button>().Clicked.Add(() => clicks++);
        Host.Input.Tap(button);
        Tick();
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void Dialogs_are_listed_by_name()
    {
        Push("home", id: Dialog.Main_Dialog);
        Assert.StartsWith("UIRoot\n  content\n", Stack.LogSubChild());
        Assert.EndsWith("\ncontent\n  Main_Dialog", Stack.LogSubChild());
    }

    /// <summary>
    /// The point lies near a corner, outside the box. A tick of 0.06 seconds delivers the touch but
    /// is too short for a dialog to finish opening.
    /// </summary>
    private void TapBeside()
    {
        Host.Input.Press(new Vector2(20, 20));
        Host.Input.Release();
        Tick(0.06);
    }

    private sealed class BrokenDialog : KGameDialogBase
    {
        public BrokenDialog() => throw new InvalidOperationException();
    }
}
