using System.Collections;
using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Pools;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Progression;

/// <summary>
/// The chapters of a mode side by side. The one in the middle is chosen and larger than the others, and the landscape moves
/// along with them.
/// </summary>
public sealed class ChapterListAdapter : Carousel
{
    public const string NORMAL_PATH = "prepare_bg_normal";
    public const string MASTER_PATH = "prepare_bg_master";

    /// <summary>Size and height of an island that stands aside, by those of the one in the middle.</summary>
    private const float AsideScale = 420f / 740;
    private const float AsideY = -60;

    /// <summary>How far from its centre its lock stands, where the edge of the screen does not cut it.</summary>
    private const float AsideLock = 128;

    public required ChapterListItemView itemTemplate;

    private readonly List<ChapterListItemView> items = [];
    private MainPreparePage preparePage = null!;
    private GameObjPool pool = null!;
    private PrepareBg? normalBg;
    private PrepareBg? masterBg;

    protected override int Count => items.Count;

    protected override float Step => itemTemplate.Node.Rect!.SizeDelta.X;

    private bool IsByDay => preparePage.CurrentMode == GameMode.Roguelike;

    /// <summary>Where the home screen remembers a new chapter until it has shown how that opens.</summary>
    public static LSKey NewUnlockedKey(GameMode mode) =>
        mode == GameMode.Roguelike ? LSKey.NORMAL_CHAPTER_UNLOCKED_NEW : LSKey.MASTER_CHAPTER_UNLOCKED_NEW;

    /// <summary>Whether a chapter looks locked: not reached yet, or its opening is still to be shown.</summary>
    public static bool ChapterItemLockVisible(GameMode mode, int chapterId) =>
        !UserData.Current.IsChapterReached(chapterId)
        || chapterId == KLocalStorage.GetInt(NewUnlockedKey(mode));

    public void Init(MainPreparePage page) => (preparePage, pool) = (page, Node.GetOrAdd<GameObjPool>());

    /// <summary>Shows the chapters of the page's mode, with one of them in the middle.</summary>
    public void InitItems(int targetChapterId)
    {
        InitChapterBg();
        var chapters = KTableManager.GetChapter().GetChaptersByMode(preparePage.CurrentMode);
        items.Clear();
        GameUtils.CreateWithTemplate(chapters, itemTemplate, content, (chapter, item, index) =>
        {
            item.Init(chapter.Id, preparePage.CurrentMode);
            item.button.Clicked.Clear();
            item.button.Clicked.Add(() => MoveTo(index));
            items.Add(item);
        });
        StandAt(KTableManager.GetChapterByID(targetChapterId)?.Index ?? 0);
    }

    public ChapterListItemView? GetMiddleItem() => items.ElementAtOrDefault(Selected);

    /// <summary>Shows how a new chapter opens, if there is one, and then chooses the chapter in the middle.</summary>
    public IEnumerator TryPlayUnlockAnim(Action? completed)
    {
        var key = NewUnlockedKey(preparePage.CurrentMode);
        if (KLocalStorage.GetInt(key) != 0)
        {
            Scroll.Interactable = false;

            // they would fly over the line that tells it; whoever leaves meanwhile sees it when he comes back
            yield return Wait.Until(() => KUIManager.Instance.PromptLayer is not { RewardsFly: true });
            KLocalStorage.SetInt(key, 0);
            foreach (var item in items)
            {
                item.UpdateLockedState(preparePage.CurrentMode);
                item.UpdateChapterProcess();
            }

            var opened = KTableManager.GetChapterByID(GetMiddleItem()?.ChapterId ?? 0);
            GameUtils.Prompt("TID_CODE_CHAPTER_OPENED", GameUtils.Localization(opened?.ChapterName ?? ""));
            var clip = IsByDay ? "ui_prepare_unlock_open" : "ui_prepare_unlock_open_master";
            if (GetMiddleItem()?.Node.Get<ClipPlayer>() is { } clips && clips.Has(clip))
            {
                KAudio.Instance.PlaySound("chapter_unlock");
                clips.Play(clip);
                yield return Wait.Seconds(clips.LengthOf(clip));
            }
        }

        SelectItem();
        Scroll.Interactable = true;
        completed?.Invoke();
    }

    protected override void OnLeave()
    {
        GetMiddleItem()?.Select(preparePage.CurrentMode, selected: false, withAnimation: true);
        preparePage.OnBeginDrag();
    }

    protected override void OnSnappingFinished()
    {
        SelectItem();
        preparePage.OnEndDrag();
    }

    /// <summary>Names fade and islands shrink with their distance from the middle.</summary>
    protected override void Place(int index, float way)
    {
        var (item, away) = (items[index], MathF.Abs(way));
        item.chapterTitle.GetOrAdd<Group>().Alpha = 1 - MathF.Min(1, 2 * away);
        item.island.Scale = new Vector3(1 + (AsideScale - 1) * away);
        item.island.Rect!.AnchoredPosition = new Vector2(0, AsideY * away);
        item.imgLock.Rect!.AnchoredPosition = item.imgLock.Rect!.AnchoredPosition with { X = -AsideLock * way };
    }

    protected override void OnMoved() => (IsByDay ? normalBg : masterBg)?.UpdateBgPos(Offset);

    private void SelectItem()
    {
        for (var i = 0; i < items.Count; i++)
            items[i].Select(preparePage.CurrentMode, i == Selected, withAnimation: i == Selected);
        if (GetMiddleItem() is { } middle)
            preparePage.OnSelectChapter(middle.ChapterId);
    }

    /// <summary>Each landscape is made when it is first looked at.</summary>
    private void InitChapterBg()
    {
        if (IsByDay)
            normalBg ??= MakeBg(NORMAL_PATH);
        else
            masterBg ??= MakeBg(MASTER_PATH);
        normalBg?.Node.SetActive(IsByDay);
        masterBg?.Node.SetActive(!IsByDay);
    }

    private PrepareBg MakeBg(string path)
    {
        var landscape = new Node(path, preparePage.View.bgRoot).Add<PrepareBg>();
        landscape.Init(path, preparePage.CurrentMode, pool, preparePage.View.decorationItem.Template!);
        return landscape;
    }
}
