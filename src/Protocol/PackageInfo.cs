namespace Varrowmede.Protocol;

public sealed partial class PackageInfo
{
    private const int BeginnerPackageBought = 5;

    /// <summary>The store row of the offer that counts as the current one.</summary>
    public int GetCurrentPackageId() =>
        PackageState == BeginnerPackageBought && ExtraPackageList.Count > 0 ? ExtraPackageList[0].Id : CurrentPackageId;
}
