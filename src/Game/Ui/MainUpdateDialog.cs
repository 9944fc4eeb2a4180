using System.Text.RegularExpressions;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Protocol.Api;
using Varrowmede.Util;

namespace Varrowmede.Ui;

/// <summary>Tells of a newer version and leads to its page. One that is forced leaves no other way.</summary>
/// <param name="onLaterHandle">Runs when the player puts it off.</param>
public sealed class MainUpdateDialog(IVersionUpdateInfo info, Action? onLaterHandle) : KGameDialogBase<MainUpdateView>
{
    private readonly bool force = info.IsForceUpdate;

    public static void Show(IVersionUpdateInfo info, Action? onLaterHandle) =>
        new MainUpdateDialog(info, onLaterHandle).Open(overlay: info.IsForceUpdate);

    public override void OnBackKey()
    {
        if (!force)
            base.OnBackKey();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        view.txtTitle.Value = Unescape(info.VersionUpdateTitle);
        view.txtContent.Value = Unescape(info.VersionUpdateContent);
        view.btnLaterUpdate.Node.SetActive(!force);
        view.btnGoToUpdate.Node.SetActive(!force);
        view.btnForceGoToUpdate.Node.SetActive(force);
        GameUtils.AddListener(view.btnGoToUpdate, GoToPage);
        InitForcedWay();
        GameUtils.AddListener(view.btnLaterUpdate, () =>
        {
            OnClose();
            onLaterHandle?.Invoke();
        });
    }

    private static string Page => KTableUtil.GameConfig.AndroidUpdateUrl.Trim();

    private static void GoToPage() => Links.Open(Page);

    /// <summary>Where there is no page, all that is left is to go.</summary>
    private void InitForcedWay()
    {
        if (Page == "")
            KLocalizeLabel.SetText(view.btnForceGoToUpdate.Label!, "TID_UI_QUIT_GAME");
        GameUtils.AddListener(view.btnForceGoToUpdate, Page == "" ? KPlatformUtils.Exit : GoToPage);
    }

    /// <summary>Whoever writes the news writes a new line as \n.</summary>
    private string Unescape(string text)
    {
        try
        {
            return Regex.Unescape(text);
        }
        catch (ArgumentException error)
        {
            Host.Log.Error("ui", error);
            return text;
        }
    }
}

[Layout("Main_Update_Dialog")]
public sealed class MainUpdateView : DialogViewBase
{
    public required Text txtTitle;
    public required Text txtContent;
    public required Button btnGoToUpdate;
    public required Button btnLaterUpdate;
    public required Button btnForceGoToUpdate;
}
