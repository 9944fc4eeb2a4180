using Varrowmede.Data.Meta;

namespace Varrowmede.Platform;

/// <summary>Finds the rows that belong to the store's products.</summary>
public static class IapTableEntryExtension
{
    public static string GetPlatformIdentifier(this KTableIapStore.Entry row) => row.ProductIdentifierAndroid;

    public static KTableIapStore.Entry? GetIapEntryByIdentifier(this KTableIapStore table, string productId) =>
        table.Entries.FirstOrDefault(row => row.ProductIdentifierAndroid == productId);
}
