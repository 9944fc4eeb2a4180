/*
 * Fills a shop card from an offer: Show reads the offer's table row, writes the texts, icon and
 * contents, and wires the buttons. Buying sends an event with the row's id and the slot, while a
 * trial goes to KPackageLogic. Title, description and trial button may be missing from a layout,
 * so each is checked for null.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Platform;
using Varrowmede.Player.Season;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Meta.Shop;

/// <summary>A package with all that it holds, its price, and the time that is left.</summary>
public sealed class ShopPackage : View
{
    public required Image icon;
    public Text? title;
    public Text? txtDesc;
    public required Node itemParent;
    public required ItemIcon itemTemplate;
    public required Text price;

    /// <summary>The discount, and the price without it.</summary>
    public required Node nodeOff;
    public required Text offNum;
    public required Node nodeOriginal;
    public required Text originalPrice;
    public required Text time;
    public required Button buyButton;

    /// <summary>Lends the weapon for a short fight.</summary>
    public Button? funcButton;

    public void Show(Offer offer, Tracking.IapSlot slot)
    {
        var row = offer.Package;
        // Null for other types, and also for a weapon package whose first item leads to no weapon;
        // the description is then empty and the trial button hidden.
        var weapon = row.Type == IapItemType.WEAPON ? WeaponOf(row) : null;
        icon.Address = row.EquipmentIcon[0] == "" ? row.Icon : row.EquipmentIcon[0];
        title?.Value = GameUtils.Localization(row.EquipmentTitle[0] == "" ? row.Title : row.EquipmentTitle[0]);
        txtDesc?.Value = weapon == null ? "" : GameUtils.Localization(weapon.Desc);
        time.Value = DateUtils.FormatChangingDuration(offer.Remain);
        (price.Value, originalPrice.Value) = row.GetPriceTexts();
        nodeOff.SetActive(row.OffNum > 0);
        nodeOriginal.SetActive(row.OffNum > 0);
        // OffNum is a share, so 0.25 gives 25. Rounding comes before the cast, which alone would
        // cut off the fraction.
        offNum.Value = GameUtils.Localization("TID_CODE_DISCOUNT", (int)MathF.Round(row.OffNum * 100));
        ItemIcon.ShowAll(row.Content, itemTemplate, itemParent);
        GameUtils.SetListener(buyButton, () => KGameRuntime.Instance.GetEventComp().Send(GameEvents.IAPBuyProduct.Create(row.Id, slot)));
        funcButton?.Node.SetActive(weapon != null);
        if (funcButton != null)
            GameUtils.SetListener(funcButton, () => KGameRuntime.Instance.GetLogic<KPackageLogic>()!.Try(row));
    }

    /// <summary>
    /// Goes from the first key of the item group to the workshop's weapon, and then to that
    /// weapon's own item; a null on the way ends in null.
    /// </summary>
    private static KTableItem.Entry? WeaponOf(KTableIapStore.Entry row) =>
        KTableManager.GetItemByID(row.ItemGroupDic.Keys.FirstOrDefault()) is { } item
            && KTableManager.GetForgingWorkshop().WeaponOf(item) is { } weapon
            ? KTableManager.GetItemByID(weapon.WeaponId)
            : null;
}
