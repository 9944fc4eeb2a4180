/*
 * Draws and runs an event card whose free tries come first and whose further tries cost gems.
 * ShowTries turns the player's record into a text, an icon and a price. A press reaches Enter,
 * which either starts the battle or goes through OfferTicket, where the gems are counted, the
 * player is asked and Pay buys the ticket. The daily challenge and the boss rush share the class,
 * and IsDaily picks what differs in words and tracking.
 */
using Varrowmede.Meta.Shop;
using Varrowmede.Platform;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Events;

/// <summary>The card of an event with a few free tries, and some more for gems.</summary>
public sealed class EventChallengeItemView : MainEventItemViewBase
{
    private bool IsDaily => Entry.Type == GameMode.DailyChallenge;

    protected override void ShowTries(BattleRecordEx record)
    {
        // The arms are tried in order, so a free try wins even while paid ones remain. With no
        // free try and two paid ones the count is 2; with neither it is 0, which also hides the
        // button below.
        var (text, count) = record switch
        {
            { IsFree: true } => ("TID_CODE_DAILY_CHALLENGE_NUM_1", record.LeftFreeTimes),
            { LeftPaidTimes: > 0 } => ("TID_CODE_DAILY_CHALLENGE_NUM_2", record.LeftPaidTimes),
            _ => ("TID_UI_NO_CHALLENGE_TIMES", 0),
        };
        KLocalizeLabel.SetText(tries, text, count);
        challengeButton.Node.SetActive(count > 0);
        challengeButton.icon!.Address = record.IsFree ? "ui/icon-energy" : "ui/icon-gem";
        challengeButton.ShowPrice(record.IsFree ? Entry.FreeCostEnergy : record.GemCost, canPay: true);
    }

    protected override void Enter()
    {
        // the day may have ended since the card was drawn
        if (Player.CheckEventState(Entry.Id) is not { } record)
            return;

        if (record.IsFree)
            EventFight.Begin(Entry, useTicket: false);
        else if (record.LeftPaidTimes > 0)
            OfferTicket(record.GemCost);
    }

    private void OfferTicket(int price)
    {
        if (Player.GetGem() < price)
        {
            MainShopGemDialog.Show(
                "", IsDaily ? Tracking.IapSlot.REFRESH_DAILY_CHALLENGE : Tracking.IapSlot.UNKNOW, GemShopStyle.None);
            return;
        }

        var question = IsDaily ? "TID_CODE_DAILY_CHALLENGE_PAID_ENSURE" : "TID_CODE_BOSS_RUSH_PAID_ENSURE";
        KCommonMessageDialog.Create(
            null, GameUtils.Localization(question, price), canCloseByMask: true, canCloseByBackKey: false, OnAnswered,
            overlay: true, ColoredButton.Create(ButtonName.BTN_BLUE, "TID_CODE_CHALLENGE_PAID_CANCEL"),
            ColoredButton.Create(ButtonName.BTN_GREEN, "TID_CODE_CHALLENGE_PAID_CONFIRM"));

        void OnAnswered(ButtonName answer, KCommonMessageDialog box)
        {
            box.CloseDialog();
            // Pay waits for the chapter check, so no gems go before the battle can be entered.
            if (answer == ButtonName.BTN_GREEN)
                EventFight.WhenThere(Entry, Pay);
        }

        void Pay()
        {
            // The record is read again, since it may have changed while the question stood open.
            // The price agreed to is an upper bound: after a yes to 50, a cost of 60 buys nothing
            // and one of 40 goes through.
            if (Player.CheckEventState(Entry.Id) is not { LeftPaidTimes: > 0 } record || record.GemCost > price)
                return;

            Player.BuyBattleTicket(Entry.Type, record);
            EventFight.Begin(Entry, useTicket: true);
        }
    }
}
