/*
 * Shows the game's switches and links on one tab and the player's account on another. OnCreate
 * wires the controls once: three switches write straight to KGameSettings, the notification switch
 * may have to ask the system first, and the other buttons run a call, open something or send an
 * event. Refresh only copies current state into the view and adds no listeners, so it can be
 * repeated, as when the account tab opens. SwitchRow ties a toggle to its handler.
 */
using Google.Protobuf;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Sharing;
using Varrowmede.Net;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;
using static Varrowmede.Protocol.Api.Credential.Types;

namespace Varrowmede.Ui.Settings;

/// <summary>The player's switches, ways to the people behind the game, and his account.</summary>
public sealed class SettingDialog : KGameDialogBase<SettingView>
{
    /// <summary>
    /// Looked up at each use: the policy button opens the address that holds when it is tapped,
    /// while its visibility was settled at creation.
    /// </summary>
    private static BuildSettings Installation => Host.Current.Service<BuildSettings>();

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.btnLogout, GetEventComp().Send<GameEvents.BackToWelcomeDlg>);
        // The row called mail stands for the Facebook type and the one called code for
        // AppleSignIn. Each row hides itself when its type is not offered, and binds its own
        // button.
        view.mail.Show(CredentialType.Facebook);
        view.code.Show(CredentialType.AppleSignIn);
        InitSwitches();
        InitWays();
        view.accountTab.Changed.Add(ToTab);
    }

    protected override void Refresh()
    {
        var player = UserData.Current;
        view.txtLanguage.Value = KTableManager.GetLangByID(KGameSettings.Instance.CurrentLanguage)?.Desc ?? "";
        view.accountTips.SetActive(KLoginLogic.ShouldShowSocialBindHint(KLoginLogic.SocialBindHintType.SETTING_BTN));
        // A player with no bound account gets no logout button here.
        view.btnLogout.Node.SetActive(player.BindSomeSocial);
        view.socialLoginRewardRoot.SetActive(player.SocialBindRwdStatus != SocialRewardState.Collected);
        view.txtSocialLoginReward.Value = GameUtils.ToLocalizedString(KTableUtil.GameConfig.AccountReward);
        view.societyRow.SetActive(ProjectConfig.IsOpen(OpenParts.Guild));
        // A null name and an empty one both fail the pattern, so a missing or unreadable guild
        // ends in the same localized text.
        view.txtSociety.Value = GuildName() is { Length: > 0 } guild
            ? guild
            : GameUtils.Localization("TID_CODE_NO_SOCIETY");
    }

    private void InitSwitches()
    {
        var settings = KGameSettings.Instance;
        view.music.Bind(settings.MusicEnabled, isOn => settings.MusicEnabled = isOn);
        view.sound.Bind(settings.SoundEnabled, isOn => settings.SoundEnabled = isOn);
        view.shake.Bind(settings.ShakeEnabled, isOn => settings.ShakeEnabled = isOn);
        view.notif.Bind(settings.NotificationEnabled, SwitchNotifications);
    }

    /// <summary>While the system forbids them, it is asked, and the switch shows what came of it.</summary>
    private void SwitchNotifications(bool isOn)
    {
        // Switching off is stored at once, and so is switching on while the system allows it. With
        // the system switch off, a tap to on stores nothing here and only sends the request.
        if (!isOn || KSDKManager.Instance.SysNotificationSwitch)
            KGameSettings.Instance.NotificationEnabled = isOn;
        else
            GetEventComp().Send(NotificationEvents.RequestAuthorization.Create(
                NotificationEvents.RequestAuthorization.Type.Setting, ""));
        // Read back from the setting, not from isOn: if the setting was false and the request has
        // not changed it by now, the toggle returns to off.
        view.notif.toggle.Show(KGameSettings.Instance.NotificationEnabled);
    }

    /// <summary>What would lead nowhere is not shown: there is one language, or this installation lacks the address.</summary>
    private void InitWays()
    {
        Bind(view.OnLang, KTableManager.GetLang().Entries.Count > 1, () => new LangDialog().Open());
        Bind(view.OnShare, true, Share.Normal);
        Bind(view.OnPolicy, Installation.PrivacyPolicyUrl != "", () => Links.Open(Installation.PrivacyPolicyUrl));
        Bind(view.OnSN, Installation.SocialPages.Any(page => page != ""), () => new CommunityDialog().Open());
        Bind(view.OnContact, Installation.SupportEmail != "", GetEventComp().Send<GameEvents.DoFeedback>);

        // Visibility is decided once, in OnCreate. The handler is attached to a hidden button too.
        static void Bind(Button button, bool isThere, Action handler)
        {
            button.Node.SetActive(isThere);
            GameUtils.AddListener(button, handler);
        }
    }

    private void ToTab(bool isAccount)
    {
        KAudio.Instance.PlayButtonSound();
        view.gameRoot.SetActive(!isAccount);
        view.accountRoot.SetActive(isAccount);
        // Going back to the game tab needs no redraw. The flag is stored only when the account is
        // opened, and before the redraw, so that Refresh meets it already set.
        if (!isAccount)
            return;

        KLocalStorage.SetBool(LSKey.SETTING_DLG_ACCOUNT_TAB_OPEND, true);
        Redraw();
    }

    private string GuildName()
    {
        // The guild comes from the locally stored brief, without asking the server. An empty entry
        // means no guild and is never parsed; a damaged one is logged and treated alike, so it
        // can't keep the dialog from drawing.
        try
        {
            var stored = KLocalStorage.GetString(LSKey.GUILD_CURRENT_INFO_BRIEF);
            return stored == "" ? "" : KProto.Parse<GuildInfoBrief>(stored).Name;
        }
        catch (InvalidProtocolBufferException error)
        {
            Host.Log.Warn("guild", $"Parse check guild role failed.{error.Message}");
            return "";
        }
    }
}

[Layout("Setting_Dialog")]
public sealed class SettingView : DialogViewBase
{
    public required Toggle settingTab, accountTab;

    /// <summary>The red dot of the account.</summary>
    public required Node accountTips;
    public required Button btnClose;

    public required Node gameRoot;
    public required SwitchRow music, sound, shake, notif;
    public required Text txtLanguage;
    public required Button OnLang, OnShare, OnPolicy, OnSN, OnContact;

    public required Node accountRoot;
    public required SocialBtn mail, code;

    /// <summary>What the first bound account brings.</summary>
    public required Node socialLoginRewardRoot;
    public required Text txtSocialLoginReward;
    public required Node societyRow;
    public required Text txtSociety;
    public required Button btnLogout;

    public required UserInfoButton userInfoBtn;
}

/// <summary>A setting that is on or off: layout <c>settings/switch</c>.</summary>
public sealed class SwitchRow : View
{
    public required Toggle toggle;

    /// <summary>
    /// The state is shown before the handler is added, so this first showing can't reach it.
    /// Handlers add up: bind a row once.
    /// </summary>
    public void Bind(bool isOn, Action<bool> change)
    {
        toggle.Show(isOn);
        toggle.Changed.Add(change);
        toggle.Node.Add<KTogSound>();
    }
}
