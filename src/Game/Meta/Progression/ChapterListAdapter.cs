using System.Collections;
using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Pools;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Util;

namespace Varrowmede.Meta.Progression;

/// <summary>
/// The chapters of a mode side by side. The one in the middle is chosen and larger than the others. It changes by a drag,
/// the wheel, or a tap on a neighbour, and the landscape moves along.
/// </summary>
public sealed class ChapterListAdapter : View, IDragHandler, IWheelHandler
{
    public const string NORMAL_PATH = "prepare_bg_normal";
    public const string MASTER_PATH = "prepare_bg_master";

    /// <summary>Size and height of an island that stands aside, by those of the one in the middle.</summary>
    private const float AsideScale = 420f / 740;
    private const float AsideY = -60;

    /// <summary>How far from its centre its lock stands, where the edge of the screen does not cut it.</summary>
    private const float AsideLock = 128;

    /// <summary>The part of the way to the next chapter after which a drag ends there.</summary>
    private const float EnoughForNext = 0.15f;
    private const float SnapSeconds = 0.3f;

    public required Node content;
    public required ChapterListItemView itemTemplate;

    private readonly List<ChapterListItemView> items = [];
    private MainPreparePage preparePage = null!;
    private GameObjPool pool = null!;
    private PrepareBg? normalBg;
    private PrepareBg? masterBg;
    private Tween? snap;
    private int selected;
    private float shownOffset = float.NaN;

    private bool IsByDay => preparePage.CurrentMode == GameMode.Roguelike;

    private ScrollView Scroll => Node.Get<ScrollView>()!;

    private float Step => itemTemplate.Node.Rect!.SizeDelta.X;

    /// <summary>How far the chapters have moved to the left.</summary>
    private float Offset
    {
        get => -content.Rect!.AnchoredPosition.X;
        set => content.Rect!.AnchoredPosition = content.Rect.AnchoredPosition with { X = -value };
    }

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
        snap?.Kill();
        selected = Math.Max(0, KTableManager.GetChapterByID(targetChapterId)?.Index ?? 0);
        Offset = selected * Step;
        Host.Display.Refresh();
        Follow();
    }

    public ChapterListItemView? GetMiddleItem() => items.ElementAtOrDefault(selected);

    /// <summary>Shows how a new chapter opens, if there is one, and then chooses the chapter in the middle.</summary>
    public IEnumerator TryPlayUnlockAnim(Action? completed)
    {
        var key = NewUnlockedKey(preparePage.CurrentMode);
        if (KLocalStorage.GetInt(key) != 0)
        {
            Scroll.Interactable = false;
            KLocalStorage.SetInt(key, 0);
            foreach (var item in items)
            {
                item.UpdateLockedState(preparePage.CurrentMode);
                item.UpdateChapterProcess();
            }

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

    void IDragHandler.OnDragStart(PointerEvent touch)
    {
        if (Scroll.CanInteract)
            Leave();
    }

    void IDragHandler.OnDrag(PointerEvent touch) { }

    void IDragHandler.OnDragEnd(PointerEvent touch)
    {
        if (!Scroll.CanInteract)
            return;

        var way = Offset / Step - selected;
        var chapters = MathF.Abs(way) < EnoughForNext ? 0 : Math.Max(1, (int)MathF.Round(MathF.Abs(way)));
        SnapTo(selected + MathF.Sign(way) * chapters);
    }

    void IWheelHandler.OnWheel(Vector2 turn) => MoveTo(selected - MathF.Sign(turn.X + turn.Y));

    protected override void OnLateUpdate()
    {
        if (Offset != shownOffset)
            Follow();
    }

    private void MoveTo(int index)
    {
        index = Math.Clamp(index, 0, Math.Max(items.Count - 1, 0));
        if (index == selected || !Scroll.CanInteract)
            return;

        Leave();
        SnapTo(index);
    }

    /// <summary>The chapters begin to move.</summary>
    private void Leave()
    {
        snap?.Kill();
        GetMiddleItem()?.Select(preparePage.CurrentMode, selected: false, withAnimation: true);
        preparePage.OnBeginDrag();
    }

    private void SnapTo(int index)
    {
        selected = Math.Clamp(index, 0, Math.Max(items.Count - 1, 0));
        snap = Tween.Of(Offset, selected * Step, SnapSeconds, value => Offset = value, EaseType.CubicOut)
            .Then(OnSnappingFinished).Run(this);
    }

    private void OnSnappingFinished()
    {
        SelectItem();
        preparePage.OnEndDrag();
    }

    private void SelectItem()
    {
        for (var i = 0; i < items.Count; i++)
            items[i].Select(preparePage.CurrentMode, i == selected, withAnimation: i == selected);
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

    /// <summary>Names fade and islands shrink with their distance from the middle.</summary>
    private void Follow()
    {
        shownOffset = Offset;
        for (var i = 0; i < items.Count; i++)
        {
            var way = Math.Clamp(i - Offset / Step, -1, 1);
            var away = MathF.Abs(way);
            items[i].chapterTitle.GetOrAdd<Group>().Alpha = 1 - MathF.Min(1, 2 * away);
            items[i].island.Scale = new Vector3(1 + (AsideScale - 1) * away);
            items[i].island.Rect!.AnchoredPosition = new Vector2(0, AsideY * away);
            items[i].imgLock.Rect!.AnchoredPosition = items[i].imgLock.Rect!.AnchoredPosition with { X = -AsideLock * way };
        }

        (IsByDay ? normalBg : masterBg)?.UpdateBgPos(Offset);
    }
}
