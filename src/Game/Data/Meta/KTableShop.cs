namespace Varrowmede.Data.Meta;

public enum ShopType
{
    NULL,
    COIN,

    /// <summary>Free for a film as long as films are left, then for gems.</summary>
    RV_COIN,
}

/// <summary>The shop's offers of home coins.</summary>
public sealed class KTableShop : KTable<int, KTableShop.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        public ShopType Type { get; init; }
        [TextId] public string Titile { get; init; } = "";
        [Asset] public string Icon { get; init; } = "";
        public int Order { get; init; }

        /// <summary>The coins on offer, in hours of income.</summary>
        public int Param { get; init; }

        /// <summary>The discount on the badge: 0.2 is 20 %; 0: no badge.</summary>
        public float OffNum { get; init; }
        public int CostGemNum { get; init; }
    }
}
