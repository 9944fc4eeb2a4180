using Varrowmede.Data.Meta;
using Varrowmede.Meta.Season;
using Varrowmede.Meta.Shop;
using Varrowmede.Platform;
using Varrowmede.Protocol;

namespace Varrowmede.Runtime.Events;

public static partial class GameEvents
{
    /// <summary>Buy a row of the store for money.</summary>
    public sealed class IAPBuyProduct : KGameEventBase<IAPBuyProduct>
    {
        public int id;
        public Tracking.IapSlot slot;

        public static IAPBuyProduct Create(int id, Tracking.IapSlot slot) =>
            Create((id, slot), static (made, v) => (made.id, made.slot) = v);
    }

    /// <summary>
    /// A purchase is in the player's record. The screen that shows it calls <see cref="callback"/> with the name of the
    /// pop-up that is to go on afterwards, and clears it, so that nobody else does.
    /// </summary>
    public sealed class IAPSuccess : KGameEventBase<IAPSuccess>
    {
        public int id;
        public List<GameItem> loots = [];
        public Action<string>? callback;

        public static IAPSuccess Create(int id, List<GameItem> loots, Action<string>? callback) =>
            Create((id, loots, callback), static (made, v) => (made.id, made.loots, made.callback) = v);
    }

    public sealed class IAPFail : KGameEventBase<IAPFail>
    {
        /// <summary>The store's number for the reason.</summary>
        public string msg = "";

        /// <summary>One screen has told the player.</summary>
        public bool isTold;

        public static IAPFail Create(string msg) => Create(msg, static (made, value) => (made.msg, made.isTold) = (value, false));
    }

    /// <summary>The player has seen what his purchase held.</summary>
    public sealed class IAPClaimed : KGameEventBase<IAPClaimed>
    {
        public int id;

        public static IAPClaimed Create(int id) => Create(id, static (made, value) => made.id = value);
    }

    /// <summary>Look for earlier purchases.</summary>
    public sealed class IAPRestore : KGameEventBase<IAPRestore>;

    /// <summary>Offer gems to a player who lacks some.</summary>
    public sealed class ShowShopGem : KGameEventBaseNoDefaultCreate<ShowShopGem>
    {
        public Tracking.IapSlot slot;
        public int shortage;
        public GemShopStyle type;

        public static ShowShopGem Create(Tracking.IapSlot slot, int count, GemShopStyle type) =>
            Create((slot, count, type), static (made, v) => (made.slot, made.shortage, made.type) = v);
    }

    /// <summary>The offer of a pack was closed.</summary>
    public sealed class PackageClosed : KGameEventBase<PackageClosed>
    {
        public KTableIapStore.Entry entry = null!;

        public static PackageClosed Create(KTableIapStore.Entry entry) =>
            Create(entry, static (made, value) => made.entry = value);
    }

    /// <summary>Draw from a lottery; the callback gets what was drawn.</summary>
    public sealed class DrawLottery : KGameEventBaseNoDefaultCreate<DrawLottery>
    {
        public KTableLottery.Entry lottery = null!;
        public bool free;
        public int count;
        public int costnum;
        public Action<List<GameItem>, bool, bool>? callback;

        public static DrawLottery Create(
            KTableLottery.Entry lottery, bool free, int count, int costnum, Action<List<GameItem>, bool, bool> callback) =>
            Create((lottery, free, count, costnum, callback), static (made, v) =>
                (made.lottery, made.free, made.count, made.costnum, made.callback) = v);
    }

    /// <summary>Open the season's pass.</summary>
    public sealed class ShowBattlePass : KGameEventBaseNoDefaultCreate<ShowBattlePass>
    {
        public BattlePassDialog.Tab tab;

        public static ShowBattlePass Create(BattlePassDialog.Tab tab) => Create(tab, static (made, value) => made.tab = value);
    }

    public sealed class UpdateBattlePassHint : KGameEventBase<UpdateBattlePassHint>;

    /// <summary>The player wants to buy the pass.</summary>
    public sealed class OnBuyBattlePass : KGameEventBase<OnBuyBattlePass>;

    public sealed class OnCollectBattlePassQuest : KGameEventBase<OnCollectBattlePassQuest>
    {
        public BattlePassQuest quest = null!;

        public static OnCollectBattlePassQuest Create(BattlePassQuest quest) =>
            Create(quest, static (made, value) => made.quest = value);
    }
}
