using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Net;
using Varrowmede.Player;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;
using static Varrowmede.Protocol.Api.Credential.Types;

namespace Varrowmede.Ui.Settings;

/// <summary>An account with which the player can sign in elsewhere: how he is called there, or a button to bind one.</summary>
[Layout("settings/account")]
public sealed class SocialBtn : PartBase
{
    private const int LongestId = 16;

    public required Text socialName;
    public required Node infoRoot;
    public required Button btn;

    private CredentialType credentialType;

    /// <summary>Half of it is enough to know one's own.</summary>
    public static string FormatSocialDisplay(string id)
    {
        var shown = id.Length > LongestId ? id[..LongestId] : id;
        return shown[..(shown.Length / 2)].PadRight(shown.Length, '*');
    }

    public void Show(CredentialType type)
    {
        credentialType = type;
        Node.SetActive(KSocialLogic.IsOffered(type));
        GameUtils.SetListener(btn, () => GetEventComp().Send(GameEvents.BindSocial.Create(type)));
        Redraw();
    }

    protected override void Refresh()
    {
        var info = UserData.Current.GetSocialInfos(credentialType);
        infoRoot.SetActive(info != null);
        btn.Node.SetActive(info == null);
        socialName.Value = FormatSocialDisplay(info?.Id ?? "");
    }
}
