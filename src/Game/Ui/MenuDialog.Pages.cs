/*
 * Moves the menu between its pages. ToPage starts ToPageImpl, which asks the wanted page whether
 * it may be shown, tells the old and the new page, and waits for SwitchPageAnim to slide them;
 * OnPageStanding then reports the end and hides what is out of sight. The parts share
 * currentPageType, which changes before the slide begins, and slides, which counts the slides
 * under way. Pages and tabs must have been made by Init before, since both are matched by their
 * place in the list.
 */
using System.Collections;
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Shop;
using Varrowmede.Player;
using static Varrowmede.Runtime.Events.GameEvents;

namespace Varrowmede.Ui;

// The way from page to page.
public sealed partial class MenuDialog
{
    /// <summary>
    /// Serves both the tween and the wait in SwitchPageAnim, so that a page is reported as standing
    /// when its slide is over.
    /// </summary>
    private const float PageSwitchTime = 0.26f;
    private const float ChosenTabWidth = 280;

    /// <summary>From left to right, each with the tab of the same place.</summary>
    private readonly List<MainDialogPageBase> pages = [];
    /// <summary>
    /// A count and not a flag, because a second change may begin before the first has ended.
    /// </summary>
    private int slides;

    /// <summary>
    /// Names the new page from the start of its slide, and stays INIT until a first change
    /// succeeds.
    /// </summary>
    public MainPageType currentPageType { get; private set; } = MainPageType.INIT;

    /// <summary>
    /// Null until a page has been accepted; Show uses that to fall back to the battle page.
    /// </summary>
    public MainDialogPageBase? CurrentPage => GetPage(currentPageType);

    public bool PageSwitching => slides > 0;

    /// <summary>Called once, at the end of the next change of pages.</summary>
    public Action? OnPageChangeEnd { get; set; }

    /// <summary>The page that the menu shows, if it is of this kind.</summary>
    public static T? GetCurrentPage<T>()
        where T : MainDialogPageBase => GetCurrent()?.CurrentPage as T;

    public MainDialogPageBase? GetPage(MainPageType type) => pages.Find(page => page.PageType == type);

    /// <summary>
    /// Shows another page. It calls back when that stands, at once when it can't be shown. Who asks for a town that is shut
    /// gets the battle page.
    /// </summary>
    public void ToPage(MainPageType page, bool animSwitch = true, IToMenuInfo? args = null, Action? cb = null) =>
        StartRoutine(ToPageImpl(
            page == MainPageType.CITADEL && GetPage(page) == null ? MainPageType.BATTLE : page, animSwitch, args, cb));

    /// <summary>Goes where a kind of thing is to be had.</summary>
    public void GoToPage(GotoDialogType dlgType)
    {
        switch (dlgType)
        {
            case GotoDialogType.Shop:
                ToPage(MainPageType.SHOP, cb: () => ShowInShop(ResBar.ResNone));
                break;
            case GotoDialogType.ShopCoin:
                ToPage(MainPageType.SHOP, cb: () => ShowInShop(ResBar.ResBarCoin));
                break;
            case GotoDialogType.Rv:
                // The shop is worth the way only while a free draw is ready; otherwise the energy
                // dialog opens and the page stays.
                var lottery = UserData.Current.Lottery;
                if (lottery.IsShopLotteryUnlocked() && lottery.GetFreeLotteryLeftTime() == 0)
                    ToPage(MainPageType.SHOP, cb: () => ShowInShop(ResBar.ResNone));
                else
                    MainBuyEnergyDialog.ShowBuyEnergyDialog();
                break;
            case GotoDialogType.Event:
                ToPage(MainPageType.EVENT);
                break;
            case GotoDialogType.Talevt or GotoDialogType.Equipment:
                ToPage(MainPageType.TALENT);
                break;
            default:
                ToPage(MainPageType.BATTLE);
                break;
        }
    }

    private MainDialogPageBase CreatePage(MainPageType type)
    {
        var page = Host.Service<HomePages>().Make(type);
        return Layouts.Build(page.Layout, view.pageRoot).Add(page);
    }

    /// <summary>
    /// ToPage calls back after a refusal too, so the page is checked before the shop's handler for
    /// that counter runs.
    /// </summary>
    private void ShowInShop(ResBar wanted)
    {
        if (currentPageType == MainPageType.SHOP)
            CurrentPage!.GetResBarOverrideClickedHandle(wanted)?.Invoke();
    }

    private IEnumerator ToPageImpl(MainPageType toPage, bool animSwitch, IToMenuInfo? args, Action? cb)
    {
        // A type without a page gives null, which counts as refused. Asking with byClick lets the
        // page tell the player why, as PageToCome does with its prompt.
        var refused = GetPage(toPage)?.CanBecomeActivePage(byClick: true) != true;
        if (refused || toPage == currentPageType)
        {
            Host.Log.Info(
                "menu", $"ToPage break: because:{toPage == MainPageType.INIT} {refused} {toPage == currentPageType}");
        }
        else
        {
            var from = currentPageType;
            ChangeTabImg(toPage);
            // CurrentPage follows currentPageType, so the old page must be told before the next
            // line and the new one after it. On the first change there is no old page.
            CurrentPage?.OnPageStateChanged(false, args);
            currentPageType = toPage;
            CurrentPage!.OnPageStateChanged(true, args);
            view.btnSetting.Node.SetActive(CurrentPage.HasSettings);
            // Sent after the change, because ResBarMask is read from the current page.
            GetEventComp().Send(ShowResBarAnim.Create(this, ResBarMask));
            yield return SwitchPageAnim(from, toPage, animSwitch);
        }

        // Reached after a refusal and after a finished slide alike; a callback that needs the page
        // must check for it.
        cb?.Invoke();
    }

    private void ChangeTabImg(MainPageType page)
    {
        // The other tabs share what the chosen one leaves: at a width of 1080 with five pages,
        // (1080 - 280) / 4 = 200 each. It needs at least two pages.
        var width = (Display.Width - ChosenTabWidth) / (pages.Count - 1);
        for (var i = 0; i < pages.Count; i++)
        {
            var tab = view.tabButtons[i];
            var isChosen = pages[i].PageType == page;
            tab.normalRoot.Node.SetActive(!isChosen);
            tab.selectedRoot.Node.SetActive(isChosen);
            var rect = tab.Node.Rect!;
            rect.Size = rect.Size with { X = isChosen ? ChosenTabWidth : width };
        }
    }

    /// <summary>A page further right comes in from the right.</summary>
    private IEnumerator SwitchPageAnim(MainPageType from, MainPageType to, bool animSwitch)
    {
        slides++;
        using (new InputLock(this))
        {
            var (page, left) = (GetPage(to)!, GetPage(from));
            page.Node.SetActive(true);
            GetEventComp().Send(OnMenuPageWillChange.Create(from, to));
            page.OnPageStateChangedAnimationStart();
            page.Redraw();
            if (left != null && animSwitch)
            {
                // Includes the margins on both sides, so that a page starts and ends wholly out of
                // sight. With a size of 1080 and sides of 60 that is 1200: going from BATTLE (2)
                // to SHOP (0), the shop moves from -1200 to 0 and the battle page from 0 to 1200.
                var width = Host.Display.Size.X + (2 * Host.Display.Side);
                var side = new Vector2(to > from ? width : -width, 0);
                left.Node.SetActive(true);
                Slide(page, side, Vector2.Zero);
                Slide(left, Vector2.Zero, -side);
                yield return Wait.Seconds(PageSwitchTime);
            }
            else
            {
                // An earlier slide of this page would otherwise go on moving it away from its
                // place.
                Tween.Kill(page);
                page.Node.Rect!.AnchoredPosition = Vector2.Zero;
            }
        }

        // Must come before OnPageStanding, which hides pages only when no slide is left.
        slides--;
        OnPageStanding(from, to);
    }

    private void Slide(MainDialogPageBase page, Vector2 from, Vector2 to)
    {
        var rect = page.Node.Rect!;
        // The tween runs under the page as its key, so this ends the page's earlier slide before
        // two of them set the same position.
        Tween.Kill(page);
        Tween.Of(from, to, PageSwitchTime, place => rect.AnchoredPosition = place, EaseType.CubicInOut).Run(page);
    }

    private void OnPageStanding(MainPageType from, MainPageType to)
    {
        CurrentPage!.OnPageStateChangedAnimationFinished();
        GetEventComp().Send(OnMenuPageDidChange.Create(from, to));

        // another slide may have begun meanwhile, and needs its pages
        if (!PageSwitching)
        {
            foreach (var page in pages)
                page.Node.SetActive(page == CurrentPage);
        }

        // Cleared before the call, so that the callback can set another one for the next change
        // without losing it.
        var ended = OnPageChangeEnd;
        OnPageChangeEnd = null;
        ended?.Invoke();
    }
}
