using Varrowmede.Protocol;
using Varrowmede.Ui;

namespace Varrowmede.Runtime.Events;

/// <summary>The game's own events: screens, rewards, offers, guild. One file for each area.</summary>
public static partial class GameEvents
{
    public enum GotoDialogType
    {
        NormalLevel,
        NormalLevelLast,
        MasterLevel,
        Equipment,
        Forge,
        Shop,
        ShopCoin,
        Rv,
        Event,
        Talevt,
    }

    /// <summary>Go to the home menu.</summary>
    public sealed class ShowMenu : KGameEventBaseNoDefaultCreate<ShowMenu>
    {
        /// <summary>Which page opens; the menu's first one when null.</summary>
        public IToMenuInfo? args;
        public OnFinished onFinished;
        public bool clearDialog;

        /// <summary>What ends as soon as the menu stands.</summary>
        public enum OnFinished
        {
            NONE,
            HIDE_GAME_LOADING,
            HIDE_APP_LOADIING,
            SEND_VIDEO_FINISH,
            VIDEO_POP,
        }

        public static ShowMenu NormalCreate(OnFinished onFinished, bool clearDialog) =>
            FromInfo(null, onFinished, clearDialog);

        public static ShowMenu FromInfo(IToMenuInfo? info, OnFinished onFinished, bool clearDialog) =>
            Create((info, onFinished, clearDialog), static (made, v) =>
                (made.args, made.onFinished, made.clearDialog) = v);
    }

    public sealed class ShowMenuFinish : KGameEventBase<ShowMenuFinish>;

    /// <summary>Ask the player whether to leave the game.</summary>
    public sealed class GameAskForQuit : KGameEventBase<GameAskForQuit>;

    /// <summary>Leave the game now.</summary>
    public sealed class GameQuit : KGameEventBase<GameQuit>;

    public sealed class GameSetting : KGameEventBase<GameSetting>;

    public sealed class ShowFeedback : KGameEventBase<ShowFeedback>;

    public sealed class ShowDismantle : KGameEventBase<ShowDismantle>
    {
        public GameItem bagItem = null!;

        public static ShowDismantle Create(GameItem bagItem) =>
            Create(bagItem, static (made, value) => made.bagItem = value);
    }

    public sealed class ShowInbox : KGameEventBase<ShowInbox>;

    /// <summary>Open one mail.</summary>
    public sealed class ShowInboxDetial : KGameEventBase<ShowInboxDetial>
    {
        public LocalMail mail = null!;

        public static ShowInboxDetial Create(LocalMail mail) => Create(mail, static (made, value) => made.mail = value);
    }

    public sealed class ShowItemDetail : KGameEventBase<ShowItemDetail>
    {
        public Mode mode;
        public GameItem bagItem = null!;

        public enum Mode
        {
            DISPLAY_ONLY,
            EQUIP_WEARED,
            EQUIP_UNWEAR,
        }

        public static ShowItemDetail Create(Mode mode, GameItem item) =>
            Create((mode, item), static (made, v) => (made.mode, made.bagItem) = v);
    }

    public sealed class ShowNamed : KGameEventBase<ShowNamed>;

    public sealed class ShowWorkbench : KGameEventBase<ShowWorkbench>;

    public sealed class SwitchMenuPage : KGameEventBaseNoDefaultCreate<SwitchMenuPage>
    {
        public MainPageType pageType;

        public static SwitchMenuPage Create(MainPageType type) =>
            Create(type, static (made, value) => made.pageType = value);
    }

    /// <summary>Go to the page, and there to the dialog, of a kind of thing.</summary>
    public sealed class GotoDialog : KGameEventBaseNoDefaultCreate<GotoDialog>
    {
        public GotoDialogType DialogType;

        public static GotoDialog Create(GotoDialogType dlgType) =>
            Create(dlgType, static (made, value) => made.DialogType = value);
    }

    public sealed class LockMenuTouch : KGameEventBaseNoDefaultCreate<LockMenuTouch>
    {
        public bool isLocked;
        public string reason = "";

        public static LockMenuTouch Create(bool locked, string reason) =>
            Create((locked, reason), static (made, v) => (made.isLocked, made.reason) = v);
    }

    /// <summary>Shows the menu's controls when <see cref="hide"/> is true and hides them when it is false.</summary>
    public sealed class HideUIRoot : KGameEventBaseNoDefaultCreate<HideUIRoot>
    {
        public bool hide;

        public static HideUIRoot Create(bool hide) => Create(hide, static (made, value) => made.hide = value);
    }

    /// <summary>A building of the home base is moved, or stands again.</summary>
    public sealed class BuildingMoveMode : KGameEventBase<BuildingMoveMode>
    {
        public bool moveMode;
        public RuntimeContext context;

        /// <summary>What began or ended it.</summary>
        public enum RuntimeContext
        {
            Immedately,
            DialogPop,
            Completed,
        }

        public static BuildingMoveMode Create(bool mode, RuntimeContext rc) =>
            Create((mode, rc), static (made, v) => (made.moveMode, made.context) = v);
    }

    public sealed class OnMenuPageWillChange : MenuPageChange<OnMenuPageWillChange>;

    public sealed class OnMenuPageDidChange : MenuPageChange<OnMenuPageDidChange>;

    public abstract class MenuPageChange<T> : KGameEventBaseNoDefaultCreate<T>
        where T : MenuPageChange<T>, new()
    {
        public MainPageType from;
        public MainPageType to;

        public static T Create(MainPageType from, MainPageType to) =>
            Create((from, to), static (made, v) => (made.from, made.to) = v);
    }

    /// <summary>Cover the screen on the way into a battle or out of it.</summary>
    public sealed class ShowGameLoading : KGameEventBaseNoDefaultCreate<ShowGameLoading>
    {
        public bool isEnter;

        /// <summary>Where the way leads; the layer's own words when empty.</summary>
        public string title = "";

        public static ShowGameLoading Create(bool enter, string title = "") =>
            Create((enter, title), static (made, v) => (made.isEnter, made.title) = v);
    }

    public sealed class HideGameLoading : KGameEventBaseNoDefaultCreate<HideGameLoading>
    {
        public string reason = "";

        public static HideGameLoading CreatebyReason(string r) => Create(r, static (made, value) => made.reason = value);
    }

    /// <summary>Let the screen go dark and bright again.</summary>
    public sealed class ShowGameTransition : KGameEventBase<ShowGameTransition>;

    public sealed class ShowSideBtnsAnim : KGameEventBase<ShowSideBtnsAnim>
    {
        public bool isShow;

        public static ShowSideBtnsAnim Create(bool isShow) => Create(isShow, static (made, value) => made.isShow = value);
    }

    /// <summary>A dialog changed whether a banner may be seen.</summary>
    public sealed class UpdateBannerState : KGameEventBase<UpdateBannerState>;
}
