/*
 * Runs the shop page of the home menu: packages, lottery, gem packs and home coins in one scroll
 * view. Init sets up the store answers and a timer that marks the tab, Refresh rebuilds the
 * sections from tables and player data, and ShowSection scrolls to one of them for the resource
 * bar or a lesson. When the page has finished sliding in, input is locked for the length of the
 * opening animation; after that the lesson scroll and the pop-up trigger follow. The animation
 * plays on the first visit only.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Meta.Shop;

/// <summary>The home page that has the lottery and sells gems.</summary>
public sealed class MainShopPage : MainDialogPageBase<MainShopView>
{
    /// <summary>The lesson about gems.</summary>
    private const int Lesson = 5;

    private const float BetweenCells = 0.1f;
    private const float ScrollSpeed = 4;

    /// <summary>
    /// Becomes true at the first arrival, after which the opening animation has a length of 0.
    /// </summary>
    private bool inited;
    /// <summary>
    /// Held while the page opens. The delayed step releases it, and OnDisable does so too, so that
    /// leaving early does not keep input locked.
    /// </summary>
    private InputLock? opening;

    public override MainPageType PageType => MainPageType.SHOP;

    public override ResBar ResBarMask => ResBar.ResBarGem;

    private static UserData Player => UserData.Current;

    protected override float RefreshInterval => 1;

    public override ResBarStyle GetResBarStyle(ResBar rb) =>
        rb is ResBar.ResBarGem or ResBar.ResBarCoin ? ResBarStyle.ClickResponse : ResBarStyle.Universal;

    /// <summary>Whoever is here already is shown the way to the goods.</summary>
    public override Action? GetResBarOverrideClickedHandle(ResBar rb) => rb switch
    {
        ResBar.ResBarGem => () => ShowSection(view.gemItemsRoot),
        ResBar.ResBarCoin => () => ShowSection(view.coinItemsRoot),
        ResBar.ResNone => () => ShowSection(view.lottery.Node),
        _ => null,
    };

    public override void Init(MenuDialog parent)
    {
        base.Init(parent);
        view.nodeRobot.SetActive(false);
        // The activity test is passed as a function, so it is asked when an answer comes in and
        // not once at Init.
        StoreAnswers.Listen(this, () => IsActivePage, popup: "");

        // the tab shows it on every page
        parent.timerRunner.Schedule(
            1, _ => parent.view.tabButtons[(int)PageType].tabButtonsTips.SetActive(HasTurn()), callOnInit: true);
    }

    /// <summary>The lesson about the lottery brings it into view, with its free turn.</summary>
    public void PrepareLotteryForIntro(bool isIntro)
    {
        // The scroll has an effect only when the lottery is active; PrepareForIntro is set either
        // way, and a call with false takes it back.
        if (isIntro)
            ShowSection(view.lottery.Node);
        view.lottery.turns.PrepareForIntro = isIntro;
    }

    public override void OnPageStateChangedAnimationFinished()
    {
        // The length is read before inited changes, or the animation would never play.
        var length = inited ? 0 : PlayOpenAnimation();
        inited = true;
        opening = new InputLock(this);
        // On later visits the length is 0, but the steps still go through the delay, so the order
        // of lock, release and pop-up stays the same.
        this.Delay(length, () =>
        {
            opening.Dispose();
            // If another dialog has come to lie on top meanwhile, neither the scroll nor the
            // pop-up trigger takes place; the lock is released before this test.
            if (!menuDialog.IsTopDialog)
                return;

            // below parcels and lottery they are out of sight
            if (!Player.IsIntroFinished(Lesson))
                ShowSection(view.gemItemsRoot);
            GetEventComp().Send(GameEvents.TriggerPopup.Create(PopupCondition.SHOP_IN, null));
        });
    }

    protected override void Refresh()
    {
        var offers = Player.Offers.GetCurrentPackages();
        view.packages.Node.SetActive(offers.Count > 0);
        GameUtils.CreateWithTemplate(
            offers, view.packageTemplate, view.packages.content.Node,
            (offer, card, _) => card.Show(offer, Tracking.IapSlot.CLICK_SHOP_ICON));
        // The animation gets its cards from the finished children, so this has to come after the
        // fill above.
        view.packages.Init([.. view.packages.content.Node.FindAll<ShopPackage>().Select(card => card.Node)]);
        // One answer drives three nodes: lottery and counter appear together, and the stall takes
        // their place while the lottery is locked.
        var hasLottery = Player.Lottery.IsShopLotteryUnlocked();
        view.lottery.Node.SetActive(hasLottery);
        view.counter.SetActive(hasLottery);
        view.stall.SetActive(!hasLottery);
        // The level from the configuration leads to its chapter, whose name the stall announces. A
        // missing level falls back to chapter 0, and a missing chapter to an empty name.
        var floor = KTableManager.GetMapTerrainByID(KTableUtil.GameConfig.LotteryUnlockChapterLevelId);
        KLocalizeLabel.SetText(view.txtStall, "TID_UI_LOTTERY_TO_COME", GameUtils.Localization(
            KTableManager.GetChapterByID(floor?.ChapterId ?? 0)?.ChapterName ?? ""));
        GameUtils.CreateWithTemplate(
            KTableManager.GetIapStore().Entries.Where(row => row.Type == IapItemType.GEM).OrderBy(row => row.Order),
            view.itemGem, view.gemItemParent, (row, item, _) => item.UpdateIcon(row, Tracking.IapSlot.CLICK_SHOP_ICON));
        view.coinItemsRoot.SetActive(ProjectConfig.IsOpen(OpenParts.Gear));
        GameUtils.CreateWithTemplate(
            KTableManager.GetShop().Entries.OrderBy(row => row.Order),
            view.itemCoin, view.coinItemParent, (row, item, _) => item.UpdateIcon(row, Player));
    }

    protected override void OnDisable() => opening?.Dispose();

    private void ShowSection(Node section)
    {
        // A hidden section is left alone, so a request for the lottery does nothing while it is
        // locked.
        if (section.IsActive)
            view.mainScroll.ScrollToCenter(section.Rect!, axis: 1, ScrollSpeed);
    }

    /// <summary>
    /// A key counts at once. Without one, the free turn needs both less than 1 of waiting time left
    /// and a film ready to show. A locked lottery never marks the tab.
    /// </summary>
    private bool HasTurn() => Player.Lottery.IsShopLotteryUnlocked()
        && (Player.GetItemCountByItemId(Currency.LOTTERY_KEY) > 0
            || (Player.Lottery.GetFreeLotteryLeftTime() < 1 && GetEventComp().HasFilm(RvSlot.LOTTERY)));

    /// <summary>The shopkeeper comes out, and the goods appear one after the other. Answers how long that takes.</summary>
    private float PlayOpenAnimation()
    {
        view.nodeRobot.SetActive(true);
        view.robotAnim.Play("orbot_icon_ani_in", () => view.robotAnim.Play("orbot_icon_ani"));
        var cells = view.gemItemParent.FindAll<ShopItemGem>();
        // The cells start 0.1 seconds apart: the first at once, the sixth after 0.5. They must
        // already exist, as they are looked up among the children of gemItemParent.
        for (var i = 0; i < cells.Count; i++)
            Appear(cells[i].Node.Get<ClipPlayer>()!, i * BetweenCells);
        // The longer of the two parts counts. Eight cells take 0.8 seconds, so a shopkeeper's
        // entrance of 0.5 would not shorten the lock.
        return Math.Max(view.robotAnim.LengthOf("orbot_icon_ani_in"), cells.Count * BetweenCells);
    }

    private void Appear(ClipPlayer cell, float delay)
    {
        // Puts the cell into the first frame of its animation right away, so that it does not
        // stand there finished while it waits for its turn.
        cell.Sample("appear", 0);
        this.Delay(delay, () => cell.Play("appear"));
    }
}

[Layout("pages/MainShopPage")]
public sealed class MainShopView : DialogViewBase
{
    public required ExScrollView mainScroll;

    /// <summary>The upper edge of the shop, where the shopkeeper looks out.</summary>
    public required Node counter;

    /// <summary>He stands before it as long as there is no lottery.</summary>
    public required Node stall;
    public required Text txtStall;

    /// <summary>The shopkeeper.</summary>
    public required Node nodeRobot;
    public required ClipPlayer robotAnim;

    /// <summary>What is on offer for a while.</summary>
    public required SwitchViewAnimation packages;
    public required ShopPackage packageTemplate;
    public required ShopLottery lottery;
    public required Node gemItemsRoot;
    public required Node gemItemParent;
    public required ShopItemGem itemGem;

    /// <summary>Home coins pay for equipment alone.</summary>
    public required Node coinItemsRoot;
    public required Node coinItemParent;
    public required ShopItemCoin itemCoin;
}
