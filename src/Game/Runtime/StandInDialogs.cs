using Varrowmede.Engine;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using static Varrowmede.Protocol.Api.Credential.Types;

namespace Varrowmede.Runtime;

/// <summary>
/// STAND-IN until there are dialogs: knows which are open and asks questions. Its methods are those that the stack of
/// dialogs will have.
/// </summary>
public sealed class StandInDialogs
{
    private readonly List<Dialog> open = [];

    public static StandInDialogs Instance => Host.Current.Service<StandInDialogs>();

    /// <summary>From the bottom to the top.</summary>
    public IReadOnlyList<Dialog> Open => open;

    /// <summary>The question on the screen, if there is one.</summary>
    public Question? Asked { get; private set; }

    /// <summary>What the overlay says that keeps touches off while something is under way; null without it.</summary>
    public string? Waiting { get; private set; }

    /// <summary>Hears what the player chooses on the welcome screen, which stays until it is popped.</summary>
    public Action<CredentialType>? Welcome { get; private set; }

    /// <summary>How far the start-up has come, 0 to 1.</summary>
    public float Progress { get; set; }

    public void Push(Dialog dialog) => open.Add(dialog);

    public void Pop(Dialog dialog) => open.Remove(dialog);

    public void ClearAllDialogs()
    {
        open.Clear();
        Asked = null;
    }

    public void ShowWaiting(string text) => Waiting = text;

    public void HideWaiting() => Waiting = null;

    public void ShowWelcome(Action<CredentialType> chosen)
    {
        Push(Dialog.Welcome_Dialog);
        Welcome = chosen;
    }

    /// <summary>Shows how far another account has come, and asks whether to go on with it.</summary>
    public void AskProgress(PBUserData? other, Action confirmed, Action closed) => Ask(
        $"TID_CODE_PROGRESS_CHAPTER {other?.GetGem() ?? 0}", new("TID_UI_YES", confirmed), new("TID_UI_NO", closed));

    /// <summary>Shows a message with buttons; any of them closes it.</summary>
    public void Ask(string text, params Answer[] answers) => Asked = new Question(text, answers);

    public void Choose(int answer)
    {
        var question = Asked;
        Asked = null;
        question?.Answers[answer].Chosen();
    }

    public void OnBackKey()
    {
        if (Asked != null)
            return;

        if (open is [.., not Dialog.Main_Dialog and not Dialog.Main_Loading_Dialog])
            open.RemoveAt(open.Count - 1);
        else if (open.Count > 0)
            Host.Current.Service<KEventManager>().Send(GameEvents.GameAskForQuit.Create());
    }

    public sealed record Answer(string Text, Action Chosen);

    public sealed record Question(string Text, Answer[] Answers);
}
