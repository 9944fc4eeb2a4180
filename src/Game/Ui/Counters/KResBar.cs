/*
 * Shows one item's count and slides itself in and out of the picture. Events about the record and
 * the flying icons end in Sync, which writes the number at once or counts up to it through
 * SetText, the hook for subclasses. While syncPause is set, count changes are passed over, and the
 * resume reads the total afresh. Show, SlideIn, Hide and SlideOut keep IsShown and goal and leave
 * the motion to MoveTo. OnCreate must have bound the view before a text or FlyTarget is used.
 */
using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Shop;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Ui.Counters;

/// <summary>
/// A counter at the top of the screen. It follows the record, except while icons fly to it, and then counts up.
/// </summary>
public class KResBar : KComponentBase
{
    private const float ResBarSlideMoveTime = 0.3f;
    private const float BounceTime = 0.16f;
    private const float Bounce = 1.15f;

    /// <summary>Of a counter that has room.</summary>
    public const float Width = 328;

    /// <summary>Way up out of the picture.</summary>
    private const float HiddenHeight = 180;
    /// <summary>
    /// FormatValue shortens only above 100 times this: 100,000 stays in full, while 100,001 becomes
    /// 100 with the K text.
    /// </summary>
    private const int Thousand = 1000;
    /// <summary>
    /// The division drops the rest, so 128,500,000 gives 128.
    /// </summary>
    private const int Million = 1_000_000;

    private CounterView view = null!;
    /// <summary>
    /// The number shown or being counted towards, not the one drawn midway; null until the first
    /// Sync.
    /// </summary>
    private int? shownCount;
    private Tween? counting;
    /// <summary>
    /// End of the latest slide. FlyTarget adds the way still to go, goal minus present position, so
    /// that icons launched during a slide aim at the resting place.
    /// </summary>
    private Vector2 goal;

    /// <summary>The counter's bit in what dialogs ask for.</summary>
    public ResBar barType { get; init; }

    public int ItemId { get; init; }

    /// <summary>What the dialog below wants a click to do; null: the usual.</summary>
    public Action? overrideBarClicked { get; set; }

    public bool IsShown { get; private set; }

    /// <summary>Where the icon is once the counter stands still.</summary>
    public Vector2 FlyTarget => view.flyTarget.Rect!.GetCentre() + goal - Rect.AnchoredPosition;

    /// <summary>Also while a login brings a new record.</summary>
    protected UserData Player => UserData.Current;

    protected Text txtTime => view.txtTime;

    /// <summary>Icons are on their way, so the number waits.</summary>
    protected bool syncPause { get; private set; }

    protected bool IsCounting => counting is { IsDone: false };

    /// <summary>
    /// A missing shop page yields null, which the comparison turns into false.
    /// </summary>
    private static bool IsShopNextDoor => KUIManager.Instance.GetTop() is MenuDialog menu
        && menu.GetPage(MainPageType.SHOP)?.CanBecomeActivePage(byClick: false) == true;

    private Rect Rect => Node.Rect!;

    /// <summary>A number as counters show it: 1,280, 128K, 128M.</summary>
    public static string FormatValue(long value) => value switch
    {
        > 100 * Million => GameUtils.Localization("TID_CODE_ITEM_M", value / Million),
        > 100 * Thousand => GameUtils.Localization("TID_CODE_ITEM_K", value / Thousand),
        _ => GameUtils.ToLocalizedString(value, "N0"),
    };

    /// <summary>Comes down into a place, or moves there along the row.</summary>
    public void Show(Vector2 place, float width)
    {
        Rect.Size = Rect.Size with { X = width };
        // A counter already in the picture skips this and glides from where it is.
        if (!IsShown)
            Enter(place + new Vector2(0, HiddenHeight));
        MoveTo(place);
    }

    /// <summary>Comes in from the left.</summary>
    public void SlideIn(Vector2 place)
    {
        Enter(place with { X = -Rect.Size.X });
        MoveTo(place);
    }

    public void Hide()
    {
        // Without this check, each further call would push goal another 180 up. SlideOut needs
        // none, as it sets a fixed X.
        if (!IsShown)
            return;

        IsShown = false;
        MoveTo(goal + new Vector2(0, HiddenHeight));
    }

    public void SlideOut()
    {
        IsShown = false;
        MoveTo(goal with { X = -Rect.Size.X });
    }

    public void SetBuyPromptEnable(bool enabled) => view.addImg.SetActive(enabled);

    public void SetButtonInteractable(bool interactable) => Node.Get<Button>()!.Interactable = interactable;

    protected override void OnCreate()
    {
        view = Layouts.Bind<CounterView>(Node);
        GameUtils.AddListener(Node.Get<Button>()!, OnClick);
        var events = GetEventComp();
        // The |= keeps a pause for another item from clearing this one's.
        events.Listen<GameEvents.UserResSyncPause>(sent => syncPause |= sent.itemId == ItemId);
        events.Listen<GameEvents.UserResSyncResume>(OnIconsArrived);
        events.Listen<UserDataEvents.CurrencyCountChanged>(OnCountChanged);
        events.Listen<UserDataEvents.UserDataLoaded>(OnRecordLoaded);
        OnRecordLoaded();
    }

    protected virtual void SetText(int value) => view.txtCount.Value = FormatValue(value);

    protected void ShowText(string text) => view.txtCount.Value = text;

    /// <summary>Icons of another account bring nothing any more.</summary>
    private void OnRecordLoaded()
    {
        syncPause = false;
        Sync(Player.GetItemCountByItemId(ItemId), 0);
    }

    private void OnCountChanged(UserDataEvents.CurrencyCountChanged sent)
    {
        // Changes passed over during a pause are not lost, since OnIconsArrived reads the whole
        // total.
        if (sent.Info.entry.Id == ItemId && !syncPause)
            Sync(sent.Info.after, 0);
    }

    private void OnIconsArrived(GameEvents.UserResSyncResume sent)
    {
        if (sent.itemId != ItemId)
            return;

        syncPause = false;
        Sync(Player.GetItemCountByItemId(ItemId), sent.syncTime);
        // A time of 0 means that no icon flew, so nothing bounces.
        if (sent.syncTime > 0)
            Tween.Of(Bounce, 1, BounceTime, scale => view.flyTarget.Scale = new Vector3(scale, scale, 1)).Run(this);
    }

    /// <summary>A count that is still running gives way to the newer one.</summary>
    private void Sync(int count, float duration)
    {
        // A null shownCount equals no count, so the first call gets through and writes the text.
        if (count == shownCount)
            return;

        counting?.Kill();
        // Starts from the former goal, not the drawn number: if 170 arrives while 100 runs to 150,
        // the new count goes from 150 to 170.
        var before = shownCount ?? count;
        shownCount = count;
        if (duration <= 0)
        {
            SetText(count);
            return;
        }

        counting = Tween.Of((float)before, count, duration, value => SetText((int)value)).Run(this);
        // The tween works in float, which is inexact for large whole numbers, and the cast cuts
        // fractions off; this last call puts the exact count there.
        counting.Then(() => SetText(count));
    }

    private void Enter(Vector2 from)
    {
        IsShown = true;
        // A slide still running would overwrite the starting place set next.
        Tween.Kill(Rect);
        Rect.AnchoredPosition = from;
    }

    private void MoveTo(Vector2 place)
    {
        goal = place;
        Tween.Kill(Rect);
        // Run on Rect, while counts and bounces run on this component, so that killing the old
        // slide leaves those alone.
        Tween.Of(Rect.AnchoredPosition, place, ResBarSlideMoveTime, at => Rect.AnchoredPosition = at).Run(Rect);
    }

    private void OnClick()
    {
        if (overrideBarClicked != null)
        {
            overrideBarClicked();
            return;
        }

        // Cases with a condition stand before the plain ones for the same item, or they would
        // never be reached. Energy does nothing while its dialog exists.
        switch (ItemId)
        {
            case Currency.COIN when IsShopNextDoor:
                GetEventComp().Send(GameEvents.GotoDialog.Create(GameEvents.GotoDialogType.ShopCoin));
                break;
            case Currency.GEM when IsShopNextDoor:
                GetEventComp().Send(GameEvents.SwitchMenuPage.Create(MainPageType.SHOP));
                break;
            case Currency.GEM:
                MainShopGemDialog.Show("", Tracking.IapSlot.CLICK_TOP_INFO, GemShopStyle.CloseByMask);
                break;
            case Currency.COIN:
                MainShopGemDialog.ShowCoinShop("", GemShopStyle.CloseByMask);
                break;
            case Currency.ENERGY when !KUIManager.Instance.DialogExist(Dialog.Main_Buy_Energy_Dialog):
                MainBuyEnergyDialog.ShowBuyEnergyDialog();
                break;
            case Currency.IRON or Currency.PART or Currency.POINT:
                ShowStore();
                break;
        }
    }

    private void ShowStore()
    {
        var item = KTableManager.GetItemByID(ItemId)!;
        // ResPopupView takes 0 as having no store and hides the slider.
        var capacity = ItemId == Currency.POINT ? 0 : Player.GetCurrencyCapacity(ItemId);
        var (title, text) = (GameUtils.Localization(item.Title), GameUtils.Localization(item.Desc));
        GetEventComp().Send(GameEvents.UpdateResPopup.Create(true, title, text, shownCount ?? 0, capacity, Rect));
    }

    [Layout("menu/counter")]
    private sealed class CounterView : View
    {
        public required Node flyTarget;
        public required Text txtCount;
        public required Node addImg;
        public required Text txtTime;
    }
}
