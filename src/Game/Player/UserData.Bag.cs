using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Player;

// The bag has slots. Materials and blueprints take one for every full stack; what does not fit goes by mail.
public sealed partial class UserData
{
    /// <summary>The slots in use. Worn pieces and the stand-ins for an empty hand and a plain coat take none.</summary>
    public int GetBagItemCount()
    {
        var pieces = data.NonStackableItems.Count(piece => !IsWearing(piece.Key, out _) && !IsStandIn(piece.Value));
        return pieces + data.StackableItems.Values.Sum(SlotsOf);
    }

    public int BagRemainCapacity() => Math.Max(0, KTableUtil.GameConfig.BagMaxNum - GetBagItemCount());

    /// <summary>
    /// What lies in the bag, stack by stack and then piece by piece. The stand-ins for an empty hand and a plain coat are
    /// never listed.
    /// </summary>
    public List<GameItem> GetBag(BagFilter filter, GetBagProcessor? processor = null)
    {
        var items = new List<GameItem>();
        foreach (var held in data.StackableItems.Values)
        {
            if (KTableManager.GetItemByID(held.ItemId) is not { } row || !filter.Has(row.Type))
                continue;

            var left = processor?.Invoke(row, 0, held.Count) ?? held.Count;
            for (; left > 0; left -= StackOf(row))
                items.Add(new GameItem(row.Id, Math.Min(left, StackOf(row))));
        }

        foreach (var (bagId, piece) in data.NonStackableItems)
        {
            if (!IsStandIn(piece) && KTableManager.GetItemByID(piece.ItemId) is { } row && filter.Has(row.Type)
                && processor?.Invoke(row, bagId, 1) != 0
                && (filter.HasFlag(BagFilter.INCLUDE_WEARED) || !IsWearing(bagId, out _)))
                items.Add(piece.ToBagItem(bagId));
        }

        return items;
    }

    public int GetCurrencyRemainCapacity(int id) => GetCurrencyCapacity(id) - GetItemCountByItemId(id);

    /// <summary>
    /// Tells whether all items fit, and what of them does and does not. Iron that no store can take is taken out of the
    /// list: it is lost, never mailed.
    /// </summary>
    public bool ProcessItemPick(IList<GameItem> items, List<GameItem>? pickable = null, List<GameItem>? overflow = null)
    {
        var slots = BagRemainCapacity();
        var all = true;
        foreach (var item in items.ToList())
        {
            int fits, left;
            if (KTableManager.GetItemByID(item.ItemId) is { CanPutInBag: true } row)
            {
                (fits, left, slots) = ProcessBagItemPick(item.Count, slots, row);
            }
            else
            {
                (fits, left) = ProcessCurrencyPick(item.ItemId, item.Count);
                if (item.ItemId == Currency.IRON)
                    (item.Count, left) = (fits, 0);
                if (item.Count < 1)
                    items.Remove(item);
            }

            if (fits >= 1)
                pickable?.Add(new GameItem(item.ItemId, fits));
            if (left < 1)
                continue;

            all = false;
            overflow?.Add(new GameItem(item.ItemId, left));
        }

        return all;
    }

    /// <summary>
    /// Gives rewards: true when everything went into the bag. Otherwise all that needs room there goes by mail or, with
    /// <paramref name="fillBagFirst"/>, only what does not fit. Entries of the same item are merged in the list.
    /// </summary>
    public bool PickItemToBagOrMail(
        IList<GameItem> items, string reason, bool fillBagFirst, SendMailType mailType, ulong group = 0,
        List<int>? bagIds = null)
    {
        items.GroupById();
        var pickable = new List<GameItem>();
        var overflow = new List<GameItem>();
        if (ProcessItemPick(items, pickable, overflow))
        {
            AddItems(items, reason, group, bagIds);
            OnSaveAtOnce?.Invoke();
            return true;
        }

        if (!fillBagFirst)
        {
            // counters and pieces never wait for room in the bag
            var needsRoom = items.ToLookup(item => overflow.Exists(left => left.ItemId == item.ItemId)
                || KTableManager.GetItemByID(item.ItemId) is { CanPutInBag: true });
            (pickable, overflow) = ([.. needsRoom[false]], [.. needsRoom[true]]);
        }

        AddItems(pickable, reason, group, bagIds);
        if (mailType != SendMailType.NONE)
            CreateItemMail(overflow, mailType);
        OnSaveAtOnce?.Invoke();
        return false;
    }

    public bool MailRewardsCollectable(IList<GameItem> rewards) => ProcessItemPick(rewards);

    public void CollectMailRewards(IEnumerable<GameItem> rewards)
    {
        AddItems(rewards, ITEM_GAIN_REASON_MAIL, NewGroup);
        OnSaveAtOnce?.Invoke();
    }

    /// <summary>
    /// Say it in the tick in which the gift of a mail comes: the server keeps the mail until a saved record names it, so
    /// that nothing is lost or given twice, whenever the program ends.
    /// </summary>
    public void NoteClaimedMail(string id)
    {
        data.ClaimedMails.Add(id);
        MarkDirty();
    }

    /// <summary>The mails whose gifts are still to be had.</summary>
    public IEnumerable<Mail> Unclaimed(IReadOnlyCollection<Mail> mails) => Unclaimed(mails, mail => mail.Id, data.ClaimedMails);

    /// <summary>What of all that the server keeps is still to be had. A claim that it has forgotten needs no note any more.</summary>
    internal static IEnumerable<T> Unclaimed<T>(IReadOnlyCollection<T> kept, Func<T, string> idOf, IList<string> claimed)
    {
        foreach (var forgotten in claimed.Except(kept.Select(idOf)).ToList())
            claimed.Remove(forgotten);
        return kept.Where(gift => !claimed.Contains(idOf(gift)));
    }

    /// <summary>Mails that the game itself wrote.</summary>
    public IReadOnlyList<LocalMail> GetLocalMail() => data.LocalMail;

    public void AddMailToLocalMail(LocalMail mail)
    {
        data.LocalMail.Add(mail);
        MarkDirty();
    }

    /// <summary>Removes the last mail with an id, if there is one, and then calls back.</summary>
    public void RemoveMailFromLocalMailById(string id, Action? callback = null)
    {
        if (data.LocalMail.LastOrDefault(mail => mail.Id == id) is { } mail)
        {
            data.LocalMail.Remove(mail);
            MarkDirty();
        }

        callback?.Invoke();
    }

    public void CreateItemMail(IEnumerable<GameItem> items, SendMailType mailType)
    {
        var mail = ItemMail.Create(mailType, items);
        foreach (var item in mail.Rewards)
            Host.Current.Log.Info("player", $"item overflow {item.ItemId} {item.Count}");
        AddMailToLocalMail(mail);
    }

    private static bool IsStandIn(GameItemInternal piece) =>
        piece.ItemId == KTableUtil.GameConfig.EmptyArmorItem || piece.ItemId == KTableUtil.GameConfig.EmptyWeaponItem;

    private static int StackOf(KTableItem.Entry row) => Math.Max(row.Stacknum, 1);

    private static int DivideUp(int count, int size) => (count + size - 1) / size;

    private static int SlotsOf(GameItemInternal held) =>
        KTableManager.GetItemByID(held.ItemId) is { CanPutInBag: true } row
            ? DivideUp(held.Count, StackOf(row))
            : 0;

    private (int Pickable, int Overflow, int SlotsLeft) ProcessBagItemPick(int count, int slots, KTableItem.Entry row)
    {
        var stack = StackOf(row);
        var lastStack = GetItemCountByItemId(row.Id) % stack;
        var roomInLast = lastStack == 0 ? 0 : stack - lastStack;
        var needed = Math.Max(0, DivideUp(count - roomInLast, stack));
        var pickable = Math.Min(roomInLast + (slots * stack), count);
        return (pickable, count - pickable, Math.Max(0, slots - needed));
    }

    private (int Pickable, int Overflow) ProcessCurrencyPick(int itemId, int count)
    {
        var pickable = Math.Max(Math.Min(GetCurrencyRemainCapacity(itemId), count), 0);
        return (pickable, KTableItem.InfiniteCapacity(itemId) ? 0 : count - pickable);
    }
}
