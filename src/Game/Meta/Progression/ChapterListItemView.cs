/*
 * Paints one carousel entry and keeps its lock and download state. ChapterListAdapter calls Init
 * as it fills the list, Select when the middle changes, and UpdateLockedState followed by
 * UpdateChapterProcess when a new chapter opens. IsLocked is a cached answer that the progress,
 * colours and clips read, so it must be refreshed before them. Select also decides whether the
 * download is shown, and OnUpdate then polls its state until the content is complete.
 */
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Net;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Meta.Progression;

/// <summary>One chapter of the carousel: its island, its name, and how far the player has come.</summary>
public sealed class ChapterListItemView : View
{
    private const float DownloadCheckInterval = 0.2f;

    /// <summary>How bright an island is that can be played but stands aside.</summary>
    private static readonly Colour Aside = new(0xD4, 0xC4, 0xBC);

    /// <summary>A locked island is grey with a touch of the evening.</summary>
    private static readonly Colour Locked = new(0xE2, 0xE5, 0xFF);

    public required Node chapterTitle;
    public required Text txtChapterName;
    public required Text txtLevelProcess;
    public required Slider slrLevelProcess;

    /// <summary>What grows as the chapter comes to the middle.</summary>
    public required Node island;
    public required Image chapterIcon;
    public required Node imgLock;

    /// <summary>The player's hero, who stands on the chosen island.</summary>
    public required Image imgHero;
    public required Slider slrDownloadProgress;
    public required Text txtDownloadProgress;
    public required Text txtDownloadMessage;

    private float timer;
    /// <summary>
    /// Set once the content is complete and cleared only by Init; in between UpdateOtaUi asks no
    /// more.
    /// </summary>
    private bool otaOk;
    /// <summary>
    /// True only for a chosen chapter that is not locked. Select sets it, and the next poll acts on
    /// it.
    /// </summary>
    private bool outerShowOTA;

    public int ChapterId { get; private set; }

    public bool IsLocked { get; private set; }

    public Button button => Node.Get<Button>()!;

    private static UserData Player => UserData.Current;

    private ClipPlayer Clips => Node.Get<ClipPlayer>()!;

    public void Init(int chapterId, GameMode mode)
    {
        (ChapterId, otaOk) = (chapterId, false);
        // Needs the new ChapterId, and must come before the progress and Select below, which both
        // read IsLocked.
        UpdateLockedState(mode);
        if (KTableManager.GetChapterByID(chapterId) is not { } chapter)
            return;

        // Index counts from zero, so the first chapter is shown as number 1.
        txtChapterName.Value = GameUtils.Localization(
            "TID_CODE_CHAPTER", chapter.Index + 1, GameUtils.Localization(chapter.ChapterName));
        chapterIcon.Address = chapter.Icon;
        imgHero.Address = KTableManager.GetHeroByID(Player.HeroId)?.PictureCard ?? "";
        UpdateChapterProcess();
        Select(mode, selected: false, withAnimation: false);
        UpdateOtaUi();
    }

    public void UpdateLockedState(GameMode mode) =>
        IsLocked = ChapterListAdapter.ChapterItemLockVisible(mode, ChapterId);

    /// <summary>Shows the floors that the player has behind him.</summary>
    public void UpdateChapterProcess()
    {
        if (KTableManager.GetChapterByID(ChapterId) is not { } chapter)
            return;

        var name = GameUtils.Localization(chapter.ChapterName);
        var floors = KTableManager.GetMapTerrain().GroupByChapter.GetValueOrDefault(ChapterId)?.Count ?? 0;
        var floor = Player.ChapterLevelReached(chapter.GameMode, ChapterId, out _, out var isCleared);
        // LevelProgress is the floor he stands on, so the floors behind him are one fewer: 4 of 10
        // gives 3 and a slider at 0.3. Without a record it counts as 1, which gives 0. The lock
        // goes first, so even a cleared chapter shows 0 while its opening is still to be shown.
        var done = IsLocked ? 0 : isCleared ? floors : (floor?.LevelProgress ?? 1) - 1;
        txtLevelProcess.Value = isCleared && !IsLocked
            ? GameUtils.Localization("TID_CODE_CHAPTER_CLEAR", name)
            : GameUtils.Localization("TID_CODE_CHAPTER_PROGRESS", name, done, floors);
        slrLevelProcess.Value = floors == 0 ? 0 : (float)done / floors;
        if (IsLocked)
            GameUtils.ToLastFrame(Clips, "ui_prepare_unlock_idle");
    }

    public void Select(GameMode mode, bool selected, bool withAnimation)
    {
        outerShowOTA = selected && !IsLocked;
        // Hidden at once, because the early exit of UpdateOtaUi hides only the slider; the next
        // poll shows it again if content is missing.
        txtDownloadMessage.Node.SetActive(false);
        chapterIcon.IsGrey = IsLocked;
        chapterIcon.Colour = IsLocked ? Locked : selected ? Colour.White : Aside;
        Clips.Stop();
        if (IsLocked)
        {
            GameUtils.ToFirstFrame(Clips, "ui_prepare_locked_idle");
            return;
        }

        var clip = (mode == GameMode.Roguelike, selected) switch
        {
            (true, true) => "ui_prepare_open_slected",
            (true, false) => "ui_prepare_close_slected",
            (false, true) => "ui_prepare_open_master_selected",
            _ => "ui_prepare_close_master_selected",
        };
        if (withAnimation)
            Clips.Play(clip);
        else
            GameUtils.ToLastFrame(Clips, clip);
    }

    protected override void OnUpdate()
    {
        timer += Host.Time.Delta;
        if (timer < DownloadCheckInterval)
            return;

        // Time beyond the interval is dropped, so there is at most one query per frame and about
        // five a second.
        timer = 0;
        UpdateOtaUi();
    }

    /// <summary>The chosen chapter tells when its content is still on the way.</summary>
    private void UpdateOtaUi()
    {
        if (otaOk || !outerShowOTA)
        {
            slrDownloadProgress.Node.SetActive(false);
            return;
        }

        var (state, progress, size) = OtaManager.Instance.QueryOtaStateByChapterId(ChapterId);
        otaOk = state == OtaState.OK;
        // The bar stands only during the download itself, while the message below also covers
        // waiting and failure.
        slrDownloadProgress.Node.SetActive(state == OtaState.DOWNING);
        slrDownloadProgress.Value = progress;
        // Progress is a share from 0 to 1: 0.25 of a size of 40 reads as 10 of 40 MB.
        txtDownloadProgress.Value = $"{size * progress:F2}/{size:F2} MB";
        txtDownloadMessage.Node.SetActive(!otaOk);
        KLocalizeLabel.SetText(txtDownloadMessage, state switch
        {
            OtaState.PENDING => "TID_UI_WAITING_DOWNLOAD",
            OtaState.DOWNING => "TID_UI_OTA_INFO",
            _ => "TID_UI_DOWNLOAD_FAILED",
        });
    }
}
