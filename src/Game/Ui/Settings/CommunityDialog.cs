/*
 * Gives each button a page from the build settings, paired by place as far as both lists reach.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Util;

namespace Varrowmede.Ui.Settings;

/// <summary>Leads to the pages where players meet.</summary>
public sealed class CommunityDialog : KGameDialogBase<CommunityView>
{
    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var (button, page) in view.buttons.Zip(Host.Service<BuildSettings>().SocialPages))
        {
            // An empty entry hides its button.
            button.Node.SetActive(page != "");
            // A full address is shortened to its host; what can't be read as one is shown as it
            // stands.
            button.Label!.Value = Uri.TryCreate(page, UriKind.Absolute, out var address) ? address.Host : page;
            GameUtils.AddListener(button, () => Links.Open(page));
        }
    }
}

[Layout("Main_Setting_Community_Dialog")]
public sealed class CommunityView : DialogViewBase
{
    public required Button btnClose;
    public required List<Button> buttons;
}
