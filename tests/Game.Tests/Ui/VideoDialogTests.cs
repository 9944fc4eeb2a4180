/*
 * Checks when the video dialog calls its owner back: both the scene and the background work must
 * be done, in either order. The tests tick past the scene's length and report the work through the
 * static OnBackgroundTaskFinished.
 */
using Varrowmede.Engine.Ui;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Ui;

public sealed class VideoDialogTests : DialogTest
{
    private int finished;

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Owner_hears_once_when_scene_and_work_are_both_done(bool isWorkFirst)
    {
        Push("home");
        VideoDialog.Show("Video/video_01", () => finished++);
        if (isWorkFirst)
            VideoDialog.OnBackgroundTaskFinished(skip: true);
        // The scene is still running at 14 seconds and over at 17.
        Tick(14);
        Assert.Equal(0, finished);

        Tick(3);
        Assert.Equal(isWorkFirst ? 1 : 0, finished);
        // With the work done first, this second report must not call the owner again.
        VideoDialog.OnBackgroundTaskFinished(skip: false);
        Assert.Equal(1, finished);
    }

    [Fact]
    public void Scene_can_be_skipped_waits_below_a_message_and_goes_by_itself_when_nobody_takes_it_away()
    {
        VideoDialog.Show("Video/video_01", () => finished++);
        VideoDialog.OnBackgroundTaskFinished(skip: true);
        var message = Push("message", overlay: true);
        // Longer than the whole scene, yet it does not end below the message.
        Tick(20);
        Assert.Equal(0, finished);

        message.CloseDialog();
        Tick();
        Host.Input.Tap(Stack.GetTop()!.Node.FindAll<Button>().Single().Node);
        Tick();
        Assert.Equal(1, finished);

        Tick(31);
        Assert.Empty(Stack.Dialogs);
    }
}
