using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Meta.Shop;

/// <summary>The lottery's place in the shop. Every turn is taken here, wherever its button stands.</summary>
public sealed class ShopLottery : PartBase
{
    public required List<Text> txtDesc;
    public required LotteryTurns turns;

    private KTableLottery.Entry? entry;

    private static UserData Player => UserData.Current;

    protected override void OnCreate()
    {
        base.OnCreate();
        GetEventComp().Listen<GameEvents.DrawLottery>(StartDrawLottery);
    }

    protected override void Refresh()
    {
        // a new chapter may have other prizes
        var row = KTableManager.GetLotteryByID(Player.HighestChapterReached(GameMode.Roguelike)?.Id ?? 0);
        if (row == null)
            return;

        var quality = KTableManager.GetEquipmentQualityUpByID(row.MinimumQuality);
        quality?.SetupQualityText(txtDesc[1]);
        for (var i = 0; i < txtDesc.Count; i++)
            txtDesc[i].Value = GameUtils.Localization(row.Desc[i], GameUtils.Localization(quality?.Title ?? ""));
        if (row != entry)
            turns.Show(row, hasFreeTurn: true, (items, _, isFull) => new MainShopLotteryDialog(row, items, isFull).Open());
        entry = row;
    }

    /// <summary>
    /// Pays with a key where one will do, otherwise with gems. What was drawn is in the record before anybody sees it.
    /// </summary>
    private void StartDrawLottery(GameEvents.DrawLottery wish)
    {
        var hasKey = wish.count == 1 && Player.GetItemCountByItemId(Currency.LOTTERY_KEY) > 0;
        var (type, cost) = wish switch
        {
            { free: true } => (LotteryType.VIDEO, 0),
            _ when hasKey => (LotteryType.LOTTERY_KEY, 1),
            { count: 1 } => (LotteryType.GEM_1, wish.costnum),
            _ => (LotteryType.GEM_10, wish.costnum),
        };
        if (type is LotteryType.GEM_1 or LotteryType.GEM_10 && Player.GetGem() < cost)
        {
            GameUtils.Prompt("TID_CODE_GEM_COIN_NO");
            return;
        }

        var items = Player.Lottery.DoDrawLottery(type, wish.count, wish.lottery);
        var result = Player.Lottery.DrawLottery(cost, items, type);
        wish.callback?.Invoke(items, wish.free, result.Is(DrawLotteryResultCode.STORAGE_FULL));
    }
}
