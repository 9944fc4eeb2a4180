using Varrowmede.Data.Meta;
using Varrowmede.Util;

namespace Varrowmede.Platform;

/// <summary>Finds the rows that belong to the store's products.</summary>
public static class IapTableEntryExtension
{
    public static string GetPlatformIdentifier(this KTableIapStore.Entry row) => row.ProductIdentifierAndroid;

    public static KTableIapStore.Entry? GetIapEntryByIdentifier(this KTableIapStore table, string productId) =>
        table.Entries.FirstOrDefault(row => row.ProductIdentifierAndroid == productId);

    /// <summary>
    /// The price as the store writes it, or else in dollars, and what the same would cost without the row's discount.
    /// </summary>
    public static (string Now, string Before) GetPriceTexts(this KTableIapStore.Entry row)
    {
        var (store, product) = (NativeBridge.Instance.Store, row.GetPlatformIdentifier());
        var (text, price) = (store.GetPriceText(product), store.GetPrice(product));
        if (text == null)
            (text, price) = ($"${Write(row.PriceLocal / 100f)}", row.PriceLocal / 100f);

        var number = Write(price);
        var share = row.OffNum is > 0 and < 1 ? 1 - row.OffNum : 1;
        var before = Write(MathF.Ceiling(MathF.Round(price / share * 100, 2)) / 100);
        return (text, text.Replace(number, "", StringComparison.Ordinal) + GameUtils.AdjustPriceNumEnd(before, number));

        static string Write(float amount) => GameUtils.ToLocalizedString(amount, "F2");
    }
}
