using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Data.Meta;

/// <summary>
/// Every item of the game. A row that stands for any weapon becomes a real one in each look-up, so whoever shows or
/// grants it turns the id into a weapon once and keeps that.
/// </summary>
public sealed class KTableItem : KTable<int, KTableItem.Entry>
{
    private readonly List<Entry> allWeapons = [];
    private ILookup<int, Entry> weaponsGroupByQuality = Enumerable.Empty<Entry>().ToLookup(item => item.Quality);
    private ILookup<int, Entry> groupBySubId = Enumerable.Empty<Entry>().ToLookup(item => item.SubId);

    /// <summary>Currencies that no store limits: coins, gems and energy.</summary>
    public static bool InfiniteCapacity(int id) => id is 1 or 4 or 5;

    /// <summary>The row itself, or a weapon drawn by weight for a row that stands for any of its quality.</summary>
    public Entry ConvertRandomWeapon(Entry row)
    {
        if (row.Type != ItemType.RANDOM_WEAPON)
            return row;

        var pool = row.Quality == 0 ? allWeapons : [.. weaponsGroupByQuality[row.Quality]];
        return GameUtils.RandomByWeight(pool) ?? allWeapons.FirstOrDefault() ?? row;
    }

    public Entry? ConvertRandomWeapon(int id) => GetEntryByID(id);

    /// <summary>The first item with a sub id, or -1.</summary>
    public int GetAnyItemWithSubId(int subId) => Entries.FirstOrDefault(item => item.SubId == subId)?.Id ?? -1;

    public override void AfterTablesLoaded()
    {
        OnGetEntry = ConvertRandomWeapon;
        allWeapons.Clear();
        allWeapons.AddRange(Entries.Where(item => item.Type == ItemType.WEAPON && CanShoot(item)));
        weaponsGroupByQuality = allWeapons.ToLookup(weapon => weapon.Quality);
        groupBySubId = Entries.Where(item => item.Type == ItemType.EQUIPMENT && item.SubId != 0)
            .OrderBy(item => item.Quality).ToLookup(item => item.SubId);
    }

    /// <summary>A weapon whose attack is still to be made is not found anywhere.</summary>
    private static bool CanShoot(Entry weapon) => KTableManager.GetWeaponTypeByID(weapon.SubId) is not { } type
        || Host.Current.Assets.Exists($"skills/{type.AttackSkill}");

    public sealed class Entry : KTableEntry, IWithWeight
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        [Asset] public string Icon { get; init; } = "";
        [TextId] public string Title { get; init; } = "";
        [TextId] public string Desc { get; init; } = "";
        public ItemType Type { get; init; }
        [RowOf<KTableEquipmentQualityUp>] public int Quality { get; init; }
        public int Order { get; init; }
        [Sound] public string DropSound { get; init; } = "";

        /// <summary>The row that says more: of the weapon types for a weapon, of the equipment for a piece of it.</summary>
        public int SubId { get; init; }

        /// <summary>How many fit into one slot of the bag. The table decides it only for what lies in the bag.</summary>
        public int Stacknum
        {
            get => CanPutInBag ? field : Stackable ? int.MaxValue : 1;
            init;
        }

        /// <summary>Home coins for taking one apart.</summary>
        public int Price { get; init; }
        public EquipmentPos SubType { get; init; }
        [Asset] public string IconSmall { get; init; } = "";
        [RowOf<KTableItem>] public int DismantleResult { get; init; }
        public int DismantleNum { get; init; }

        /// <summary>Coins that a pedlar asks during a run.</summary>
        public int SalePrice { get; init; }
        public int DefaultWeight { get; init; }

        /// <summary>The picture that the workshop shows.</summary>
        [Asset] public string ForgingImg { get; init; } = "";

        public int Weight => DefaultWeight;

        public bool Stackable => Type != ItemType.EQUIPMENT;

        public bool CanPutInBag => Type is ItemType.MATERIAL or ItemType.BLUEPRINT;

        /// <summary>A thing that comes home from a run.</summary>
        public bool IsKept => CanPutInBag || Type is ItemType.EQUIPMENT or ItemType.FRAGMENT or ItemType.ALLOY;

        public bool IsRare => Quality > 2;

        public bool IsCurrency => Id is 1 or 2 or 3 or 4 or 5 or 8;

        /// <summary>The same piece of equipment one quality up, or null.</summary>
        public Entry? GetNextQuality() =>
            KTableManager.GetItem().groupBySubId[SubId].SkipWhile(item => item != this).Skip(1).FirstOrDefault();
    }
}
