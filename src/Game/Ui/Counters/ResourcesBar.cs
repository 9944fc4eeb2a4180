using System.Collections;
using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Ui.Counters;

/// <summary>
/// The counters at the top of the screen. The top dialog says which there are and what they do, or leaves that to the
/// one below. They lie right above the dialog that declared them.
/// </summary>
public sealed class ResourcesBar : KComponentBase
{
    private const int OrderAboveDialog = 99;
    private const int InRow = 2;
    private const float RowStep = 100;
    private const float Gap = 24;

    /// <summary>Seconds that a counter stays which came only for its icons.</summary>
    private const float VisitTime = 2.18f;
    private const float SlideTime = 0.3f;

    /// <summary>Of the first counter, and the step to the next: beside the wheel of the home menu, or up to the edge.</summary>
    private static readonly (Vector2 First, float Step) BesideWheel = (new(584, -36), 384);
    private static readonly (Vector2 First, float Step) AtEdge = (new(728, -36), 352);

    /// <summary>Left and right side of a row that more than two counters share. It needs the place of the wheel.</summary>
    private static readonly (float Left, float Right) Shared = (190, 1056);

    /// <summary>Below it, under the first counter, stand those that came only for their icons.</summary>
    private static readonly Vector2 VisitorsCorner = new(584, -22);

    /// <summary>In the order of their bits; the first stands on the right.</summary>
    private static readonly (ResBar Type, int Item)[] Kinds =
    [
        (ResBar.ResBarGem, Currency.GEM),
        (ResBar.ResBarEnergy, Currency.ENERGY),
        (ResBar.ResBarCoin, Currency.COIN),
        (ResBar.ResBarPart, Currency.PART),
        (ResBar.ResBarIron, Currency.IRON),
        (ResBar.ResBarPoint, Currency.POINT),
    ];

    /// <summary>Counters that came only for their icons.</summary>
    private readonly List<KResBar> slideResPool = [];
    private List<KResBar> bars = [];
    private Routine? leaving;

    private static KUIManager Dialogs => KUIManager.Instance;

    /// <summary>Lays the row over the dialog that declared it.</summary>
    public void UpdateSortingOrder() => Node.GetOrAdd<Canvas>().SortingOrder =
        (GetResBarTopDialog()?.SortingOrder ?? 0) + OrderAboveDialog;

    /// <summary>
    /// Where the icons of an item land, or null when it has no counter. One that the present dialog doesn't show comes
    /// in for them.
    /// </summary>
    public Vector2? FlyTargetPosition(int itemId)
    {
        if (bars.Find(bar => bar.ItemId == itemId) is not { } bar)
            return null;

        // one that a dialog has left behind is on its way out
        ShowThoseOfTop();
        SlideIn(bar.barType);
        return bar.FlyTarget;
    }

    protected override void OnCreate()
    {
        bars = [.. Kinds.Zip(Node.Children, MakeBar)];
        var events = GetEventComp();
        events.Listen<GameEvents.ShowResBarAnim>(wish => Anim(wish.dialog, wish.resBar));
        events.Listen<KUIEvents.DialogWillPush>(OnPush);
        events.Listen<KUIEvents.DialogWillPop>(OnPop);
        events.Listen<GameEvents.LoginFinished>(FollowPlayer);
        events.Listen<GameEvents.ShowSlideResBar>(SlideAnim);
    }

    /// <summary>While the row was hidden, it heard of no dialog.</summary>
    protected override void OnEnable() => TryUpdateResBar(0);

    /// <summary>A counter begins its work after the login, above the picture.</summary>
    private static KResBar MakeBar((ResBar Type, int Item) kind, Node node)
    {
        node.SetActive(false);
        node.Rect!.AnchoredPosition = new Vector2(0, 2 * node.Rect.Size.Y);
        return node.Add(kind.Item == Currency.ENERGY
            ? new KEnergyBar { barType = kind.Type, ItemId = kind.Item }
            : new KResBar { barType = kind.Type, ItemId = kind.Item });
    }

    private static (Vector2 Place, float Width) PlaceOf(int index, int count, KGameDialogBase dialog)
    {
        if (count > InRow)
        {
            var share = (Shared.Right - Shared.Left + Gap) / count;
            return (new Vector2(Shared.Left + (share * index), BesideWheel.First.Y), share - Gap);
        }

        var hasScreen = KTableManager.GetDialogByID(dialog.DialogName)?.Type == DialogType.FULLSCREEN && dialog is not MenuDialog;
        var (first, step) = hasScreen ? AtEdge : BesideWheel;
        return (first - new Vector2(step * index, 0), KResBar.Width);
    }

    private static bool IsFree() => KGlobalValues.IsLoggedIn && !UserData.Current.IsResBarAnimNeedDelay;

    private void FollowPlayer()
    {
        var player = UserData.Current;
        player.OnUpdateResBarAnimDelay -= TryUpdateResBar;
        player.OnUpdateResBarAnimDelay += TryUpdateResBar;
        bars.ForEach(bar => bar.Node.SetActive(true));
    }

    private void OnPush(KUIEvents.DialogWillPush sent)
    {
        if (IsFree() && sent.dialog.ChangeResBarOnPushDialog)
            Anim(sent.dialog, sent.dialog.ResBarMask);
    }

    private void OnPop()
    {
        if (IsFree())
            TryUpdateResBar(0);
    }

    private void TryUpdateResBar(float delay) => this.Delay(delay, () => SendVisitorsAway(callback: null));

    private void SlideAnim(GameEvents.ShowSlideResBar wish)
    {
        if (!wish.isShow)
        {
            SendVisitorsAway(wish.callback);
            return;
        }

        SlideIn(wish.resBar);
        this.Delay(SlideTime, wish.callback);
    }

    /// <summary>Brings in those of the counters that the present dialog doesn't show.</summary>
    private void SlideIn(ResBar wanted)
    {
        foreach (var bar in bars.Where(bar => !bar.IsShown && wanted.HasFlag(bar.barType)))
        {
            slideResPool.Add(bar);
            bar.overrideBarClicked = null;
            bar.SlideIn(VisitorsCorner - new Vector2(0, RowStep * slideResPool.Count));
        }
    }

    private void SendVisitorsAway(Action? callback)
    {
        leaving?.Stop();
        leaving = StartRoutine(SlideOut(callback));
    }

    /// <summary>Changes to the counters of the top dialog, once those have left that came for icons only.</summary>
    private IEnumerator SlideOut(Action? callback)
    {
        if (slideResPool.Count > 0)
        {
            yield return Wait.Seconds(VisitTime);
            slideResPool.ForEach(bar => bar.SlideOut());
            yield return Wait.Seconds(SlideTime);
            slideResPool.Clear();
        }

        UpdateResBar();
        callback?.Invoke();
    }

    private void UpdateResBar()
    {
        ShowThoseOfTop();
        if (KGlobalValues.IsLoggedIn)
            UserData.Current.IsResBarAnimNeedDelay = false;
    }

    private void ShowThoseOfTop()
    {
        if (Dialogs.GetTop() is { } top)
            Anim(top, top.ResBarMask);
    }

    private void Anim(KGameDialogBase dialog, ResBar showRes)
    {
        if (showRes == ResBar.ResByParent && GetResBarTopDialog() is { } parent)
            (dialog, showRes) = (parent, parent.ResBarMask);

        var index = 0;
        var count = bars.Except(slideResPool).Count(bar => showRes.HasFlag(bar.barType));

        // of two, what the town makes stands on the right of the gems
        foreach (var bar in bars.Except(slideResPool).OrderByDescending(
            bar => count <= InRow && bar.barType is ResBar.ResBarPart or ResBar.ResBarIron))
        {
            bar.overrideBarClicked = null;
            if (!showRes.HasFlag(bar.barType))
            {
                bar.Hide();
                continue;
            }

            var (place, width) = PlaceOf(index++, count, dialog);
            bar.Show(place, width);
            Dress(bar, dialog);
        }
    }

    private static void Dress(KResBar bar, KGameDialogBase dialog)
    {
        var style = dialog.GetResBarStyle(bar.barType);
        if (style.HasFlag(ResBarStyle.Ignore) || !dialog.ResBarMask.HasFlag(bar.barType))
            return;

        bar.SetBuyPromptEnable(style.HasFlag(ResBarStyle.BuyPrompt));
        bar.SetButtonInteractable(style.HasFlag(ResBarStyle.ClickResponse));
        if (style.HasFlag(ResBarStyle.ClickResponse))
            bar.overrideBarClicked = dialog.GetResBarOverrideClickedHandle(bar.barType);
    }

    /// <summary>The highest dialog that declares counters.</summary>
    private static KGameDialogBase? GetResBarTopDialog() =>
        Dialogs.Dialogs.LastOrDefault(dialog => dialog.ResBarMask != ResBar.ResByParent);
}
