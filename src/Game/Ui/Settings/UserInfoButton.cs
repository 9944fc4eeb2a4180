using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Ui.Settings;

/// <summary>The player's card: portrait, name, number and strength.</summary>
public sealed class UserInfoButton : KComponentBase
{
    private UserInfoView view = null!;

    protected override void OnCreate()
    {
        view = Layouts.Bind<UserInfoView>(Node);
        view.btnRevise.Node.SetActive(KUIManager.Instance.HasLayout(Dialog.Main_Named_Dialog));
        GameUtils.AddListener(view.btnRevise, GetEventComp().Send<GameEvents.ShowNamed>);
        GetEventComp().Listen<GameEvents.UpdateUserInfo>(Refresh);
        Refresh();
    }

    private void Refresh()
    {
        var player = KGameRuntime.Instance.UserData;
        view.imgPortrait.Address = KTableManager.GetHeroByID(player.HeroId)?.PictureNormal ?? "";
        view.txtName.Value = player.UserNameOrUserId;
        view.txtId.Value = GameUtils.Localization("TID_UI_PLAYER_NUMBER", player.UserId);
        view.txtBattlePower.Value = GameUtils.ToLocalizedString(player.GetPlayerPower());
    }

    [Layout("settings/player")]
    private sealed class UserInfoView : View
    {
        public required Image imgPortrait;
        public required Text txtName;
        public required Text txtId;
        public required Text txtBattlePower;
        public required Button btnRevise;
    }
}
