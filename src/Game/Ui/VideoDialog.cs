using System.Collections;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Ui;

/// <summary>
/// Plays a scene while the game works behind it. When the scene has ended, or was skipped, and the work is done, it
/// calls its owner, who closes it.
/// </summary>
/// <param name="scene">A layout with the clip <c>video</c>.</param>
public sealed class VideoDialog(string scene, Action? finished) : KGameDialogBase<VideoView>
{
    /// <summary>The clip of a scene's layout.</summary>
    private const string Film = "video";

    /// <summary>Real seconds after which it goes by itself, for no player must sit before a dark screen.</summary>
    private const double Patience = 30;

    private Action? onVideoFinish = finished;
    private ClipPlayer? player;
    private bool backgroundTaskFinished;

    public override ResBar ResBarMask => ResBar.ResNone;

    /// <summary>The scene has ended or was skipped.</summary>
    public bool LoopPointReached { get; private set; }

    public static void Show(string scene, Action? finished)
    {
        // the opening is shown before the start-up has loaded any words
        if (KTableManager.GetString().Entries.Count == 0)
            KTableUtil.ReloadStringTable();
        new VideoDialog(scene, finished).Open(overlay: true);
    }

    /// <summary>Tells the open scene, if there is one, that nothing has to wait for the work behind it.</summary>
    /// <param name="skip">From now on the player may skip it.</param>
    public static void OnBackgroundTaskFinished(bool skip) =>
        KUIManager.Instance.FindDialog<VideoDialog>()?.BackgroundTaskFinished(skip);

    public static void Pop() => KUIManager.Instance.PopDialog(KUIManager.Instance.FindDialog<VideoDialog>());

    public void BackgroundTaskFinished(bool skip)
    {
        if (skip)
            ShowSkip();
        backgroundTaskFinished = true;
        TryFinish();
    }

    public void ShowSkip() => view.skip.Node.SetActive(true);

    public override void OnLoseTop() => SetSpeed(0);

    public override void OnBecomeTop() => SetSpeed(1);

    public override void OnBackKey() { }

    public override void OnConfirmKey()
    {
        if (view.skip.Node.ActiveSelf)
            FinishVideo();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.skip, FinishVideo);
        player = Layouts.Build($"layouts/{scene}", view.rawImage).GetOrAdd<ClipPlayer>();
        player.Play(Film, FinishVideo);
    }

    private void FinishVideo()
    {
        if (LoopPointReached)
            return;

        LoopPointReached = true;
        view.skip.Node.SetActive(false);
        view.rawImage.SetActive(false);
        TryFinish();
    }

    private void TryFinish()
    {
        if (!LoopPointReached || !backgroundTaskFinished)
            return;

        var hearing = onVideoFinish;
        onVideoFinish = null;
        StartRoutine(CloseAfterAll());
        hearing?.Invoke();
    }

    private IEnumerator CloseAfterAll()
    {
        yield return Wait.RealSeconds(Patience);
        CloseDialog();
    }

    private void SetSpeed(float speed)
    {
        if (player != null)
            player.Speed = speed;
    }
}

[Layout("Video_Dialog")]
public sealed class VideoView : DialogViewBase
{
    public required Node rawImage;
    public required Button skip;
}
