using System.Globalization;
using Varrowmede.Data.Battle;
using Varrowmede.Player;
using Varrowmede.Protocol;

namespace Varrowmede.Data.Meta;

public enum IapItemType
{
    NULL,
    GEM,
    PAID,
    AWAKE,
    BEGINNER,
    UNPAID,
    BATTLEPASS,
    WEAPON,
    EXPERIENCE_WEAPON,
}

/// <summary>What an awakening package holds.</summary>
public enum IapContentType
{
    NULL,
    GEM,
    ALL,
}

/// <summary>Everything that is sold for money, in the order of the shop.</summary>
public sealed class KTableIapStore : KTable<int, KTableIapStore.Entry>
{
    /// <summary>Coins, energy and revivals have columns of their own.</summary>
    public static readonly IReadOnlyList<int> ItemGroupBlackList = [1, 5, 7];

    public Entry? BattlePassEntry { get; private set; }

    public override void AfterTablesLoaded()
    {
        SortEntries(row => row.Order);
        foreach (var row in Entries)
            Init(row);
        BattlePassEntry = Entries.FirstOrDefault(row => row.Type == IapItemType.BATTLEPASS) ?? BattlePassEntry;
    }

    /// <summary>Reads item,count;item,count.</summary>
    private void Init(Entry row)
    {
        row.ItemGroupDic.Clear();
        foreach (var pair in row.ItemGroup.Split(',', ';').Chunk(2).Where(pair => pair.Length == 2))
        {
            if (!int.TryParse(pair[0], CultureInfo.InvariantCulture, out var item)
                || !int.TryParse(pair[1], CultureInfo.InvariantCulture, out var count))
            {
                Report(row, $"item_group: '{pair[0]},{pair[1]}' are not two whole numbers");
                continue;
            }

            if (ItemGroupBlackList.Contains(item))
                Report(row, $" iap_store 表内 item_group 列添加了不该添加的itemId ： {item}");
            if (!row.ItemGroupDic.TryAdd(item, count))
                Report(row, $"item_group: item {item} stands there twice");
        }
    }

    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        [TextId] public string Title { get; init; } = "";
        public IapItemType Type { get; init; }
        public int SubGroup { get; init; }
        [Asset] public string MapIcon { get; init; } = "";
        public IapContentType ContentType { get; init; }
        public int RecommendOrder { get; init; }
        public int ProductType { get; init; }
        [Asset] public string Icon { get; init; } = "";

        /// <summary>0 and below: not on sale.</summary>
        public int Order { get; init; }

        /// <summary>1: sold once; others: without limit.</summary>
        public int BuyLimitNum { get; init; }
        public string IsActive { get; init; } = "";

        /// <summary>Seconds on offer.</summary>
        public int LimitedTime { get; init; }
        public int GemNum { get; init; }
        public int CoinNum { get; init; }

        /// <summary>Hours of income on top of <see cref="CoinNum"/>.</summary>
        public float CoinRatio { get; init; }
        public int FreeRevive { get; init; }

        /// <summary>Further items: item,count;item,count.</summary>
        public string ItemGroup { get; init; } = "";
        [RowOf<KTableDropMenu>] public int DropMenuId { get; init; }
        [Asset] public string[] EquipmentIcon { get; } = new string[1];
        [TextId] public string[] EquipmentTitle { get; } = new string[1];
        public int[] EquipmentQuality { get; } = new int[1];

        /// <summary>The discount: 0.5 is half the price.</summary>
        public float OffNum { get; init; }

        /// <summary>"new" or "hot".</summary>
        public string MarkIcon { get; init; } = "";
        public int RefreshInterval { get; init; }

        /// <summary>US cents.</summary>
        public int PriceLocal { get; init; }
        public string ProductIdentifierAndroid { get; init; } = "";
        public string ProductIdentifierIos { get; init; } = "";
        public float PriceDollar { get; init; }

        /// <summary>The level on which the weapon of a package can be tried.</summary>
        [RowOf<KTableChapterLevel>] public int TrailLevel { get; init; }

        /// <summary>Items and their counts.</summary>
        public Dictionary<int, int> ItemGroupDic { get; } = [];

        public bool IsDiscountPackage => Type is >= IapItemType.PAID and <= IapItemType.UNPAID;

        public bool HasWeapon => DropMenuId > 0 || ItemGroupDic.Count > 0;

        /// <summary>Everything that does not depend on chance.</summary>
        public IEnumerable<GameItem> Content
        {
            get
            {
                var content = ItemGroupDic.Select(item => new GameItem(item.Key, item.Value)).ToList();
                if (GemNum > 0)
                    content.Add(new GameItem(Currency.GEM, GemNum));
                if (FreeRevive > 0)
                    content.Add(new GameItem(Currency.REVIVAL_PROP, FreeRevive));
                return content;
            }
        }

        /// <summary>The coins that the package gives to a player with an hourly income, rounded up to hundreds.</summary>
        public int GetCoinNum(int hourCoinNum) => CoinNum + (100 * (int)MathF.Ceiling(CoinRatio * hourCoinNum / 100));
    }
}
