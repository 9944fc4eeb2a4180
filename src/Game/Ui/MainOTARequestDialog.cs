/*
 * Gets the data of chapters fetched before the game goes on. Check runs the callback at once if
 * their state is OK, and otherwise opens the dialog. From then on Refresh polls OtaManager and
 * sets isOnWay, which decides whether the next click on btnOk pauses or starts. OnUpdate polls
 * too, and closes the dialog with the callback once the state is OK.
 */
using Varrowmede.Engine.Ui;
using Varrowmede.Net;
using Varrowmede.Util;

namespace Varrowmede.Ui;

/// <summary>Asks whether to fetch what a chapter still needs, and goes on as soon as it is there.</summary>
public sealed class MainOTARequestDialog(IReadOnlyList<int> chapterIds, Action? onCompleted) : KGameDialogBase<MainOTARequestView>
{
    private bool hasMoveToFront;
    private bool isOnWay;

    protected override float RefreshInterval => 0.1f;

    /// <summary>Goes on at once when nothing is missing.</summary>
    public static void Check(int chapterId, Action? onCompleted) => Check([chapterId], onCompleted);

    public static void Check(IReadOnlyList<int> chapterIds, Action? onCompleted)
    {
        if (OtaManager.Instance.QueryOtaStateByChapterIds(chapterIds).State == OtaState.OK)
            onCompleted?.Invoke();
        else
            new MainOTARequestDialog(chapterIds, onCompleted).Open();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.btnCancel, OnClose);
        GameUtils.AddListener(view.btnOk, () =>
        {
            // A pause clears the flag; if it stayed set, OnUpdate would answer a PENDING state by
            // moving the chapters to the front again.
            hasMoveToFront = !isOnWay;
            if (isOnWay)
                OtaManager.Instance.Pause();
            else
                chapterIds.ToList().ForEach(OtaManager.Instance.MoveToFront);
            Redraw();
        });
    }

    protected override void Refresh()
    {
        var (state, progress, size) = OtaManager.Instance.QueryOtaStateByChapterIds(chapterIds);
        // PENDING counts as under way only after the player has agreed; before that the button
        // still offers to start.
        isOnWay = state == OtaState.DOWNING || (state == OtaState.PENDING && hasMoveToFront);
        view.btnOk.Label!.Value = GameUtils.Localization(
            isOnWay ? "TID_UI_OTA_PAUSE" : state == OtaState.FAILED ? "TID_UI_OTA_REQUEST_RETRY" : "TID_UI_CONFIRM");
        view.slrProgress.Node.SetActive(isOnWay);
        view.slrProgress.Value = progress;
        // A size of 40 at progress 0.25 reads 10.00/40.00 MB.
        view.txtProgress.Value = $"{size * progress:F2}/{size:F2} MB";
        view.txtDescription.Value = state == OtaState.FAILED
            ? GameUtils.Localization("TID_UI_DOWNLOAD_FAILED")
            : GameUtils.Localization(isOnWay ? "TID_UI_OTA_REQUEST_DESC2" : "TID_UI_OTA_REQUEST_DESC", $"{size:F2}");
    }

    protected override void OnUpdate()
    {
        // PopDialog calls back at once for a dialog that is already closing, so another close
        // during the clip could run onCompleted twice.
        if (IsClosing)
            return;

        var state = OtaManager.Instance.QueryOtaStateByChapterIds(chapterIds).State;
        if (state == OtaState.OK)
            CloseDialog(onCompleted);
        else if (state == OtaState.PENDING && hasMoveToFront)
            GoOn();
    }

    /// <summary>Another chapter that could not be fetched has stopped them all.</summary>
    private void GoOn()
    {
        foreach (var id in chapterIds.Where(id => OtaManager.Instance.Query(id).State == OtaState.PENDING))
            OtaManager.Instance.MoveToFront(id);
    }
}

[Layout("Main_OTA_Request_Dialog")]
public sealed class MainOTARequestView : DialogViewBase
{
    public required Text txtDescription;
    public required Text txtProgress;
    public required Slider slrProgress;
    public required Button btnOk;
    public required Button btnCancel;
}
