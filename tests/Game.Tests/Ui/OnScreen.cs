using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Ui;

/// <summary>What a player sees of the dialogs, and what he can press.</summary>
public static class OnScreen
{
    /// <summary>All open dialogs, from the bottom to the top.</summary>
    public static IEnumerable<Dialog> Dialogs => KUIManager.Instance.Dialogs.Select(dialog => dialog.DialogName);

    public static bool IsWaiting => KMainWaitingDialog.IsWaiting();

    /// <summary>What the message box on top says, or null without one.</summary>
    public static string? Question => Box == null ? null : string.Join('\n', TextsOf(Box.Node));

    private static KCommonMessageDialog? Box => KUIManager.Instance.GetTop() as KCommonMessageDialog;

    /// <summary>Presses a button of the message box, counted from the left.</summary>
    public static void Choose(int button) => Box!.Node.FindAll<Button>()[button].Click();

    /// <summary>Presses a button of the top dialog.</summary>
    public static void Press(string button) => KUIManager.Instance.GetTop()!.Node
        .FindAll<Button>(includeInactive: true).First(found => found.Node.Name == button).Click();

    private static IEnumerable<string> TextsOf(Node node) => node.FindAll<Text>().Select(text => text.Value);
}
