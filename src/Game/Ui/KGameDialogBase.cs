using System.Collections;
using System.Reflection;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Ui;

/// <summary>
/// Base of every dialog. <c>new LetterDialog(mail).Open()</c> puts it on the root of its layout and on the stack of
/// <see cref="KUIManager"/>, which calls its hooks: <see cref="OnPush"/>, the opening clip, <see cref="OnAppearFinished"/>, then <see cref="OnLoseTop"/> and
/// <see cref="OnBecomeTop"/> as often as another one comes and goes above it, <see cref="OnPop"/>, the closing clip,
/// <see cref="OnDisappearFinished"/>. A dialog that is cleared away is gone at once, without the last three.
/// </summary>
public abstract class KGameDialogBase : KScreenBase, IUISortingRoot
{
    private static readonly string[] MainButtons = ["ui/button-amber", "ui/button-green"];

    private const ResBar Stored = ResBar.ResBarPart | ResBar.ResBarIron | ResBar.ResBarPoint;

    /// <summary>Null for a dialog without a view: it has no clips.</summary>
    public DialogViewBase? View { get; private set; }

    /// <summary>Which dialog it is, and the name of its layout.</summary>
    public Dialog DialogName { get; internal set; }

    /// <summary>Which push made the dialog. No two in a run have the same.</summary>
    public int DialogId { get; internal set; }

    /// <summary>It stays above all dialogs that are none.</summary>
    public bool Overlay { get; internal set; }

    /// <summary>It has left the stack.</summary>
    public bool IsClosing { get; internal set; }

    public int SortingOrder
    {
        get => Canvas.SortingOrder;
        set
        {
            if (value == Canvas.SortingOrder)
                return;

            Canvas.SortingOrder = value;
            KoraSortingGroup.UpdateWithRoot(Node, this);
        }
    }

    /// <summary>A touch beside it closes it.</summary>
    public virtual bool CloseByMask => KTableManager.GetDialogByID(DialogName)?.TouchClose == 1;

    /// <summary>Whether the counters change as soon as the dialog comes.</summary>
    public virtual bool ChangeResBarOnPushDialog => true;

    /// <summary>The counters above the dialog.</summary>
    public virtual ResBar ResBarMask => ResBar.ResByParent;

    private Canvas Canvas => Node.GetOrAdd<Canvas>();

    /// <summary>Closes the dialog; it calls back when it is gone.</summary>
    public void CloseDialog(Action? callback = null) => KUIManager.Instance.PopDialog(this, callback);

    public void SetVisible(bool visible) => Canvas.Enabled = visible;

    /// <summary>Lets the dialog answer to touches or not. One that closes never does again.</summary>
    public void SetTouchEnabled(bool enabled)
    {
        if (enabled && IsClosing)
            return;

        Canvas.TakesTouches = enabled;
        Node.GetOrAdd<Group>().Interactable = enabled;
    }

    public void PlayIdleAnimation() => Play(View?.idleAnimName);

    /// <summary>For a dialog that wants to be heard when it comes. Most are silent.</summary>
    public void PlayPushSound() => KAudio.Instance.PlaySound(View?.dialogOpenSound ?? "");

    public void PlayPopSound() => KAudio.Instance.PlaySound(View?.dialogCloseSound ?? "");

    public virtual ResBarStyle GetResBarStyle(ResBar rb) =>
        (rb & Stored) != 0 ? ResBarStyle.ClickResponse : ResBarStyle.BuyPrompt | ResBarStyle.ClickResponse;

    /// <summary>What a click on a counter does instead of the usual; null: the usual.</summary>
    public virtual Action? GetResBarOverrideClickedHandle(ResBar rb) => null;

    /// <summary>What shall reach up under the notch of a screen that has one.</summary>
    public virtual Rect? MatchIpxOrReturnTarget() => null;

    public virtual void OnPush() { }

    public virtual void OnPop() { }

    public virtual void OnLoseTop() { }

    public virtual void OnBecomeTop() { }

    /// <summary>The dialog stands open.</summary>
    public virtual void OnAppearFinished() { }

    /// <summary>The dialog is gone; its node is destroyed already.</summary>
    public virtual void OnDisappearFinished() { }

    /// <summary>Escape was pressed, or beside the dialog where that closes it.</summary>
    public virtual void OnBackKey() => OnClose();

    /// <summary>Enter, E or Space was pressed.</summary>
    public virtual void OnConfirmKey()
    {
        if (MainButton is { CanInteract: true } main && AnswersKey(main))
            main.Click();
    }

    /// <summary>What a key presses: the amber button, or the green one where none is amber, if it stands alone.</summary>
    protected virtual Button? MainButton
    {
        get
        {
            var buttons = Node.FindAll<Button>().ToLookup(button => button.Node.Get<Image>()?.Address);
            var offered = MainButtons.Select(colour => buttons[colour].ToList()).FirstOrDefault(found => found.Count > 0);
            return offered is [var main] ? main : null;
        }
    }

    /// <summary>What has a price waits for Enter, which nobody presses in the heat of a fight.</summary>
    protected bool AnswersKey(Button button) => !(HasPrice(button) || ShowsPrice) || Host.Input.WentDown(Key.Enter);

    /// <summary>What its main button costs stands beside that.</summary>
    protected virtual bool ShowsPrice => Node.Find<CostView>() != null;

    /// <summary>A price is written below the word.</summary>
    protected static bool HasPrice(Button button) => button.Node.FindAll<Text>().Count > 1;

    /// <summary>The player closes the dialog, by its <c>btnClose</c> or else.</summary>
    protected virtual void OnClose() => CloseDialog();

    /// <summary>Takes the dialog off the tree.</summary>
    public virtual void DestroyDialog() => Node.Destroy();

    protected virtual DialogViewBase? BindView() => null;

    protected override void OnCreate()
    {
        base.OnCreate();
        View = BindView();
        View?.InitAnimation();
        Node.GetOrAdd<KoraSortingGroup>();
    }

    internal IEnumerator ShowWithAnimation(Action callback)
    {
        if (IsDrawer)
            PlayPushSound();
        Play(View?.openAnimName);
        yield return View is { openAnimLength: > 0 } view ? Wait.Seconds(view.openAnimLength) : null;
        if (!IsAlive || IsClosing)
            yield break;

        PlayIdleAnimation();
        GetEventComp().Send<GameEvents.UpdateBannerState>();
        Host.Guard($"opening of {DialogName}", OnAppearFinished);
        callback();
    }

    internal IEnumerator HideWithAnimation(Action doDestroy, Action callback)
    {
        GetEventComp().Send<GameEvents.UpdateBannerState>();
        if (IsDrawer)
            PlayPopSound();
        var length = Play(View?.closeAnimName);
        yield return length > 0 ? Wait.Seconds(length) : null;
        doDestroy();
        if (length > 0 && View!.closeAnimLength > length)
            yield return Wait.Seconds(View.closeAnimLength - length);
        Host.Guard($"closing of {DialogName}", OnDisappearFinished);
        callback();
    }

    /// <summary>It slides over another screen, which is heard; a screen of its own is entered in other ways.</summary>
    private bool IsDrawer => KTableManager.GetDialogByID(DialogName)?.Type != DialogType.FULLSCREEN;

    /// <summary>Plays a clip if there is one and answers its length.</summary>
    private float Play(string? clip) => string.IsNullOrEmpty(clip) ? 0 : PlayAnimation(clip);
}

/// <summary>
/// A dialog with a view, whose fields are the parts of its layout. The first name in the view's
/// <see cref="LayoutAttribute"/> says which dialog it is.
/// </summary>
public abstract class KGameDialogBase<TView> : KGameDialogBase
    where TView : DialogViewBase
{
    protected KGameDialogBase()
    {
        if (Enum.TryParse(typeof(TView).GetCustomAttribute<LayoutAttribute>()?.Names[0], out Dialog name))
            DialogName = name;
    }

    protected TView view { get; private set; } = null!;

    protected override DialogViewBase BindView()
    {
        view = Layouts.Bind<TView>(Node);
        if (typeof(TView).GetField("btnClose")?.GetValue(view) is Button close)
            GameUtils.AddListener(close, OnClose);
        return view;
    }
}

public static class DialogOpening
{
    /// <summary>
    /// Opens a new dialog on top of all others, or below those that are overlays. It is drawn when this returns, and still
    /// opens. Null, with a line in the log, when it has no layout.
    /// </summary>
    public static T? Open<T>(this T dialog, bool overlay = false)
        where T : KGameDialogBase => KUIManager.Instance.Open(dialog, overlay);
}
