using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;

namespace Varrowmede.Ui;

// What lies between, above and below the dialogs, and the order of all.
public sealed partial class KUIManager
{
    private const int ORDER_GAP = 200;
    private const int BLACK_MASK_OFFSET = 100;
    private const int PROMPT_OFFSET = 199;

    /// <summary>Order of the layers that cover everything.</summary>
    private const int FLOAT_ORDER_DIALOG_TOP = 9999;

    /// <summary>Height of a notch, which only what fills the screen reaches into.</summary>
    private const float IPX_CUTOFF = 60;

    private const float VeilTime = 0.16f;
    private const float VeilOverBlur = 0.6f;
    private const float BlurScale = 0.2f;
    private const float BlurRadius = 2;

    /// <summary>The layer of nodes that stay out of the blurred picture.</summary>
    private const int NO_BLUR_MASK = 1;

    private Node contentTrans = null!;
    private Canvas blackMask = null!;
    private Image blackMaskImage = null!;
    private Picture blurredImage = null!;
    private Canvas touchBlocker = null!;
    private bool blackMaskVisible;

    private enum TouchBlockerPos
    {
        ABOVE_ALL,
        UNDER_TOP,
    }

    /// <summary>Null until the game has its texts and sounds.</summary>
    public KCommonPromptLayer? PromptLayer { get; private set; }

    /// <summary>The gate between screens; null as long as the prompt layer is.</summary>
    public GameLoadingLayer? LoadingLayer { get; private set; }

    public KMainWaitingDialog WaitingLayer =>
        field ??= LoadFloatLayer<KMainWaitingDialog>(Dialog.Main_Waiting_Dialog, FLOAT_ORDER_DIALOG_TOP + 1);

    /// <summary>
    /// Whether the interface takes touches at all. To keep them off for a while: <c>new InputLock(owner)</c>.
    /// </summary>
    public bool Interactable => Host.Display.IsOpen(Node);

    private static float NotchHeight => KPlatformUtils.IsIPhoneX() ? IPX_CUTOFF : 0;

    /// <summary>The order right above the top dialog that is no overlay.</summary>
    public int GetPromptLayerOrder() =>
        (dialogs.FindLast(dialog => !dialog.Overlay)?.SortingOrder ?? 0) + PROMPT_OFFSET;

    /// <summary>Adds what lies over all dialogs: messages and counters, and the gate between screens.</summary>
    public void AddPromptLayer()
    {
        PromptLayer = LoadFloatLayer<KCommonPromptLayer>(Dialog.Common_Prompt_Layer, GetPromptLayerOrder());
        LoadingLayer = LoadFloatLayer<GameLoadingLayer>(Dialog.Game_Loading_Layer, FLOAT_ORDER_DIALOG_TOP);
    }

    private T LoadFloatLayer<T>(Dialog name, int order)
        where T : Component, new()
    {
        var layer = BuildLayout(name, Node);
        layer.GetOrAdd<Canvas>().SortingOrder = order;
        if (order >= FLOAT_ORDER_DIALOG_TOP)
            ReachUnderNotch(layer.Rect);
        return layer.Add<T>();
    }

    protected override void OnCreate()
    {
        Node.Name = "UIRoot";
        Node.Add<Rect>().Fill(top: NotchHeight);
        Node.Add<PaymentPause>();
        contentTrans = AddLayer("content").Node;
        var mask = AddLayer("mask");
        ReachUnderNotch(mask);
        mask.Spreads = true;
        mask.Node.SetActive(false);
        blackMask = mask.Node.Add<Canvas>();
        mask.Node.Add<Group>().TakesTouches = false;
        blurredImage = AddLayer("blurred", mask.Node).Node.Add<Picture>();
        blackMaskImage = AddLayer("veil", mask.Node).Node.Add<Image>();

        // behind the veil in the tree, and so above it at the same order
        var blocker = AddLayer("blocker");
        ReachUnderNotch(blocker);
        blocker.Spreads = true;
        touchBlocker = blocker.Node.Add(new Canvas { SortingOrder = -BLACK_MASK_OFFSET });
        blocker.Node.Add<Image>().Colour = Colour.Clear;
        blocker.Node.Add<Button>().Clicked.Add(OnClickMask);
    }

    private static void ReachUnderNotch(Rect? rect) => rect?.OffsetMax += new Vector2(0, NotchHeight);

    private Rect AddLayer(string name, Node? parent = null)
    {
        var rect = new Node(name, parent ?? Node).Add<Rect>();
        rect.Fill();
        return rect;
    }

    private void UpdateSortingOrder(int layerOffset)
    {
        for (var i = 0; i < dialogs.Count; i++)
            dialogs[i].SortingOrder = (layerOffset + i + 1) * ORDER_GAP;
        PromptLayer?.SortingOrder = GetPromptLayerOrder();
        UpdateBlackMask();
    }

    /// <summary>Lays the veil right below the top dialog, if that wants one and covers another.</summary>
    private void UpdateBlackMask()
    {
        var settings = GetTop() is { } top ? KTableManager.GetDialogByID(top.DialogName) : null;
        var order = (GetTop()?.SortingOrder ?? 0) - BLACK_MASK_OFFSET;
        var isWanted = settings is { Underlayer: not Underlayer.NONE } && order > ORDER_GAP;
        if (isWanted)
            blackMask.SortingOrder = order;
        if (isWanted == blackMaskVisible)
            return;

        blackMaskVisible = isWanted;
        if (isWanted)
            ShowBlackMask(settings!);
        else
            Fade(0).Then(() => blackMask.Node.SetActive(false));
    }

    private void ShowBlackMask(KTableDialog.Entry settings)
    {
        var opacity = settings.Underlayer == Underlayer.BLACK_IMAGE ? settings.BlackMaskOpacity / 255f : VeilOverBlur;
        blackMaskImage.Colour = new Colour(0x14, 0x1A, 0x45).Fade(opacity);
        if (!blackMask.Node.ActiveSelf)
            blackMask.Node.Get<Group>()!.Alpha = 0;
        blackMask.Node.SetActive(true);
        Fade(1);
    }

    private Tween Fade(float alpha)
    {
        var group = blackMask.Node.Get<Group>()!;
        Tween.Kill(blackMask);
        return Tween.Of(group.Alpha, alpha, VeilTime, value => group.Alpha = value, EaseType.Linear).Run(blackMask);
    }

    /// <summary>Keeps all touches off while a dialog moves, and else those beside the top dialog.</summary>
    private void SetTouchBlockerOrder(TouchBlockerPos place)
    {
        var fromTop = place == TouchBlockerPos.ABOVE_ALL ? ORDER_GAP + BLACK_MASK_OFFSET : -BLACK_MASK_OFFSET;
        touchBlocker.SortingOrder = dialogs.Count * ORDER_GAP + fromTop;
    }

    private void LowerTouchBlocker()
    {
        if (moving.Count == 0)
            SetTouchBlockerOrder(TouchBlockerPos.UNDER_TOP);
    }

    /// <summary>A second click on what opened the dialog must not close it again.</summary>
    private void OnClickMask()
    {
        if (moving.Count == 0 && GetTop() is { CloseByMask: true } top)
            top.OnBackKey();
    }

    /// <summary>
    /// Takes a blurred picture of the screen for a dialog that wants to lie on one. A dialog on a dialog keeps that of
    /// the one below.
    /// </summary>
    private void CreateBlurImage(KGameDialogBase dialog)
    {
        if (GetTop() is { } top && KTableManager.GetDialogByID(top.DialogName)?.Type != DialogType.FULLSCREEN)
            return;

        blurredImage.Source = null;
        if (GetTop() == null || KTableManager.GetDialogByID(dialog.DialogName)?.Underlayer != Underlayer.BLUR)
            return;

        dialog.SetVisible(false);
        blurredImage.Source = Host.Display.CaptureAll(BlurScale, BlurRadius, NO_BLUR_MASK);
        dialog.SetVisible(true);
    }
}
