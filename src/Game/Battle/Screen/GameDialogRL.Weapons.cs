using Varrowmede.Battle.Entity;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Protocol;

namespace Varrowmede.Battle.Screen;

/// <content>The hero's weapons, and the one button for all that he can take or speak to.</content>
public sealed partial class GameDialogRL
{
    private bool isDuringWeaponSwitchCd;
    private float switchWeaponDuration;

    public void ShowBullets(int count, int most)
    {
        view.bulletSign.SetActive(most > 0);
        view.noNeedBulletSign.SetActive(most == 0);
        view.bulletCount.Value = $"{count}";
    }

    /// <summary>Takes the next weapon that the hero carries into his hands.</summary>
    public void ExchangeWeapon()
    {
        if (isDuringWeaponSwitchCd || SceneRL is not { Player.BattleObjectState: BattleObject.State.NORMAL } scene
            || battleData.WeaponCount < 2)
            return;

        scene.ExchangeWeapon();
        ShowWeapons();
        isDuringWeaponSwitchCd = true;
    }

    private static KTableItem.Entry? RowOf(GameItem weapon) => KTableManager.GetItemByID(weapon.ItemId);

    private void ShowWeapons()
    {
        var weapons = battleData.GetWeapons();
        view.weapon.Show(RowOf(weapons[^1]));
        view.nextWeapon.Show(weapons.Count > 1 ? RowOf(weapons[0]) : null);
        view.weaponId.Value = $"{weapons[^1].BagId}";
    }

    private void CoolDownWeapons()
    {
        if (isDuringWeaponSwitchCd)
            switchWeaponDuration += Engine.Clock.Step;
        var share = switchWeaponDuration / KTableUtil.GameConfigRl.WeaponSwitchCd;
        if (share >= 1)
            (isDuringWeaponSwitchCd, switchWeaponDuration, share) = (false, 0, 0);
        view.switchWeaponProgressImg.Fill = share;
    }

    private void OfferTalk(Action? answer)
    {
        speak = answer;
        ShowInteraction();
    }

    private void ShowInteraction()
    {
        var isQuiet = SceneRL is { AllMonsterDied: true };
        view.pickUpWeaponBtn.Node.SetActive(false);
        view.npcInteractiveBtn.Node.SetActive(isQuiet && speak != null);
    }
}
