using System.Collections;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime;
using Varrowmede.Util;

namespace Varrowmede.Ui;

/// <summary>
/// Covers everything while the player has to wait for somebody else: the server, a film, a purchase. Whoever shows it
/// hides it again.
/// </summary>
public sealed class KMainWaitingDialog : KComponentBase
{
    /// <summary>The clip that shows something is under way.</summary>
    public const string ANIM_CLIP1 = "Main_Waiting_loading";

    private WaitingView view = null!;

    /// <summary>Why it was shown last, for the log.</summary>
    public string reason { get; private set; } = "";

    private static KMainWaitingDialog currentDialog => KUIManager.Instance.WaitingLayer;

    /// <param name="tid">What the player reads; empty: nothing.</param>
    /// <param name="showClose">Whether he may go on without waiting.</param>
    /// <param name="playAnimClipName">Empty: nothing turns.</param>
    public static KMainWaitingDialog ShowWaiting(
        string reason, string tid = "", bool showClose = false, string playAnimClipName = "")
    {
        currentDialog.Show(reason, tid, showClose, playAnimClipName);
        return currentDialog;
    }

    public static void HideWaiting()
    {
        currentDialog.StopRoutines();
        currentDialog.Node.SetActive(false);
    }

    public static bool IsWaiting() => currentDialog.Node.ActiveSelf;

    /// <summary>Hides it after so many real seconds and calls back, unless it is hidden before.</summary>
    public void SetTimeout(float sec, Action onTimeout) => StartRoutine(Timeout(sec, onTimeout));

    protected override void OnCreate()
    {
        view = Layouts.Bind<WaitingView>(Node);
        GameUtils.AddListener(view.closeBtn, HideWaiting);
    }

    private static IEnumerator Timeout(float sec, Action onTimeout)
    {
        yield return Wait.RealSeconds(sec);
        HideWaiting();
        onTimeout();
    }

    private void Show(string why, string tid, bool showClose, string clip)
    {
        Host.Log.Info("waiting", why);
        reason = why;
        Node.SetActive(true);
        view.message.Node.SetActive(tid != "");
        KLocalizeLabel.SetText(view.message, tid);
        view.closeBtn.Node.SetActive(showClose);
        view.anim.Node.SetActive(clip != "");
        view.anim.Play(clip);
    }

    [Layout("Main_Waiting_Dialog")]
    private sealed class WaitingView : View
    {
        public required Text message;
        public required Button closeBtn;
        public required ClipPlayer anim;
    }
}
