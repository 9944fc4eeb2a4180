using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui;

/// <summary>
/// Base of the pages of the home menu. A page is no dialog: <see cref="MenuDialog"/> makes it, shows one at a time and
/// tells it what happens.
/// </summary>
public abstract class MainDialogPageBase : KScreenBase
{
    public abstract MainPageType PageType { get; }

    /// <summary>Where its layout lies.</summary>
    public virtual string Layout => $"layouts/pages/{GetType().Name}";

    /// <summary>The counters above the page.</summary>
    public virtual ResBar ResBarMask => ResBar.ResNone;

    /// <summary>Whether the button of the settings stands over it, on the right of the counters.</summary>
    public virtual bool HasSettings => true;

    protected MenuDialog menuDialog { get; private set; } = null!;

    /// <summary>What brought the player here; null while another page is shown.</summary>
    protected IToMenuInfo? initArgs { get; private set; }

    protected bool IsActivePage => menuDialog.currentPageType == PageType;

    /// <summary>Whether the page may be shown. When the player asked for it, he may be told why not.</summary>
    public virtual bool CanBecomeActivePage(bool byClick) => true;

    public virtual ResBarStyle GetResBarStyle(ResBar rb) => ResBarStyle.Ignore;

    /// <summary>What a click on a counter does instead of the usual; null: the usual.</summary>
    public virtual Action? GetResBarOverrideClickedHandle(ResBar rb) => null;

    /// <summary>Runs once, when the menu is built and the view is bound.</summary>
    public virtual void Init(MenuDialog parent) => menuDialog = parent;

    /// <summary>The page becomes the current one, or is left.</summary>
    public virtual void OnPageStateChanged(bool active, IToMenuInfo? args) => initArgs = active ? args : null;

    /// <summary>The page begins to slide in.</summary>
    public virtual void OnPageStateChangedAnimationStart() { }

    public virtual void OnPageStateChangedAnimationFinished() { }

    public virtual void OnPushPage() { }

    public virtual void OnPopPage() { }

    /// <summary>Another dialog has opened above the menu.</summary>
    public virtual void OnLostPageTop() { }

    public virtual void OnBecomePageTop() { }

    /// <summary>Ends what the player is about on the page. False: nothing, so he leaves it.</summary>
    public virtual bool OnBackKey() => false;

    /// <summary>Enter was pressed.</summary>
    public virtual void OnConfirmKey() { }

    /// <summary>The menu goes, and the page with it.</summary>
    public virtual void DestroyDialog() { }
}

/// <summary>A page with a view, whose fields are the parts of its layout.</summary>
public abstract class MainDialogPageBase<TView> : MainDialogPageBase
    where TView : DialogViewBase
{
    protected TView view { get; private set; } = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        view = Layouts.Bind<TView>(Node);
        view.InitAnimation();
    }

    protected void PlayIdleAnimation() => PlayAnimation(view.idleAnimName);
}
