using Varrowmede.Battle.Drops;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Npc;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Battle.Screen;

/// <content>The hero's weapons, and the one place for the buttons with which he takes something or speaks to somebody.</content>
public sealed partial class GameDialogRL
{
    /// <summary>How far from the hero a weapon may land that he has no pocket for.</summary>
    private const float DropRange = 3;

    private static readonly Colour Empty = new(0xFF, 0x8A, 0x96);

    private readonly Dictionary<AutoResponseEffect, float> interactableWeaponDrops = [];
    private AutoResponseEffect? pickedWeaponEffect;
    private bool isDuringWeaponSwitchCd;
    private float switchWeaponDuration;
    private bool showNpcInteractive;
    private bool showPickUpWeapon;

    /// <summary>What the hero can do where he stands.</summary>
    public enum InteractiveBtnState
    {
        None = 0,
        PickUpWeapon = 1,
        Npc = 2,
    }

    public void ShowBullets(int count, int most)
    {
        view.bulletSign.SetActive(most > 0);
        view.noNeedBulletSign.SetActive(most == 0);
        view.bulletCount.Value = $"{count}";
        view.bulletCount.Colour = count == 0 ? Empty : Colour.White;
    }

    /// <summary>The slot fills up with the magazine.</summary>
    public void ShowReload(float share) => view.reloadImg.Fill = share < 0 ? 0 : 1 - share;

    /// <summary>Takes the weapon at the hero's feet, or one that is given to him in the place of the one he holds.</summary>
    public void PickUpWeapon(bool overrideCurrent, KTableItem.Entry? newWeapon = null)
    {
        if (overrideCurrent)
        {
            Take(newWeapon!, overrideCurrent: true, Scene?.Player?.Node);
        }
        else if (pickedWeaponEffect is { FxIcon: { } icon } offered && SceneRL is { PlayerDead: false } scene
            && (scene.Phase == BattlePhase.OPEN || scene.AlwaysShowPickWeaponBtn))
        {
            interactableWeaponDrops.Remove(offered);
            offered.OnCollectWeapon();
            Take(offered.ItemEntry, overrideCurrent: false, icon.Node);
        }
    }

    /// <summary>The hero bought or won a weapon.</summary>
    public void GetNewWeapon(KTableItem.Entry itemEntry) => Take(itemEntry, overrideCurrent: false, Scene?.Player?.Node);

    /// <summary>Puts the next weapon that the hero carries into his hands.</summary>
    public void ExchangeWeapon()
    {
        if (isDuringWeaponSwitchCd || SceneRL is not { Player.BattleObjectState: BattleObject.State.NORMAL } scene
            || battleData.WeaponCount < 2)
            return;

        scene.ExchangeWeapon();
        ShowWeapons();
        if (pickedWeaponEffect is { FxIcon: { } icon } offered)
            ShowInfo(offered, icon.Node);
        isDuringWeaponSwitchCd = true;
    }

    /// <summary>A weapon on the floor has come into reach, is nearer or farther, or is out of reach.</summary>
    public void ChangeWeaponInfoVisible(AutoResponseEffect effect, bool isShow, float distance)
    {
        if (!isShow)
        {
            if (effect == pickedWeaponEffect)
                ResetPickedWeaponInfo();
            interactableWeaponDrops.Remove(effect);
            return;
        }

        interactableWeaponDrops[effect] = distance;
        view.weaponInfo.ResetDistance();
        foreach (var (drop, away) in interactableWeaponDrops)
        {
            if (drop is not { IsAlive: true, FxIcon: { } icon } || away >= view.weaponInfo.Distance)
                continue;

            pickedWeaponEffect = drop;
            ShowInfo(drop, icon.Node);
            view.weaponInfo.Distance = away;
            view.pickUpIcon.Address = drop.ItemEntry.Icon;
        }
    }

    /// <summary>Picking up comes before talking. Neither is offered in a fight.</summary>
    public void ChangeInteractiveBtnState(InteractiveBtnState state, bool show)
    {
        if (state == InteractiveBtnState.Npc)
            showNpcInteractive = show;
        else if (state == InteractiveBtnState.PickUpWeapon)
            showPickUpWeapon = show;

        var isQuiet = SceneRL is { AllMonsterDied: true } or { AlwaysShowPickWeaponBtn: true };
        var canPick = isQuiet && showPickUpWeapon;
        view.pickUpWeaponBtn.Node.SetActive(canPick);
        view.npcInteractiveBtn.Node.SetActive(isQuiet && !canPick && showNpcInteractive);
        view.hpParent.FindAll<NpcBubbleRL>().ForEach(bubble => bubble.LetSpeak(!canPick));
        if (canPick && pickedWeaponEffect != null)
            GetEventComp().Send(BattleEvents.OnCanPickWeapon.Create(pickedWeaponEffect.ItemEntry.SubId));
    }

    private static KTableItem.Entry? RowOf(GameItem weapon) => KTableManager.GetItemByID(weapon.ItemId);

    private void ListenToWeapons()
    {
        var events = GetEventComp();
        events.Listen<BattleEvents.OnWeaponInfoVisibleChanged>(news =>
        {
            ChangeWeaponInfoVisible(news.effect, news.isShow, news.distance);
            ChangeInteractiveBtnState(InteractiveBtnState.PickUpWeapon, pickedWeaponEffect != null);
        });
        events.Listen<BattleEvents.ReplaceWeapon>(wish => PickUpWeapon(overrideCurrent: true, wish.newWeapon));
        events.Listen<BattleEvents.GetNewWeapon>(gift => GetNewWeapon(gift.newWeapon));
        events.Listen<BattleEvents.OnWeaponChanged>(change =>
            view.exchangedWeaponTips.RefreshWeaponTips(Scene!.Player!, change.newWeapon));
    }

    /// <param name="place">Where the weapon falls that no longer fits.</param>
    private void Take(KTableItem.Entry weapon, bool overrideCurrent, Node? place)
    {
        if (SceneRL is not { } scene)
            return;

        var where = place!.WorldPosition with { Y = 0 };
        scene.PickWeapon(new GameItem { ItemId = weapon.Id, Count = 1 }, overrideCurrent, out var abandoned);
        if (abandoned != null)
            scene.DropLoot(where, abandoned.ItemId, 1, DropRange, 0);

        // his new weapon is named over him now
        view.rareFind.Node.SetActive(false);
        ShowWeapons();
        ResetPickedWeaponInfo();
    }

    private void ShowInfo(AutoResponseEffect drop, Node place)
    {
        var isNew = !view.weaponInfo.Node.IsActive;
        var weapons = battleData.GetWeapons();
        var next = battleData.HasPocket ? RowOf(weapons[0]) : null;
        view.weaponInfo.RefreshWeaponInfo(place, Scene?.Player, drop.ItemEntry, RowOf(weapons[^1]), next);

        // the card goes with the weapon until it lies still
        if (isNew)
            this.Delay(LootLook.DURATION, () => StandClear(view.rareFind.Node));
    }

    private void ResetPickedWeaponInfo()
    {
        pickedWeaponEffect = null;
        view.pickUpWeaponBtn.Node.SetActive(false);
        view.weaponInfo.ResetDistance();
        view.weaponInfo.ClearInfo();
    }

    private void ShowWeapons()
    {
        var weapons = battleData.GetWeapons();
        view.weapon.Show(RowOf(weapons[^1]));
        view.nextWeapon.Show(RowOf(weapons[0]));
        view.exchangeWeaponBtn.Node.SetActive(weapons.Count > 1);
        view.emptySlot.SetActive(weapons.Count == 1);
        view.weaponId.Value = $"{weapons[^1].BagId}";
    }

    private void CoolDownWeapons()
    {
        // the name of the new weapon first, then the card of the old one that has fallen there, and what he finds
        foreach (var later in (View[])[view.weaponInfo, view.currencyTips])
            later.Node.GetOrAdd<Group>().Alpha = view.exchangedWeaponTips.Node.IsActive ? 0 : 1;
        if (isDuringWeaponSwitchCd)
            switchWeaponDuration += Clock.Step;
        var share = switchWeaponDuration / KTableUtil.GameConfigRl.WeaponSwitchCd;
        if (share >= 1)
            (isDuringWeaponSwitchCd, switchWeaponDuration, share) = (false, 0, 0);
        view.switchWeaponProgressImg.Fill = share;
    }
}
