/*
 * Offers the store package that contains a weapon the hero has tried out. OnShow takes the first
 * recommended-purchase event, looks up its weapon and the package that the event's character has
 * for it, and fills the panel through ShowWeapon and ShowPackage. Buying runs by events: the
 * button only sends a request, and the answer comes back later as IAPSuccess, which reports the
 * weapon to the battle and ends the talk.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Battle.Npc;

/// <summary>The hero had a weapon to try, and now the player can buy it.</summary>
[Layout("npc/purchase")]
public sealed class NpcTalkContentIap : NpcTalkContent
{
    public required Image imgWeapon;
    public required Text txtWeapon, txtTried;
    public required Text discountTxt, priceTxt, oriPriceTxt;
    public required Node contents;
    public required ItemIcon item;
    public required Button buyBtn;

    protected override void OnShow()
    {
        var tried = Battle.BattleGameData.GetNpcEvent<NpcRecommendedPurchaseEvent>().FirstOrDefault();
        // Hidden until both weapon and package are found, so that the early return leaves nothing
        // to press.
        buyBtn.Node.SetActive(false);
        if (tried == null || KTableManager.GetItemByID(tried.EquipmentId) is not { } weapon
            || KTableManager.GetNpcByID(tried.NpcId)?.PackageWith(weapon.Id) is not { } package)
            return;

        Dialog.Say("TID_UI_NPC_YOU_LIKED_IT");
        ShowWeapon(weapon);
        ShowPackage(package);
        buyBtn.Node.SetActive(true);
        GameUtils.AddListener(buyBtn, () => KGameRuntime.Instance.GetEventComp().Send(
            GameEvents.IAPBuyProduct.Create(package.Id, Tracking.IapSlot.AUTO_POP_UP)));
        KGameEventComponent.Create(Node).Listen<GameEvents.IAPSuccess>(bought =>
        {
            // The event carries the id of whatever was bought, so only the package on show may end
            // this talk.
            if (bought.id != package.Id)
                return;

            Battle.OnBuyTriedEquipment(weapon.Id);
            Dialog.CloseDialog();
        });
    }

    private void ShowWeapon(KTableItem.Entry weapon)
    {
        imgWeapon.Address = weapon.Icon;
        KLocalizeLabel.SetText(txtWeapon, weapon.Title);
        KTableManager.GetEquipmentQualityUpByID(weapon.Quality)?.SetupQualityText(txtWeapon);
        KLocalizeLabel.SetText(txtTried, "TID_UI_NPC_WAS_YOURS", KTableUtil.BattleConfig.EquipmentTryOnTurns);
    }

    private void ShowPackage(KTableIapStore.Entry package)
    {
        var (now, before) = package.GetPriceTexts();
        priceTxt.Value = now;
        KLocalizeLabel.SetText(oriPriceTxt, "TID_UI_NPC_INSTEAD_OF", before);
        // OffNum is a fraction: 0.3 is written as 30, while 0 hides the old price and the whole
        // parent node of the discount.
        oriPriceTxt.Node.SetActive(package.OffNum > 0);
        KLocalizeLabel.SetText(discountTxt, "TID_CODE_DISCOUNT", GameUtils.ToLocalizedString(package.OffNum * 100));
        discountTxt.Node.Parent!.SetActive(package.OffNum > 0);

        List<GameItem> things = [.. package.ItemGroupDic.Select(thing => new GameItem(thing.Key, thing.Value))];
        // Gems are a count of their own in the package, so they join the list as one more item,
        // behind the others.
        if (package.GemNum > 0)
            things.Add(new GameItem(Currency.GEM, package.GemNum));
        GameUtils.CreateWithTemplate(things, item, contents, (thing, icon, _) =>
            icon.UpdateIcon(ItemIconCom.STANDARD, KTableManager.GetItemByID(thing.ItemId)!, thing, ItemIconAction.NULL));
    }
}
