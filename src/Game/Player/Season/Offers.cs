using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Player.Season;

/// <summary>A package that can be bought for so many more seconds.</summary>
public sealed record Offer(KTableIapStore.Entry Package, long Remain);

/// <summary>
/// Packages that are on offer for a while: first the one for beginners, then in turn weapons and whatever else the store
/// has. Behind each comes the rest that its row names.
/// </summary>
public sealed class Offers(UserData player) : UserData.Topic(player)
{
    private const int NoPackage = -1;

    private PackageInfo State => Record.PackageInfo;

    /// <summary>All that is on offer now; several weapons may be.</summary>
    public List<Offer> GetCurrentPackages() => !ProjectConfig.IsOpen(OpenParts.Gear) ? [] :
    [
        .. State.ExtraPackageList.Append(new OnePackageData { Id = State.CurrentPackageId, StartTime = State.CurrentPackageStartTime })
            .Select(data => (Row: KTableManager.GetIapStoreByID(data.Id), data.StartTime))
            .Where(offer => offer.Row != null && RemainOf(offer.Row, offer.StartTime) > 0)
            .Select(offer => new Offer(offer.Row!, RemainOf(offer.Row!, offer.StartTime))),
    ];

    /// <summary>What opens by itself and helps whoever lacks gems.</summary>
    public Offer? GetCurrentPackage() => GetCurrentPackages().FirstOrDefault();

    /// <summary>Begins the next offer when its time has come.</summary>
    public void UpdateOffers()
    {
        if (ProjectConfig.IsOpen(OpenParts.Gear) && Player.IsChapterLevelReached(KTableUtil.GameConfig.BeginnerPackPopupLevel)
            && GetCurrentPackage() == null && FindNext() is { } next)
            SaveCurrentPackage(next, UserData.ServerTs);
    }

    /// <summary>Whether somebody who has bought a package may buy it again.</summary>
    public bool IsPurchasable(KTableIapStore.Entry package) =>
        package.BuyLimitNum != 1 || Record.Iaps.Values.All(bought => bought.Id != package.Id);

    /// <summary>When the player last bought something; 0: never.</summary>
    public long GetLastPurchaseTime() => Record.Iaps.Values.Select(bought => bought.Ts).DefaultIfEmpty().Max();

    public bool IsPaid() => Record.Iaps.Count > 0;

    /// <summary>Puts a package on offer. A weapon brings all others along that are for sale.</summary>
    public void SaveCurrentPackage(KTableIapStore.Entry package, long startTime)
    {
        State.CurrentPackageStartTime = Math.Min(startTime, UserData.ServerTs);
        State.CurrentPackageId = package.Type == IapItemType.WEAPON ? NoPackage : package.Id;
        State.ExtraPackageList.Clear();
        if (package.Type == IapItemType.WEAPON)
        {
            State.ExtraPackageList.Add(Weapons.Select(weapon =>
                new OnePackageData { Id = weapon.Id, StartTime = State.CurrentPackageStartTime }));
        }

        if (package.Type == IapItemType.PAID)
            State.ShownPaidPackage.Add(package.Id);
        else if (package.Type == IapItemType.AWAKE)
            NoteAwakening(package);
        MarkDirty();
    }

    private IEnumerable<KTableIapStore.Entry> Weapons => KTableUtil.GetIapItemByType(IapItemType.WEAPON)
        .Where(weapon => weapon.IsActive == "1" && IsPurchasable(weapon));

    private static long RemainOf(KTableIapStore.Entry package, long startTime) =>
        package.LimitedTime - Math.Max(UserData.ServerTs - startTime, 0);

    private KTableIapStore.Entry? FindNext()
    {
        var beginner = KTableUtil.BeginnerPackEntry;
        if (State.CurrentPackageId == 0 && beginner != null && IsPurchasable(beginner))
            return beginner;

        // nothing is known of one that was bought: the next may come at once
        var last = KTableManager.GetIapStoreByID(State.ExtraPackageList.FirstOrDefault()?.Id ?? State.CurrentPackageId);
        if (last != null && UserData.ServerTs < State.CurrentPackageStartTime + last.LimitedTime + last.RefreshInterval)
            return null;

        var other = RandomPackByType(IapItemType.PAID) ?? PickAwakeBySubGroup(1);
        return last?.Type == IapItemType.WEAPON ? other ?? Weapons.FirstOrDefault() : Weapons.FirstOrDefault() ?? other;
    }

    /// <summary>One of those that were not shown since the last purchase.</summary>
    private KTableIapStore.Entry? RandomPackByType(IapItemType type)
    {
        var left = KTableUtil.GetIapItemByType(type)
            .Where(row => row.Order > 0 && !State.ShownPaidPackage.Contains(row.Id) && IsPurchasable(row)).ToList();
        return left.Count == 0 ? null : GameUtils.RandomElement(left);
    }

    /// <summary>A package for somebody who was away, of the kind that he has bought before.</summary>
    private KTableIapStore.Entry? PickAwakeBySubGroup(int subGroup)
    {
        var left = KTableUtil.GetAwakeIapItemBySubGroup(subGroup)
            .Where(row => row.Order > 0 && !State.ShownAwakePackage.Contains(row.Id)).ToList();
        var wanted = Record.Iaps.Values.Any(bought => KTableManager.GetIapStoreByID(bought.Id)?.ContentType == IapContentType.ALL)
            ? IapContentType.ALL
            : IapContentType.GEM;
        return left.Find(row => row.ContentType == wanted) ?? left.FirstOrDefault();
    }

    private void NoteAwakening(KTableIapStore.Entry package)
    {
        State.ShownAwakePackage.Add(package.Id);
        if (package.SubGroup == 1 && State.ActiveDaysToAwake1 == 0
            && State.ShownAwakePackage.Count >= KTableUtil.GetAvaliableIapItemCount(IapItemType.AWAKE, subGroup: 1))
            State.ActiveDaysToAwake1 = 1;
    }
}
