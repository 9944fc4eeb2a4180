/*
 * Checks the prompt messages, the waiting dialog and the loading tips on the dialog stack that
 * DialogTest provides. Messages go in as PromptShowText events and are read back as the first text
 * under the prompt layer, so AddPromptLayer has to come before the first Say. Time passes through
 * Tick alone.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using static Varrowmede.Runtime.Events.GameEvents;

namespace Varrowmede.Game.Tests.Ui;

/// <summary>What lies over the dialogs.</summary>
public sealed class LayerTests : DialogTest
{
    private static KGameEventComponent Events => Stack.GetEventComp();

    /// <summary>
    /// Null while no message is shown.
    /// </summary>
    private static string? Message => Stack.PromptLayer!.Node.Find<Text>()?.Value;

    [Fact]
    public void New_message_takes_the_place_of_the_old_one_and_has_its_full_time()
    {
        Stack.AddPromptLayer();
        Say("first");
        Tick(1.5);
        Say("second");
        // Three seconds after "first" and 1.5 after "second" the text still stands, so the new
        // message began its own time. It is gone at 2.5 seconds.
        Tick(1.5);
        Assert.Equal("second", Message);
        Tick(1);
        Assert.Null(Message);
    }

    [Fact]
    public void News_of_a_quest_stay_until_they_are_touched_and_only_hide_from_dialogs()
    {
        Stack.AddPromptLayer();
        Events.Listen<OnPromptTextClicked>(sent => Heard.Add($"{sent.type}"));
        Say("quest", PromptShowText.Type.QUEST_COMPLETED);
        Say("other");
        // Longer than an ordinary message lasts. The quest is still there, and "other" has not
        // replaced it.
        Tick(3);
        Assert.Equal("quest", Message);
        var above = KCommonMessageDialog.Tell("read me")!;
        Tick(0.5);
        Assert.Null(Message);
        above.CloseDialog();
        Tick(0.5);
        Assert.Equal("quest", Message);
        // Drops what was noted so far, so that Told gives the coming click alone.
        Heard.Clear();
        // The citadel dialog's loss and return of the top place hide and show the message too, at
        // once and without a tick.
        Events.Send(CitadelDialogOnLostTop.Create());
        Assert.Null(Message);
        Events.Send(CitadelDialogOnBecomeTop.Create());
        Host.Input.Tap(Stack.PromptLayer!.Node.Find<Button>()!.Node);
        Tick();
        Assert.Equal("QUEST_COMPLETED", Told());
        Assert.Null(Message);

        Say("quest", PromptShowText.Type.QUEST_COMPLETED);
        KCommonMessageDialog.Tell("read me");
        Tick(0.5);
        // A quest message that is hidden behind a dialog does give way to a new one, unlike a
        // visible one.
        Say("other");
        Assert.Equal("other", Message);
    }

    [Fact]
    public void Waiting_has_an_end_that_nobody_hears_of_when_it_is_over_before()
    {
        var ends = 0;
        KMainWaitingDialog.ShowWaiting("in vain").SetTimeout(1, () => ends++);
        // Hiding must cancel the limit of 1 second; the 2 seconds that follow would otherwise
        // bring the callback.
        KMainWaitingDialog.HideWaiting();
        Tick(2);
        Assert.Equal(0, ends);

        var waiting = KMainWaitingDialog.ShowWaiting("twice");
        waiting.SetTimeout(1, () => ends++);
        waiting.SetTimeout(2, () => ends++);
        // Both limits have passed by now, yet one callback is heard and the waiting has closed
        // itself.
        Tick(3);
        Assert.Equal(1, ends);
        Assert.False(KMainWaitingDialog.IsWaiting());
    }

    [Fact]
    public void Tips_come_at_their_time_and_only_once()
    {
        Load(("loading_tips", """
            id name loading_time en
            1 a 0 early
            2 b 5 soon
            3 c 5 soon
            4 d 12 late
            """));
        var loading = Stack.PushDialog<KMainLoadingDialog>(Dialog.Main_Loading_Dialog)!;
        var seen = new List<string>();
        // The steps add up to 1, 6, 11, 13 and 33 seconds. Tips are due at 0, 5, 5 and 12, so the
        // text changes at the second and fourth step. Rows 2 and 3 share time and text, so it does
        // not matter which of them is picked.
        foreach (var seconds in (double[])[1, 5, 5, 2, 20])
        {
            Tick(seconds);
            seen.Add(((LoadingView)loading.View!).txtTip.Value);
        }

        Assert.Equal(["early", "soon", "soon", "late", "late"], seen);
    }

    private static void Say(string text, PromptShowText.Type type = PromptShowText.Type.TIPS) =>
        Events.Send(PromptShowText.Create(text, type));
}
