using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Intro;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Ui;

/// <summary>What a player sees of the dialogs, and what he can press.</summary>
public static class OnScreen
{
    /// <summary>Seconds that a player waits for a button, as while a dialog opens or a gate.</summary>
    private const double Patience = 5;

    /// <summary>All open dialogs, from the bottom to the top.</summary>
    public static IEnumerable<Dialog> Dialogs => KUIManager.Instance.Dialogs.Select(dialog => dialog.DialogName);

    public static bool IsWaiting => KMainWaitingDialog.IsWaiting();

    /// <summary>What the message box on top says, or null without one.</summary>
    public static string? Question => Box == null ? null : string.Join('\n', TextsOf(Box.Node));

    private static KCommonMessageDialog? Box => KUIManager.Instance.GetTop() as KCommonMessageDialog;

    private static Host Game => Host.Current;

    /// <summary>Presses a button of the message box, counted from the left.</summary>
    public static void Choose(int button) => Press(Box!.Node.FindAll<Button>()[button]);

    /// <summary>Presses the button of that name in the top dialog.</summary>
    public static void Press(string button, int times = 1)
    {
        var found = Find(button);
        Assert.True(found != null, $"{KUIManager.Instance.GetTop()!.DialogName} shows no button {button}.");
        Press(found, times);
    }

    /// <summary>
    /// Taps a button as a player does, and lets the game answer. Fails when it stays hidden, off, covered or out of the
    /// picture.
    /// </summary>
    /// <param name="times">More than once: as quickly as it goes, whatever the first tap has changed.</param>
    public static void Press(Button button, int times = 1)
    {
        var isReached = CanReach(button, Patience);
        Assert.True(isReached, $"{button.Node} cannot be pressed. Under the finger lies {Game.Input.Mouse.Over}.");
        for (; times > 0; times--)
        {
            Game.Input.Tap(button.Node);
            Game.Tick();
            Game.Tick();
        }
    }

    /// <summary>Whether the button of that name in the top dialog can be pressed once the dialog stands.</summary>
    public static bool Offers(string button) => Find(button) is { } found && CanReach(found, 0.5);

    /// <summary>Does what a lesson asks for. Its light must lie on what it points at. False: nobody speaks.</summary>
    public static bool ObeyLesson()
    {
        if (KUIManager.Instance.GetTop() is not MainIntroDialog lesson)
            return false;

        var lights = lesson.Node.FindAll<Image>().Where(image => image.Address == "ui/veil-hole");
        Assert.True(
            lesson.Target == null || lights.Any(light => GameUtils.GetBounds(light.Rect).Contains(GameUtils.GetBounds(lesson.Target.Rect))),
            $"No light falls on {lesson.Target?.Node}.");
        lesson.OnConfirmKey();
        return true;
    }

    /// <summary>All texts that can be seen there.</summary>
    public static IEnumerable<string> TextsOf(Node node) => node.FindAll<Text>().Select(text => text.Value);

    private static bool CanReach(Button button, double seconds)
    {
        var end = Game.Time.Now + seconds;
        do
        {
            Game.Input.Move(button.Rect.GetCentre());
            Game.Tick();
            if (button.CanInteract && Game.Input.Mouse.Over?.FindUp<Button>() == button)
                return true;
        }
        while (Game.Time.Now < end);

        return false;
    }

    private static Button? Find(string button) =>
        KUIManager.Instance.GetTop()!.Node.FindAll<Button>().Find(shown => shown.Node.Name == button);
}
