using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Player.Season;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Player;

// What was bought for money: each transaction once, whoever reports it and how often.
public sealed partial class UserData
{
    public const string OrderChannel = "GOOGLE_PLAY";

    private const int BeginnerPackBought = 5;
    private const int LastWeaponPackBought = 10;
    private const int NoPackage = -1;

    /// <summary>What is on offer to the player, and for how many seconds.</summary>
    public static void GetCurrentPackage(out KTableIapStore.Entry? package, out long remain)
    {
        var offer = Current.Offers.GetCurrentPackage();
        (package, remain) = (offer?.Package, offer?.Remain ?? 0);
    }

    /// <summary>Whether a package has opened by itself already; it does so once.</summary>
    public bool HasPoppedUp(KTableIapStore.Entry package) => package.Type == IapItemType.BEGINNER
        ? data.PackageInfo.IsBeginnerPoped
        : data.PackageInfo.LastPopPackageId == package.Id;

    public void SavePackagePop(KTableIapStore.Entry package)
    {
        if (package.Type == IapItemType.BEGINNER)
            data.PackageInfo.IsBeginnerPoped = true;
        else
            data.PackageInfo.LastPopPackageId = package.Id;
        MarkDirty();
    }

    public bool PaidToday() => data.Iaps.Values.Any(bought => DateUtils.IsSameDay(bought.Ts, ServerTs));

    /// <summary>Counts the days on which the player comes and buys nothing. Some offers wait for them.</summary>
    public void OnLoginFinished()
    {
        if (!DateUtils.Day1LessTHenDay2(data.LastLoginTime, ServerTs))
            return;

        data.LastLoginTime = ServerTs;
        if (!PaidToday())
            CountDayWithoutPurchase(data.PackageInfo);
        MarkDirty();
    }

    /// <summary>Grants what a product holds, and answers it. A transaction that was granted before holds nothing.</summary>
    public List<GameItem> OnBuy(KTableIapStore.Entry entry, float productPrice, IapSlot slot, string transactionId)
    {
        if (data.Iaps.ContainsKey(transactionId))
            return [];

        var product = entry.ProductIdentifierAndroid;
        IapStep(product, IapStepStep.EXECUTED, "");
        Iap(transactionId, ServerTs, product, productPrice, IapStatus.SUCCESS, OrderChannel, slot);

        var bought = data.Iaps[transactionId] = new IAPRecord { Ts = ServerTs, Id = entry.Id };
        if (entry.Type == IapItemType.BATTLEPASS)
            BattlePass.Admit(bought);
        EndOffers(entry);
        var loots = ContentOf(entry);
        var reason = $"{ITEM_GAIN_REASON_IAP}#{transactionId}";
        AddItems(loots, reason, NewGroup);
        if (entry.Type == IapItemType.EXPERIENCE_WEAPON)
            KeepTriedEquipment(reason);
        MarkDirty();
        OnSaveAtOnce?.Invoke();
        return loots;
    }

    /// <summary>What the player has paid, in the store's money.</summary>
    public float GetAllPaidAmount() =>
        data.Iaps.Values.Sum(paid => KTableManager.GetIapStoreByID(paid.Id)?.PriceLocal ?? 0) * 0.01f;

    private static List<GameItem> ContentOf(KTableIapStore.Entry entry)
    {
        var content = new List<GameItem>();
        if (entry.DropMenuId >= 1)
            KTableManager.GetDropMenu().RollDrop(entry.DropMenuId, content);
        content.AddRange(entry.Content);
        return content;
    }

    /// <summary>The piece that a character lent last was paid for: the player wears it from now on.</summary>
    private void KeepTriedEquipment(string reason)
    {
        var npc = KTableManager.GetNpcByID(data.PackageInfo.LastTryEquipmentNpc);
        if (npc == null)
            return;

        data.PackageInfo.LastTryEquipmentNpc = 0;
        for (var option = 1; option <= KTableNpc.Entry.GetOptionCount; option++)
        {
            if (npc.GetOption(option) != NPCOptionReadable.TRY_EQUIPMENT)
                continue;

            var lent = npc.GetOptionParams(option);
            Equipment.ReplaceEquipment(lent[0], lent[1], reason);
            return;
        }
    }

    private static void CountDayWithoutPurchase(PackageInfo offers)
    {
        offers.ActiveDaysToLastIap++;
        if (KTableManager.GetIapStoreByID(offers.GetCurrentPackageId())?.SubGroup == 1
            && offers.ShownAwakePackage.Count >= KTableUtil.GetAvaliableIapItemCount(IapItemType.AWAKE, subGroup: 1))
            offers.ActiveDaysToAwake1++;
    }

    /// <summary>A purchase starts the round of offers again.</summary>
    private void EndOffers(KTableIapStore.Entry bought)
    {
        var offers = data.PackageInfo;
        offers.ActiveDaysToLastIap = offers.ActiveDaysToAwake1 = 0;
        offers.ShownPaidPackage.Clear();
        offers.ShownAwakePackage.Clear();
        if (bought.Type == IapItemType.WEAPON)
        {
            if (offers.ExtraPackageList.FirstOrDefault(offer => offer.Id == bought.Id) is { } offer)
                offers.ExtraPackageList.Remove(offer);
            if (offers.ExtraPackageList.Count == 0)
                offers.PackageState = LastWeaponPackBought;
            return;
        }

        if (offers.CurrentPackageId == bought.Id)
            (offers.CurrentPackageId, offers.CurrentPackageStartTime) = (NoPackage, 0);
        if (bought.Type == IapItemType.BEGINNER)
            offers.PackageState = BeginnerPackBought;
    }
}
