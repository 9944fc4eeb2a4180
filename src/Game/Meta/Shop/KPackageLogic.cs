using Varrowmede.Battle.Events;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Player.Season;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Shop;

/// <summary>
/// Decides when a package opens by itself, and what is offered to a player who lacks gems. As long as no package is on
/// offer, that is always the gem shop.
/// </summary>
public sealed class KPackageLogic : KLogicBase
{
    /// <summary>The way of a weapon that is tried before it is bought.</summary>
    public enum Trial
    {
        NONE,

        /// <summary>The player is fighting with it.</summary>
        STARTED,

        /// <summary>He is back, and may be asked again.</summary>
        OVER,
    }

    private Trial isTryingEquipment;

    /// <summary>Lends the weapon of a package for a short fight, and asks again afterwards.</summary>
    public void Try(KTableIapStore.Entry package)
    {
        isTryingEquipment = Trial.STARTED;
        UserData.Current.TryBeginFight(GameMode.TryEquipment, package.Id, useTicket: false, record =>
            GetEventComp().Send(GameEvents.StartBattle.SimpleEvent(GameMode.TryEquipment, record)));
    }

    /// <summary>The beginner's package opens when its time runs out, or when the player knows what it is good for.</summary>
    public static bool IsBeginnerDue(UserData player, KTableIapStore.Entry package, long remain)
    {
        var config = KTableUtil.GameConfig;
        return package.Type == IapItemType.BEGINNER && !player.HasPoppedUp(package)
            && (remain < config.BeginnerPackPopupTime
                || player.IsChapterLevelReached(config.BeginnerPackPopupLevel)
                || player.HasTriedEquipment(config.BeginnerPackPopupTriedEquipment));
    }

    public static bool IsPackageDue(UserData player, KTableIapStore.Entry package) =>
        package.Type is not (IapItemType.BEGINNER or IapItemType.WEAPON) && !player.HasPoppedUp(package);

    /// <summary>How often a weapon's package will have been offered if it is now; null: it is not due.</summary>
    /// <param name="offered">How often it was.</param>
    public static int? NextWeaponOffer(KTableIapStore.Entry package, long remain, int offered) => offered switch
    {
        _ when package.Type != IapItemType.WEAPON || remain < 1 => null,
        0 => 1,
        1 when remain < KTableUtil.GameConfig.WeaponPackPopupTime => 2,
        _ => null,
    };

    protected override void registerEvents()
    {
        var events = GetEventComp();
        events.Listen<GameEvents.ShowShopGem>(OfferGems);
        events.Listen<GameEvents.PopBeginner>(popup => PopUp(popup, IsBeginnerDue));
        events.Listen<GameEvents.PopPackage>(popup => PopUp(popup, (player, package, _) => IsPackageDue(player, package)));
        events.Listen<GameEvents.PopWeaponPackage>(PopUpWeapon);
        events.Listen<BattleEvents.BeforeBattleExit>(_ =>
            isTryingEquipment = isTryingEquipment == Trial.STARTED ? Trial.OVER : Trial.NONE);
    }

    /// <param name="popGemOnClose">Whoever does not want it is led to the gem shop.</param>
    public static bool Open(Offer offer, Tracking.IapSlot slot, string popup = "", bool popGemOnClose = false) =>
        offer.Package.Type == IapItemType.WEAPON
            ? new MainWeaponGiftDialog(slot, popup, popGemOnClose).Open() != null
            : new MainPackageDialog(offer.Package, slot, popup, popGemOnClose).Open() != null;

    private static void PopUp(
        GameEvents.PopupEventBase popup, Func<UserData, KTableIapStore.Entry, long, bool> isDue)
    {
        var player = UserData.Current;
        if (player.Offers.GetCurrentPackage() is not { } offer || !isDue(player, offer.Package, offer.Remain)
            || !Open(offer, Tracking.IapSlot.AUTO_POP_UP, popup.Dialog))
            return;

        Tracking.PackPush($"{offer.Package.Id}", (int)offer.Remain);
        player.SavePackagePop(offer.Package);
        popup.SetPopStatus(true);
    }

    private void PopUpWeapon(GameEvents.PopWeaponPackage popup)
    {
        if (isTryingEquipment == Trial.OVER)
        {
            isTryingEquipment = Trial.NONE;
            popup.SetPopStatus(new MainWeaponGiftDialog(Tracking.IapSlot.POP_UP, popup.Dialog, popGemOnClose: false).Open() != null);
            return;
        }

        // whoever goes to the shop sees it there
        if (popup.condition == PopupCondition.SHOP_IN)
            return;

        var offered = KLocalStorage.GetInt(LSKey.WEAPON_PACKAGE_POPUP_STATUS);
        if (UserData.Current.Offers.GetCurrentPackage() is not { } offer
            || NextWeaponOffer(offer.Package, offer.Remain, offered) is not { } next
            || !Open(offer, Tracking.IapSlot.POP_UP, popup.Dialog))
            return;

        KLocalStorage.SetInt(LSKey.WEAPON_PACKAGE_POPUP_STATUS, next);
        popup.SetPopStatus(true);
    }

    /// <summary>Whoever wants gems at once is not kept with a package.</summary>
    private void OfferGems(GameEvents.ShowShopGem wish)
    {
        var offer = UserData.Current.Offers.GetCurrentPackage();
        var isEnough = wish.type != GemShopStyle.QuickBuy && offer?.Package.GemNum >= wish.shortage;
        if (!isEnough || !Open(offer!, wish.slot, popGemOnClose: true))
            MainShopGemDialog.Show("", wish.slot, wish.type);
    }
}
