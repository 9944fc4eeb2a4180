/*
 * Draws the player's card from UserData each time it is refreshed, and sends an event when the
 * player wants to change his name. Its listener is added once, in OnCreate, so Refresh can be
 * repeated.
 */
using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Ui.Settings;

/// <summary>The player's card: portrait, name, number and strength.</summary>
[Layout("settings/player")]
public sealed class UserInfoButton : PartBase
{
    public required Image imgPortrait;
    public required Text txtName;
    public required Text txtId;
    public required Text txtBattlePower;
    public required Button btnRevise;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Without the layout of the naming dialog the button would have nothing to open, so it is
        // hidden.
        btnRevise.Node.SetActive(KUIManager.Instance.HasLayout(Dialog.Main_Named_Dialog));
        GameUtils.AddListener(btnRevise, GetEventComp().Send<GameEvents.ShowNamed>);
    }

    protected override void Refresh()
    {
        var player = UserData.Current;

        // who has not introduced himself looks like his hero
        if (player.UserName == "")
            imgPortrait.Address = KTableManager.GetHeroByID(player.HeroId)?.PictureNormal ?? "";
        else
            Res.LoadPortrait(imgPortrait, player.UserPortrait);
        txtName.Value = player.UserNameOrUserId;
        txtId.Value = GameUtils.Localization("TID_UI_PLAYER_NUMBER", player.UserId);
        // N0 groups the digits and drops decimals.
        txtBattlePower.Value = GameUtils.ToLocalizedString(player.GetPlayerPower(), "N0");
    }
}
