using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Platform;
using Varrowmede.Protocol;
using Varrowmede.Util;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Player;

public enum CraftResultCode
{
    OK,
    EXCEPTION,
    COST_NOT_ENOUGH,
}

/// <summary>The workshop makes weapons of materials. One waits for the next run, which uses it up.</summary>
public sealed class Workshop(UserData player) : UserData.Topic(player)
{
    private static int Price => KTableUtil.GameConfigRl.CreateWeaponDiamond;

    /// <summary>The weapon that waits, or null.</summary>
    public KTableForgingWorkshop.Entry? GetCraftedWeapon() => KTableManager.GetForgingWorkshopByID(Record.CraftedWeapon);

    /// <summary>The gems that are missing for a weapon; nothing when there are enough.</summary>
    public CostNotEnoughInfo CanCraft() => Player.CheckCost(Currency.GEM, Price).CostNotEnoughInfo;

    /// <summary>Makes a weapon of one each of these items. It takes the place of one that still waits.</summary>
    public DataOperationResult<CraftResultCode, CostNotEnoughInfo> Craft(IEnumerable<GameItem?> materials)
    {
        if (CanCraft() is { LackCount: > 0 } lack)
            return new(CraftResultCode.COST_NOT_ENOUGH, lack);

        var ids = materials.OfType<GameItem>().Select(item => item.ItemId).ToList();
        if (!ids.CountBy(id => id).All(needed => Player.IsCostEnough(needed.Key, needed.Value)))
            return CraftResultCode.EXCEPTION;

        var weapon = Choose(ids);
        var group = NewGroup;
        Player.CostItems(ids, GEM_COST_REASON_FORGE, group);
        Player.CostItem(Currency.GEM, Price, GEM_COST_REASON_FORGE, group);
        Record.CraftedWeapon = weapon.Id;
        Player.DailyMission.AddDailyMissionProgress(DailyMissionType.BUILD_EQUIP);
        MarkDirty();
        Tracking.Forge(weapon.WeaponId, string.Join(',', ids));
        return CraftResultCode.OK;
    }

    /// <summary>Takes the waiting weapon apart. What it gives goes by mail when the bag has no room.</summary>
    /// <param name="remains">Gets what it gave.</param>
    public PickRewardResultCode DecomposeCraftedWeapon(List<GameItem> remains)
    {
        if (GetCraftedWeapon() is not { } weapon)
            return PickRewardResultCode.EXCEPTION;

        KTableManager.GetDropList().RollDrop(weapon.RecycleItem, remains);
        var isInBag = Player.PickItemToBagOrMail(
            remains, ITEM_GAIN_REASON_DISMANTLE, fillBagFirst: false, SendMailType.UNEQUIP_BAG_FULL, NewGroup);
        Tracking.Dismantle(weapon.WeaponId, string.Join(',', remains.Select(item => item.ItemId)));
        Forget();
        return isInBag ? PickRewardResultCode.OK : PickRewardResultCode.STORAGE_FULL;
    }

    /// <summary>Hands out the waiting weapon, once; null when none waits.</summary>
    public GameItem? ConsumeCraftedWeapon()
    {
        if (GetCraftedWeapon() is not { } weapon)
            return null;

        Forget();
        return new GameItem(weapon.WeaponId, 1);
    }

    /// <summary>
    /// The weapons that may come of these items: those of which enough are among them. When nothing fits, the first one
    /// comes.
    /// </summary>
    public static List<KTableForgingWorkshop.Entry> PossibleWeapons(IReadOnlyCollection<int> ids)
    {
        var weapons = KTableManager.GetForgingWorkshop().Entries;
        var fitting = weapons.Where(weapon => weapon.CountMissing(ids) == 0).ToList();
        return fitting.Count > 0 ? fitting : [weapons[0]];
    }

    /// <summary>The weapons that lack least when these items are there; none before the first item.</summary>
    public static List<KTableForgingWorkshop.Entry> NearestWeapons(IReadOnlyCollection<int> ids)
    {
        var begun = KTableManager.GetForgingWorkshop().Entries.Where(weapon => ids.Any(weapon.CreateItem.Contains)).ToList();
        return begun.FindAll(weapon => weapon.CountMissing(ids) == begun.Min(other => other.CountMissing(ids)));
    }

    /// <summary>The more the items favour a weapon, the likelier it comes.</summary>
    private static KTableForgingWorkshop.Entry Choose(List<int> ids)
    {
        var weapons = PossibleWeapons(ids);
        return weapons[GameUtils.RandomIndexByWeight([.. weapons.Select(weapon => ids.Sum(weapon.WeightOf))])];
    }

    private void Forget()
    {
        Record.CraftedWeapon = 0;
        MarkDirty();
    }
}
