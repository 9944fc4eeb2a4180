/*
 * Builds a picture from the share table, the hero and the chapter, then captures and shares it on
 * a press. OnCreate fills the view and keeps the text for later. OnSharePic captures the picture,
 * sends the share event and tracks it; the outcome comes back through NativeShareCallback, which
 * closes the dialog after a success.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;
using static Varrowmede.Platform.Social.KoraSocialWrapper;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Meta.Sharing;

/// <summary>A picture of the player's success, and the button that shares it.</summary>
/// <param name="arguments">The chapter and the floor, where the occasion has them.</param>
public sealed class MainCommonShareDialog(string shareType, Action? onCloseHandle = null, params int[] arguments)
    : KGameDialogBase<MainCommonShareView>
{
    /// <summary>The picture is as wide as the screen of the design, however small the window is.</summary>
    private const float PictureWidth = 1080;

    /// <summary>
    /// A kind without a row of its own falls back to the normal row, which the table must therefore
    /// have.
    /// </summary>
    private readonly KTableShare.Entry shareConfig =
        KTableManager.GetShareByID(shareType) ?? KTableManager.GetShareByID(Share.share_normal)!;

    /// <summary>
    /// Set in OnCreate and sent with the picture, so the shared text is the one on the screen.
    /// </summary>
    private string shareTextContent = "";

    public override ResBar ResBarMask => ResBar.ResNone;

    protected override void OnCreate()
    {
        base.OnCreate();
        var player = UserData.Current;
        // Without arguments the chapter id is 0. Where no chapter is found, the front picture
        // comes from the share row and the chapter's name is empty.
        var (hero, chapter) = (KTableManager.GetHeroByID(player.HeroId), KTableManager.GetChapterByID(arguments.ElementAtOrDefault(0)));
        // Hero ids count from 1 and the pictures from 0, so hero 2 takes the one at index 1. An
        // empty entry means the hero's normal picture.
        var own = shareConfig.ImagePlayer.ByIndex(player.HeroId - 1);
        view.background.Address = own == "" ? hero?.PictureNormal ?? "" : own;
        view.frontImg1.Address = chapter?.Icon ?? shareConfig.FrRes;
        view.txtHeadline.Value = GameUtils.Localization(shareConfig.Title);
        shareTextContent = GameUtils.Localization(
            shareConfig.Desc, GameUtils.Localization(chapter?.ChapterName ?? ""), arguments.ElementAtOrDefault(1));
        view.txtDesc.Value = shareTextContent;
        Res.LoadPortrait(view.imgPortrait, player.UserPortrait);
        view.txtName.Value = player.UserNameOrUserId;
        GameUtils.AddListener(view.btnShare, () => OnSharePic(SharePlatformType.SharePlatform_All));
    }

    /// <summary>
    /// NativeShareCallback closes by this way too, so onCloseHandle is passed on there as well.
    /// </summary>
    protected override void OnClose() => CloseDialog(onCloseHandle);

    /// <summary>
    /// Case is ignored because the kinds are written in small letters; a kind that is no tracking
    /// reason counts as NORMAL.
    /// </summary>
    private static ShareSendReason ReasonOf(string kind) =>
        Enum.TryParse<ShareSendReason>(kind, ignoreCase: true, out var reason) ? reason : ShareSendReason.NORMAL;

    /// <summary>
    /// The button of this dialog shares to SharePlatform_All, which has no slot of its own and
    /// counts as OTHER.
    /// </summary>
    private static ShareSendSlot SlotOf(SharePlatformType platform) => platform switch
    {
        SharePlatformType.SharePlatform_Facebook => ShareSendSlot.FACEBOOK,
        SharePlatformType.SharePlatform_Twitter => ShareSendSlot.TWITTER,
        SharePlatformType.SharePlatform_Instagram => ShareSendSlot.INSTAGRAM,
        SharePlatformType.SharePlatform_Discord => ShareSendSlot.DISCORD,
        _ => ShareSendSlot.OTHER,
    };

    private void OnSharePic(SharePlatformType platform)
    {
        if (!IsSupport(platform))
        {
            GameUtils.Prompt("TID_CODE_APP_NOT_INSTALLED");
            return;
        }

        // The picture comes later, and the player may have closed the dialog by then; nothing is
        // shared in that case.
        Host.Display.Capture(view.shareBounds, PictureWidth).WhenReady(picture =>
        {
            if (IsClosing || !IsAlive)
                return;

            GetEventComp().Send(new ShareEvents.Share(
                platform, GameUtils.Localization(shareConfig.Title), shareTextContent,
                Share.LinkTo(shareConfig, KPlatformUtils.GetSystemLanguage(), arguments), picture.Encode(), NativeShareCallback));
            // This counts the request and not its success, which only NativeShareCallback learns.
            ShareSend(ReasonOf(shareType), SlotOf(platform));
        });
    }

    private void NativeShareCallback(bool isShared)
    {
        GameUtils.Prompt(isShared ? "TID_UI_SHARED" : "TID_UI_NOT_SHARED");
        // After a failure the dialog stays open for another try. IsClosing keeps it from being
        // closed twice.
        if (isShared && !IsClosing)
            OnClose();
    }
}

[Layout("Main_Common_Share_Dialog")]
public sealed class MainCommonShareView : DialogViewBase
{
    /// <summary>What the picture shows.</summary>
    public required Node shareBounds;

    /// <summary>The hero.</summary>
    public required Image background;
    public required Image frontImg1;
    public required Text txtHeadline;
    public required Text txtDesc;
    public required Image imgPortrait;
    public required Text txtName;
    public required Button btnShare;
    public required Button btnClose;
}
