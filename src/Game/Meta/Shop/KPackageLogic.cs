using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Player;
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

        /// <summary>The player is fighting with it, or still on his way home.</summary>
        STARTED,

        /// <summary>He is back, and may be asked again.</summary>
        OVER,
    }

    public Trial isTryingEquipment { get; set; }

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
        events.Listen<GameEvents.TriggerPopup>(trigger =>
        {
            if (trigger.condition == PopupCondition.MAIN_DIALOG)
                isTryingEquipment = isTryingEquipment == Trial.STARTED ? Trial.OVER : Trial.NONE;
        });
    }

    /// <summary>Keeps the place of the dialogs that will show packages.</summary>
    private static bool Open(KTableIapStore.Entry? package) => KUIManager.Instance.PushDialog<CommonDialog>(package?.Type switch
    {
        IapItemType.BEGINNER => Dialog.Main_Beginner_Dialog,
        IapItemType.WEAPON or null => Dialog.Main_WeaponGift_Dialog,
        _ => Dialog.Main_Package_Dialog,
    }) != null;

    private static void PopUp(
        GameEvents.PopupEventBase popup, Func<UserData, KTableIapStore.Entry, long, bool> isDue)
    {
        var player = UserData.Current;
        UserData.GetCurrentPackage(out var package, out var remain);
        if (package == null || !isDue(player, package, remain) || !Open(package))
            return;

        player.SavePackagePop(package);
        popup.SetPopStatus(true);
    }

    private void PopUpWeapon(GameEvents.PopWeaponPackage popup)
    {
        if (isTryingEquipment == Trial.OVER)
        {
            isTryingEquipment = Trial.NONE;
            popup.SetPopStatus(Open(null));
            return;
        }

        UserData.GetCurrentPackage(out var package, out var remain);
        var offered = KLocalStorage.GetInt(LSKey.WEAPON_PACKAGE_POPUP_STATUS);
        if (package == null || NextWeaponOffer(package, remain, offered) is not { } next || !Open(package))
            return;

        KLocalStorage.SetInt(LSKey.WEAPON_PACKAGE_POPUP_STATUS, next);
        popup.SetPopStatus(true);
    }

    /// <summary>Whoever wants gems at once is not kept with a package.</summary>
    private void OfferGems(GameEvents.ShowShopGem wish)
    {
        UserData.GetCurrentPackage(out var package, out _);
        var isEnough = wish.type != GemShopStyle.QuickBuy && package?.GemNum >= wish.shortage;
        if (!isEnough || !Open(package))
            MainShopGemDialog.Show("", wish.slot, wish.type);
    }
}
