/*
 * Checks the way from the queue of start-up tasks to the first dialog on the screen. Three tests
 * run the whole game through GameFixture: a plain start, a first start with lessons, and a start
 * whose home screen lacks an asset. The last test runs InitTask.Runner by itself on a bare
 * component, to show how a failing task stops the queue and how Retry takes it up again.
 */
using System.Collections;
using Varrowmede.Engine;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Runtime;

public sealed class StartUpTests
{
    [Fact]
    public void Tasks_run_in_their_order_to_the_home_menu()
    {
        using var game = GameFixture.Start();
        // The message of a log entry tagged start-up is the name of a task, so the log gives the
        // order in which tasks ran.
        var tasks = game.Log.Where(entry => entry.Tag == "start-up").Select(entry => entry.Message).ToList();
        Assert.Equal(47, tasks.Count);

        string[] order =
        [
            "KLocalizationManager Init", "KTableUtil LoadTable", "KGameRuntime CreateUserData", "KGameSettings Init",
            "KAudio Init", "KSocialLogic", "KGameLogic", "KActivityLogic", "KGameRuntime WaitLogin",
            "userData.OnLoginFinished", "KGameRuntime LogicStart",
        ];
        // Of the 47 logged names only the eleven in the list are kept, so this checks their order
        // among each other and that none is missing or logged twice.
        Assert.Equal(order, tasks.Where(order.Contains));
        Assert.Equal([Dialog.Main_Dialog], OnScreen.Dialogs);
        Assert.Empty(game.Errors);
        Assert.Equal(19, KGameRuntime.Instance.Node.Children.Count);
    }

    [Fact]
    public void First_start_tells_how_the_story_begins_and_leads_into_the_first_lesson_when_it_is_skipped()
    {
        using var game = new GameFixture(hasLessons: true);
        game.TickUntil(() => KGlobalValues.IsLoggedIn);
        game.Tick(seconds: 3);
        Assert.Equal([Dialog.Video_Dialog], OnScreen.Dialogs);

        OnScreen.Press("skip");
        game.Tick(seconds: 1);
        Assert.Equal([Dialog.Game_DialogRL], OnScreen.Dialogs);
        Assert.True(KGameRuntime.Instance.IsReady);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_home_screen_that_cannot_be_built_is_told_of_and_tried_again()
    {
        const string Missing = "MainPreparePage.xml";
        var (whole, broken) = (AssetStore.FindFolder(), Directory.CreateTempSubdirectory("assets").FullName);
        // Copies everything except the missing page, so the start fails at the home screen.
        KFileUtil.DirectoryCopy(whole, broken, [Missing], overwrite: true);
        using var game = new GameFixture(new HostOptions { AssetFolder = broken });
        game.TickUntil(() => OnScreen.Question != null);
        Assert.Contains("home screen", OnScreen.Question);
        Assert.False(KGameRuntime.Instance.IsReady);
        Assert.NotEmpty(game.Errors);

        // With nothing left out, this copy adds the page. Refresh has to come before the answer,
        // so that the next attempt can find the file.
        KFileUtil.DirectoryCopy(whole, broken, [], overwrite: true);
        game.Host.Assets.Refresh();
        OnScreen.Choose(1);
        game.TickUntil(() => KGameRuntime.Instance.IsReady);
        game.Tick(1);
        Assert.Equal([Dialog.Main_Dialog], OnScreen.Dialogs);
        Directory.Delete(broken, recursive: true);
    }

    [Fact]
    public void A_failing_task_holds_the_queue_until_it_works()
    {
        using var host = new Host();
        using var scope = host.Enter();
        var owner = new Node("owner").Add<Owner>();
        var queue = new InitTask.Runner();
        List<string> heard = [];
        var isBroken = true;
        queue.Add(() => heard.Add("first"));
        // The lambda reads isBroken each time it runs, so clearing the variable later lets the
        // same task succeed on Retry.
        queue.Add(() => heard.Add(isBroken ? throw new InvalidOperationException() : "second"), "second");
        queue.AddFunc(WaitABit);
        queue.onProgresEvent = progress => heard.Add($"{progress:F2}");
        queue.onFailEvent = task => heard.Add($"{task} failed");
        queue.onFinishEvent = () => heard.Add("end");

        queue.RunWith(owner);
        // Ten ticks pass, yet the failure is heard just once: a failed task is not repeated by
        // itself.
        Tick(10);
        Assert.Equal("second", queue.currentTask);
        isBroken = false;
        queue.Retry();
        Tick(3);
        // The expected list still ends with 1.00 and end, so pausing here must not keep the queue
        // from finishing.
        queue.Pause = true;
        Tick(20);
        // Progress is the share of finished tasks: 1 of 3 gives 0.33 and 2 of 3 gives 0.67. The
        // failure adds no progress.
        Assert.Equal(["first", "0.33", "second failed", "second", "0.67", "1.00", "end"], heard);

        void Tick(int times)
        {
            for (var i = 0; i < times; i++)
                host.Tick();
        }

        // A task that spans several ticks; it counts as finished only when its wait is over.
        static IEnumerator WaitABit()
        {
            yield return Wait.Seconds(0.1);
        }
    }

    /// <summary>
    /// Has no behaviour of its own; RunWith just needs a component to run the queue on.
    /// </summary>
    private sealed class Owner : Component;
}
