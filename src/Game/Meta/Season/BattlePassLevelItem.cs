/*
 * Draws one rung of the ladder with its free and paid rewards. BattlePassLevelItem.Show compares
 * the place of the rung with the highest level reached, sets lights and texts from that, lets
 * three BattlePassRewardIcon draw their tracks, and has ShowSpeedUp offer the way up. A tapped
 * icon claims through BattlePassDialog or asks for the ticket. The item must belong to the detail
 * passed with it, and Show has to run again when the detail changes.
 */
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Meta.Shop;
using Varrowmede.Player;
using Varrowmede.Player.Season;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;
using static Varrowmede.Player.Season.BattlePassLevelDetail.Item;

namespace Varrowmede.Meta.Season;

/// <summary>A level of the ladder, or the reward that repeats behind the last one.</summary>
public sealed class BattlePassLevelItem : View
{
    private static readonly Colour Reached = Colour.Parse("#FFF6E3");
    private static readonly Colour Ahead = Colour.Parse("#B5B2B7");

    public required Text txtLv;

    /// <summary>Stands for the number of the level at which everybody begins.</summary>
    public required Node objLv0;

    /// <summary>The rungs below and above the level; they are lit as far as the player has come.</summary>
    public required Node objBgOn;
    public required Node objBgOn2;
    public required Image freeBack;
    public required Image paidBack;
    public required Node canPickFree;
    public required Node canPickPaid;
    public required Node objNormal;
    public required Node objMaxLv;
    public required Slider loopProgress;
    public required Text txtLoopCount;
    public required BattlePassRewardIcon free;
    /// <summary>
    /// Needs two icons: the first for PAID_1, the second for PAID_2.
    /// </summary>
    public required List<BattlePassRewardIcon> paid;

    /// <summary>Pays the way up to the next level.</summary>
    public required Button btnSpeedUp;
    public required Text txtSpeedUpPrice;

    public void Show(BattlePassLevelDetail detail, BattlePassLevelDetail.Item item)
    {
        // The repeating reward is not in lvs and counts as one past the end: with 10 levels its
        // place is 10, beyond any value of highest.
        var place = item.LoopItem ? detail.lvs.Count : detail.lvs.IndexOf(item);
        var isReached = item.LoopItem ? detail.inLoop : item.passed;
        objBgOn.SetActive(isReached);
        // The upper rung is lit once the next level is reached: with highest at 3, places 0 to 2
        // have it lit and place 3 does not.
        objBgOn2.SetActive(place < detail.highest);
        freeBack.Address = isReached ? "ui/card" : "ui/panel-sunken";
        paidBack.Address = isReached ? "ui/paper" : "ui/panel-sunken";
        canPickFree.SetActive(CanPick(BattlePassRewardId.FREE));
        // One mark serves both paid tracks.
        canPickPaid.SetActive(CanPick(BattlePassRewardId.PAID_1) || CanPick(BattlePassRewardId.PAID_2));

        objNormal.SetActive(!item.LoopItem);
        objMaxLv.SetActive(item.LoopItem);
        // The repeating reward may have no entry; the comparison is then false, and the text below
        // stays empty.
        objLv0.SetActive(item.entry?.Level == 0);
        txtLv.Value = item.entry is { Level: > 0 } ? $"{item.entry.Level}" : "";
        txtLv.Colour = isReached ? Reached : Ahead;
        loopProgress.Node.SetActive(detail.inLoop);
        // Math.Max keeps a CircleExp of 0 from being a divisor.
        loopProgress.Value = detail.inLoop ? (float)detail.got / Math.Max(1, detail.entry.CircleExp) : 0;
        // A single waiting reward needs no number.
        txtLoopCount.Node.SetActive(detail.loopCount > 1);
        txtLoopCount.Value = $"{detail.loopCount}";

        free.Show(item, BattlePassRewardId.FREE);
        paid[0].Show(item, BattlePassRewardId.PAID_1);
        paid[1].Show(item, BattlePassRewardId.PAID_2);
        ShowSpeedUp(detail, place);

        bool CanPick(BattlePassRewardId track) => item.GetState(track) == State.CAN_PICK;
    }

    private void ShowSpeedUp(BattlePassLevelDetail detail, int place)
    {
        // Offered on the rung where the player stands, until the loop begins, and if the season
        // allows it.
        btnSpeedUp.Node.SetActive(place == detail.highest && !detail.inLoop && detail.entry.SpeedupEnable == 1);
        // Leaving here also keeps the repeating reward, whose place is past the end, from being
        // looked up in lvs.
        if (!btnSpeedUp.Node.ActiveSelf)
            return;

        var level = detail.lvs[place].entry!;
        txtSpeedUpPrice.Value = Currency.ShowCurrencyCount(level.SpeedupCost);
        // Only the missing points are bought: with Exp 100 and 30 already got, 70. The price stays
        // the full SpeedupCost however many are missing.
        GameUtils.SetListener(btnSpeedUp, () => MainShopPopupDialog.ShowBuyBattlePassDialog(
            level.SpeedupCost, player => player.BattlePass.BattlePassSpeedUp(level, level.Exp - detail.got), _ => { }));
    }
}

/// <summary>One reward of a level.</summary>
public sealed class BattlePassRewardIcon : View
{
    public required ItemIcon reward;

    /// <summary>It needs the ticket.</summary>
    public required Node locked;
    public required Node picked;

    public void Show(BattlePassLevelDetail.Item item, BattlePassRewardId track)
    {
        var state = item.GetState(track);
        Node.SetActive(state != State.NO_REWARD);
        // A track without a reward, or with an item that the table doesn't know, ends here, and
        // the marks below are left as they were.
        if (item.reward[(int)track] is not { } shown || KTableManager.GetItemByID(shown.ItemId) is not { } row)
            return;

        reward.UpdateIcon(ItemIconCom.STANDARD_NO_FRAME, row, shown, ItemIconAction.SHOW_DETAIL);
        locked.SetActive(state == State.LOCKED);
        picked.SetActive(state == State.PICKED);
        // This asks about the whole rung, so a tap on any of its icons claims all that can be
        // taken there, even if this icon is locked or picked. It follows UpdateIcon so as to
        // replace the tap that shows details; that one remains if neither case holds.
        if (item.CanPickSomething)
            reward.UpdateBtn(true, () => BattlePassDialog.Claim([item]));
        else if (state == State.LOCKED)
            reward.UpdateBtn(true, KGameEventComponent.Create(Node).Send<GameEvents.OnBuyBattlePass>);
    }
}
