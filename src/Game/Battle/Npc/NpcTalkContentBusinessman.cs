using Varrowmede.Ability.Passives;
using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Protocol;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Battle.Npc;

/// <summary>Things or skills for the coins of a run. The room remembers what lies there and what is sold.</summary>
[Layout("npc/goods")]
public sealed class NpcTalkContentBusinessman : NpcTalkContent
{
    public required Node goods;
    public required GoodsSlot template;
    public required Purse purse;
    public required Text txtItemName;
    public required Text txtItemDesc;

    /// <summary>Whether it is worth its price: see <see cref="Good.Comparison"/>.</summary>
    public required Text txtCompare;
    public required PriceButton btnConfirm;

    private Good? selected;

    public override Button? ConfirmButton => btnConfirm.button;

    private BattleSceneRL Scene => (BattleSceneRL)Battle;

    private BattleGameDataRL Rooms => (BattleGameDataRL)Run;

    private BattleRoomRecord Room => Rooms.GetCurrentRoomRecord();

    private KTableItem.Entry? Held => KTableManager.GetItemByID(Run.GetEquipments()[EquipmentPos.WEAPON].ItemId);

    private bool SellsSkills => Npc.GetOption(1) == NPCOptionReadable.SELL_SKILLS;

    protected override void OnShow()
    {
        if (Room.SavedValues.Count == 0)
        {
            LayOut(Npc.GetOptionParams(1)[0]);
            Scene.KeepDeal();
        }

        GameUtils.AddListener(btnConfirm.button, Buy);
        Refresh();
    }

    /// <summary>What a thing costs this hero. 0.6 of 100 coins is 60, although floats make it a little more.</summary>
    private int GetItemPrice(int oriPrice)
    {
        var discount = Battle.Player?.GetAbility<BusinessmanDiscountAbility>()?.GetDiscount() ?? 1;
        return (int)MathF.Ceiling(MathF.Round(discount * oriPrice, 4));
    }

    private void LayOut(int pool)
    {
        if (SellsSkills)
        {
            List<KTableSkill.Entry> skills = [];
            Run.DropSkill(skills, DropSkillTiming.NPC, pool, BattleGameData.SKILL_COUNT);
            Room.Keep(skills.Select(skill => new GameItem(skill.Id, 1)));
        }
        else
        {
            List<GameItem> items = [];
            Run.CreateNpcItemDrop(pool, items);
            Room.Keep(items.Select(item => new GameItem(item.ItemId, 1)));
        }
    }

    /// <summary>Null for what nobody knows any more.</summary>
    private Good? GoodOf(int id, int place)
    {
        if (SellsSkills)
        {
            return KTableManager.GetSkillByID(id) is { } skill
                ? new Good(
                    place, skill.SkillName, Run.GetSkillDesc(skill), skill.SalePrice, slot => slot.Show(skill),
                    () => Battle.OnSelectSkill(skill)) { IsOfNoUse = Run.IsMastered(skill) }
                : null;
        }

        return KTableManager.GetItemByID(id) is { } item
            ? new Good(place, item.Title, item.Desc, item.SalePrice, slot => slot.Show(item), () => Scene.HandOver(new GameItem(item.Id, 1)))
            {
                ShortName = item.Type == ItemType.BLUEPRINT ? "TID_UI_BLUEPRINT" : item.Title,
                Comparison = () => item.Type == ItemType.POTION ? TellOfSoup() : TellOfWeapon(item),
                PutsDown = item.Type == ItemType.WEAPON && !Rooms.HasPocket ? Held?.Title : null,
            }
            : null;
    }

    private string TellOfSoup() => Battle.Player?.Life?.Foresee(Scene.HealthOfSoup) is > 0 and var health
        ? GameUtils.Localization("TID_UI_NPC_SOUP_HEALS", health)
        : GameUtils.ColorText(GameUtils.Localization("TID_UI_NPC_SOUP_IS_WASTED"), ComparedNumber.Worse);

    private string TellOfWeapon(KTableItem.Entry item) => Rooms.GetWeapons().Any(weapon => weapon.ItemId == item.Id)
        ? GameUtils.ColorText(GameUtils.Localization("TID_UI_NPC_IS_CARRIED"), ComparedNumber.Worse)
        : WeaponStrength.Compare(item, Held);

    private void Refresh()
    {
        selected = null;
        purse.Show(Run);
        txtItemName.Value = "";
        Compare("");
        KLocalizeLabel.SetText(txtItemDesc, "TID_UI_NPC_LOOK_AT_GOODS");
        btnConfirm.ShowNothing();
        var shelf = Room.SavedValues.Select((saved, index) => GoodOf(saved.ItemId, index + 1)).OfType<Good>();
        GameUtils.CreateWithTemplate(shelf, template, goods, (good, slot, _) => Fill(slot, good));
        CardKeys.Give(Node, goods.FindAll<GoodsSlot>().Select(slot => slot.Button));
    }

    private void Fill(GoodsSlot slot, Good good)
    {
        var isSold = good.IsOfNoUse || Room.IsIndexItemBuyed(good.Place);
        var price = GetItemPrice(good.SalePrice);
        good.Draw(slot);
        KLocalizeLabel.SetText(slot.txtName, good.ShortName);
        slot.ShowState(isSold);
        slot.txtPrice.Value = GameUtils.ToLocalizedString(price, "N0");
        slot.txtPrice.Colour = price > Rooms.GetBattleCoin() ? PriceButton.TooExpensive : Colour.Ink;
        slot.Button.Clicked.Clear();
        if (!isSold)
            GameUtils.AddListener(slot.Button, () => Select(slot, good));
    }

    private void Select(GoodsSlot slot, Good good)
    {
        selected = good;
        foreach (var other in goods.FindAll<GoodsSlot>())
            other.selection.SetActive(other == slot);

        KLocalizeLabel.SetText(txtItemName, good.Name);
        KLocalizeLabel.SetText(txtItemDesc, good.Description);
        Compare(good.Comparison());
        if (good.PutsDown is { } weapon)
            Dialog.Say("TID_UI_NPC_HANDS_ARE_FULL", GameUtils.Localization(weapon));
        else
            Dialog.Say(Npc.Npctalk[0]);
        btnConfirm.Show(Run, GetItemPrice(good.SalePrice));
    }

    /// <summary>Where nothing is to be said of it, the description has its room as well.</summary>
    private void Compare(string comparison)
    {
        txtCompare.Value = comparison;
        txtCompare.Node.SetActive(comparison != "");
    }

    private void Buy()
    {
        if (selected is not { } good)
            return;

        var price = GetItemPrice(good.SalePrice);
        if (!Scene.Pay(price))
            return;

        Room.RecordIndexItemBuy(good.Place);
        good.Give();
        Scene.KeepDeal();
        if (!SellsSkills)
            Dialog.TrackDeal(price);
        Dialog.Say(Npc.Npctalk[0]);
        Refresh();
    }

    /// <param name="Place">Counted from 1.</param>
    private sealed record Good(int Place, string Name, string Description, int SalePrice, Action<GoodsSlot> Draw, Action Give)
    {
        /// <summary>What has room on the card.</summary>
        public string ShortName { get; init; } = Name;

        /// <summary>
        /// How a weapon does against the one in the hero's hand, if it is new to him, and whether soup is of use now. Asked when
        /// the thing is chosen: a hero who has just bought a weapon is still being made anew.
        /// </summary>
        public Func<string> Comparison { get; init; } = static () => "";

        /// <summary>The weapon that he has to leave here for it; null: none.</summary>
        public string? PutsDown { get; init; }

        /// <summary>A skill that the hero has learned elsewhere by now.</summary>
        public bool IsOfNoUse { get; init; }
    }
}

/// <summary>One thing on a merchant's table.</summary>
public sealed class GoodsSlot : View
{
    public required Text txtName;
    public required ItemIcon item;
    public required Image imgSkill;
    public required Node price;
    public required Text txtPrice;
    public required Node sold;
    public required Node selection;

    public Button Button => Node.Get<Button>()!;

    public void Show(KTableItem.Entry thing)
    {
        item.Node.SetActive(true);
        item.UpdateIcon(ItemIconCom.STANDARD, thing, new GameItem(thing.Id, 1));
        imgSkill.Node.SetActive(false);
    }

    public void Show(KTableSkill.Entry skill)
    {
        item.Node.SetActive(false);
        imgSkill.Node.SetActive(true);
        imgSkill.Address = skill.Icon;
    }

    /// <summary>A thing that was just laid out, or its empty place.</summary>
    public void ShowState(bool isSold)
    {
        price.SetActive(!isSold);
        sold.SetActive(isSold);
        selection.SetActive(false);
        Button.Interactable = !isSold;
    }
}
