/*
 * Builds a message box from texts and a list of buttons and reports presses to its caller. The
 * static makers push the dialog through KUIManager, then Init stores the closing rules and the
 * callback and has InitBtn build the buttons, and SetContent fills in the texts. Clicks on
 * buttons, the close button and the back key all end in OnButton, which only invokes the callback,
 * so the box stays until some code calls CloseDialog. Init and the Set methods work on the view
 * and need a dialog that has been created.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Ui;

/// <summary>
/// The message box: a title if wanted, a message and coloured buttons. The caller hears which was pressed and closes
/// the box. All texts may be ids.
/// </summary>
public sealed partial class KCommonMessageDialog : KGameDialogBase<CommonMessageView>
{
    /// <summary>
    /// If this is null, a press does nothing and other code has to close the box.
    /// </summary>
    private Action<ButtonName, KCommonMessageDialog>? callback;
    private bool canCloseByMask;
    private bool canCloseByBackKey;

    /// <summary>
    /// Takes the caller's choice instead of the table entry that the base reads.
    /// </summary>
    public override bool CloseByMask => canCloseByMask;

    /// <summary>Keys may press the green one of several buttons, since it changes nothing.</summary>
    public bool IsGreenSafe { get; set; }

    /// <summary>Shows a box; null when that is not possible.</summary>
    public static KCommonMessageDialog? Create(
        string? titleId, string msgId, bool canCloseByMask, bool canCloseByBackKey,
        Action<ButtonName, KCommonMessageDialog>? callback, bool overlay, params ColoredButton[] btns)
    {
        // A null from the manager passes through every call below to the caller, who has to check
        // for it too.
        var box = KUIManager.Instance.PushDialog<KCommonMessageDialog>(Dialog.Common_Message_Text_Dialog, overlay);
        box?.Init(canCloseByMask, canCloseByBackKey, callback, btns);
        return box?.SetContent(titleId, msgId);
    }

    public static KCommonMessageDialog? OneBtnStandard(
        string? titleId, string msgId, bool canCloseByMask, bool canCloseByBackKey,
        Action<ButtonName, KCommonMessageDialog>? callback, bool overlay) => Create(
        titleId, msgId, canCloseByMask, canCloseByBackKey, callback, overlay,
        ColoredButton.Create(ButtonName.BTN_GREEN, "TID_UI_OK"));

    /// <summary>Tells something that the player only has to read.</summary>
    public static KCommonMessageDialog? Tell(string msgId, bool overlay = false) => Create(
        null, msgId, canCloseByMask: false, canCloseByBackKey: true, (_, box) => box.CloseDialog(), overlay,
        ColoredButton.Create(ButtonName.BTN_GREEN, "TID_CODE_AGREE"));

    public static KCommonMessageDialog? TwoBtnStandard(
        string? titleId, string msgId, bool canCloseByMask, bool canCloseByBackKey,
        Action<ButtonName, KCommonMessageDialog>? callback, bool overlay) => Create(
        titleId, msgId, canCloseByMask, canCloseByBackKey, callback, overlay,
        ColoredButton.Create(ButtonName.BTN_RED, "TID_UI_CANCEL"),
        ColoredButton.Create(ButtonName.BTN_GREEN, "TID_UI_CONFIRM"));

    /// <summary>Shows a box with a picture and, if wanted, a close button.</summary>
    public static KCommonMessageDialog? CreateWithImage(
        string? titleId, string msgId, string imgPath, bool canCloseByMask, bool canCloseByBackKey, bool hasCloseBtn,
        Action<ButtonName, KCommonMessageDialog>? callback, bool overlay, params ColoredButton[] btns)
    {
        var box = KUIManager.Instance.PushDialog<KCommonMessageDialog>(Dialog.Common_Message_Dialog, overlay);
        box?.Init(canCloseByMask, canCloseByBackKey, callback, btns);
        // SetImage runs after Init, so hasCloseBtn has the last word: false hides a close button
        // that a BTN_CLOSE entry has just shown.
        return box?.SetContent(titleId, msgId).SetImage(imgPath, hasCloseBtn);
    }

    public void Init(
        bool closesByMask, bool closesByBackKey, Action<ButtonName, KCommonMessageDialog>? pressed,
        params ColoredButton[] btns)
    {
        (canCloseByMask, canCloseByBackKey, callback) = (closesByMask, closesByBackKey, pressed);
        InitBtn(btns);
    }

    /// <summary>Shows these buttons in place of those before.</summary>
    public void InitBtn(params ColoredButton[] btns)
    {
        foreach (var old in view.btnParent.Children)
            old.Destroy();
        // Every entry counts, even one that only shows the close button: BTN_GREEN alone uses
        // btnGreenSingle, but BTN_GREEN with BTN_CLOSE makes two and uses btnGreen.
        foreach (var (name, content) in btns)
            AddButton(name, content, isSingle: btns.Length == 1);
    }

    /// <summary>An empty title is hidden; an empty message leaves the one before.</summary>
    public KCommonMessageDialog SetContent(string? titleId, string? msgId)
    {
        view.ribbon.SetActive(!string.IsNullOrEmpty(titleId));
        view.txtTitle.Value = GameUtils.Localization(titleId ?? "");
        if (!string.IsNullOrEmpty(msgId))
            view.messageLabel.Value = UnicodeMatcher.Format(GameUtils.Localization(msgId));
        return this;
    }

    public KCommonMessageDialog SetImage(string path, bool hasCloseBtn)
    {
        // A layout without an image ignores the path.
        if (view.img != null)
            view.img.Address = path;
        view.btnClose?.Node.SetActive(hasCloseBtn);
        return this;
    }

    /// <summary>Tells the caller what was pressed. A box that closes has been answered.</summary>
    public void OnButton(ButtonName name)
    {
        // The closing clip may still run after CloseDialog. Without this check a second click in
        // that time would call back again, and an offer for gems would pay twice.
        if (!IsClosing)
            callback?.Invoke(name, this);
    }

    public override void OnBackKey()
    {
        if (canCloseByBackKey)
            OnClose();
    }

    /// <summary>Enter presses a button that stands alone.</summary>
    public override void OnConfirmKey()
    {
        // The base chooses by colour and so can find the green one among several. Otherwise the
        // pattern wants exactly one button that can be pressed: with Cancel and Confirm side by
        // side, the key does nothing.
        if (IsGreenSafe)
            base.OnConfirmKey();
        else if (view.btnParent.FindAll<Button>() is [{ CanInteract: true } only])
            only.Click();
    }

    /// <summary>
    /// Unlike the base, this does not close the box but reports BTN_CLOSE, and the callback
    /// decides.
    /// </summary>
    protected override void OnClose() => OnButton(ButtonName.BTN_CLOSE);

    private void AddButton(ButtonName name, string content, bool isSingle)
    {
        var template = name switch
        {
            ButtonName.BTN_RED => isSingle ? view.btnRedSingle : view.btnRed,
            ButtonName.BTN_GREEN => isSingle ? view.btnGreenSingle : view.btnGreen,
            ButtonName.BTN_BLUE => isSingle ? view.btnBlueSingle : view.btnBlue,
            _ => null,
        };
        // Any other name, such as BTN_CLOSE, has no template. It only shows the close button of
        // the layout, if there is one, and its content is not used.
        if (template == null)
        {
            view.btnClose?.Node.SetActive(true);
            return;
        }

        var button = template.Node.Template!.Build(view.btnParent).Get<Button>()!;
        button.Label!.Value = GameUtils.Localization(content);
        button.Node.SetActive(true);
        GameUtils.AddListener(button, () => OnButton(name));
    }
}

[Layout("Common_Message_Text_Dialog", "Common_Message_Dialog")]
public sealed class CommonMessageView : DialogViewBase
{
    public required Node ribbon;
    public required Text txtTitle;
    public required Text messageLabel;
    public required Node btnParent;
    /// <summary>
    /// Patterns for AddButton, which builds the visible buttons under btnParent from their
    /// templates.
    /// </summary>
    public required Button btnRed, btnGreen, btnBlue;
    public required Button btnRedSingle, btnGreenSingle, btnBlueSingle;
    /// <summary>
    /// KGameDialogBase finds this field by its name through reflection and connects it to OnClose.
    /// Under another name the button would do nothing, without any error.
    /// </summary>
    public Button? btnClose;
    public Image? img;
}
